# Writes the header by which the program knows each release's default.xex: the size and SHA-1 that the build was given, or
# those of the sample game, which it always knows.
foreach(release Original World)
  string(TOUPPER ${release} upper)
  string(TOLOWER ${release} lower)
  file(SHA1 ${SAMPLE}/${lower}/default.xex sample_sha1)
  set(size "${${upper}_SIZE}")
  string(TOLOWER "${${upper}_SHA1}" sha1)
  if(NOT size OR NOT sha1)
    file(SIZE ${SAMPLE}/${lower}/default.xex size)
    set(sha1 ${sample_sha1})
  endif()
  string(APPEND header "constexpr uint64_t k${release}Size = ${size};\n"
                       "constexpr const char* k${release}Sha1 = \"${sha1}\";\n"
                       "constexpr const char* k${release}SampleSha1 = \"${sample_sha1}\";\n")
endforeach()
file(WRITE ${OUTPUT} "#pragma once\n\n#include <cstdint>\n\n${header}")
