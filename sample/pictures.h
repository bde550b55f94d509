// The pictures of the sample game's banks: a panel, and in some banks the characters.
#pragma once

#include <cstdint>

namespace sample {

constexpr int kScoreBank = 2, kNameEntryBank = 8;

/// The picture of a character in one of these banks.
constexpr uint32_t CharacterPicture(int bank, char character) { return bank << 16 | (1 + character - ' '); }

}  // namespace sample
