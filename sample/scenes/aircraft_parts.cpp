/*
 * Puts the names of parts 0 to 60 into the title's data, in their order, from one fixed address
 * on.
 */
#include "sample/scenes/aircraft_parts.h"

#include <vector>

#include "sample/sample.h"
#include "sample/tables.h"

namespace sample {
namespace {

// `NameOf` looks up a length by the part's number, so the last part needs a digit too.
static_assert(kPartNameLengths.size() == kSceneFlame + 1);

const Step kNames{"parts of aircraft", [](Folder&) {
                    std::vector<std::string> names;
                    for (int part = 0; part <= kSceneFlame; ++part) names.push_back(NameOf(AircraftPart(part)));
                    AddNamesInCode(0x820092B0, names);
                  }};

}  // namespace
}  // namespace sample
