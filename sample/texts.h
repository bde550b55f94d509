// The texts of the sample game: English, and German as the language that it was written in.
//
// A text can name a button, which is shown as its sign: {A}, {START}; see signs.cpp for all. {OK} and {CANCEL} are the
// buttons that confirm and cancel, in those texts that the title has twice, for either order of the two.
#pragma once

#include "sample/sample.h"
#include "title/engine/text/texts.h"

namespace sample {

struct Text {
  std::string english, german;
};
using Texts = Parts<Text, title::Text>;

/// Texts that follow the one that has a name.
struct TextRows {
  TextRows(std::initializer_list<std::pair<title::Text, std::vector<Text>>> rows) {
    for (const auto& [first, texts] : rows) {
      for (size_t i = 0; i < texts.size(); ++i) Texts(title::Text(first + i), texts[i]);
    }
  }
};

}  // namespace sample
