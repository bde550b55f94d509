// Texts that tell the player which key to press.
#pragma once

#include <string>
#include <string_view>

namespace title {

/// Puts the keys that are set in place of the controls in braces: {a} stands for the key of A, {lstick_up} for that of
/// the left stick's way up. A control without a key, and what names none, stays; behind a slash, as in a caption that
/// also shows the button, it is left out.
std::string NameKeys(std::string_view text);

}  // namespace title
