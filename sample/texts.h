// The texts of the sample game: English, and German as the language that it was written in.
//
// A text can name a button, which is shown as its sign: {A}, {START}; see signs.cpp for all. {OK} and {CANCEL} are the
// buttons that confirm and cancel, in those texts up to 38 that the title has twice, for either order of the two.
#pragma once

#include "sample/sample.h"

namespace sample {

struct Text {
  std::string english, german;
};
using Texts = Parts<Text>;

}  // namespace sample
