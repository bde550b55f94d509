// A target of the fuzzers: one format that comes from outside.
#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

/// Sound files, from which the driver makes damaged ones.
std::vector<std::string> Seeds();

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size);
