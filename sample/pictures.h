// The pictures of the sample game's banks: the title's, and in the others a panel and sometimes the characters.
#pragma once

#include <cstdint>

namespace sample {

constexpr int kScoreBank = 2, kNameEntryBank = 8, kTitleBank = 10;

/// What bars and full-screen colors are made of.
constexpr uint32_t kPlainPicture = 0x203DF;

/// The picture of a character in one of these banks.
constexpr uint32_t CharacterPicture(int bank, char character) { return bank << 16 | (1 + character - ' '); }

}  // namespace sample
