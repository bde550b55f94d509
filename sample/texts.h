// The texts of the sample game: English, and German as the language that it was written in.
//
// A text can name a button, which is shown as its sign: {A}, {START}; see signs.cpp for all. {OK} and {CANCEL} confirm
// and cancel. Some consoles swap these two, so the title has each text with them twice.
#pragma once

#include "sample/sample.h"
#include "title/engine/text/texts.h"

namespace sample {

struct Text {
  std::string english, german;
};
using Texts = Parts<Text, title::Text>;

/// Several texts in a row: the first one's name, and all of them.
struct TextRows {
  TextRows(std::initializer_list<std::pair<title::Text, std::vector<Text>>> rows) {
    for (const auto& [first, texts] : rows) {
      for (size_t i = 0; i < texts.size(); ++i) Texts(title::Text(first + i), texts[i]);
    }
  }
};

}  // namespace sample
