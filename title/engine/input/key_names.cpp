/*
 * Replaces names in braces by the keys set for them, working through the text from left to right.
 */
#include "title/engine/input/key_names.h"

#include "runtime/app/cvar.h"

namespace title {

std::string NameKeys(std::string_view text) {
  std::string named;
  while (!text.empty()) {
    const size_t begin = text.find('{'), end = text.find('}', begin);
    // Covers a missing opening brace as well, since a search from npos finds nothing; what is left
    // is appended as it stands.
    if (end == text.npos) break;
    const std::string control(text.substr(begin + 1, end - begin - 1));
    const std::string key = rex::cvar::GetFlagByName("keybind_" + control).value_or("");
    named += text.substr(0, begin);
    if (!key.empty()) {
      named += key;
    } else if (named.ends_with('/')) {
      named.pop_back();
    } else {
      named += text.substr(begin, end + 1 - begin);
    }
    text.remove_prefix(end + 1);
  }
  return named.append(text);
}

}  // namespace title
