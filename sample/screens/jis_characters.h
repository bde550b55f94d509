// The characters of JIS X 0208, as the system's own converter knows them.
#pragma once

#include <iconv.h>

#include "title/engine/text/encoding.h"

namespace sample {

inline void FillJisCharacters() {
  const iconv_t converter = iconv_open("UTF-16BE", "EUC-JP");
  for (int i = 0; i < int(title::jisCharacters.size()); ++i) {
    char code[] = {static_cast<char>(0xA1 + i / 94), static_cast<char>(0xA1 + i % 94)};
    char *source = code, *target = reinterpret_cast<char*>(&title::jisCharacters[i]);
    size_t sourceSize = sizeof code, targetSize = sizeof title::jisCharacters[i];
    iconv(converter, &source, &sourceSize, &target, &targetSize);
  }
  iconv_close(converter);
}

}  // namespace sample
