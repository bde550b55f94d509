// The first half of the shader compiler's work on a text: HLSL as developers write it for shader model 3 becomes HLSL
// that the front end understands, which knows later models better. Each line stays where it was.
#pragma once

#include <set>
#include <string>
#include <string_view>

namespace graphics {

/// Blanks for what only comments have: letters of any alphabet, and the backslash that may be half of one.
std::string BlankForeignLetters(std::string_view source);

/// Put before the text, for its preprocessor.
extern const char* const kSourceMacros;

struct ModernSource {
  std::string text;
  std::set<std::string> placed;  ///< the constants that name their register
};

/// `source` has been preprocessed.
ModernSource ModernizeSource(std::string_view source);

}  // namespace graphics
