// The pictures of the sample game's banks: the title's, and in the others a panel and sometimes the characters.
#pragma once

#include <cstdint>

namespace sample {

constexpr int kScoreBank = 2, kFontBank = 7, kNameEntryBank = 8, kTitleBank = 10;

constexpr uint32_t kPanelPicture = 0x20000;  ///< white, 64 x 64, with soft edges
/// What bars and full-screen colors are made of.
constexpr uint32_t kPlainPicture = 0x203DF;

enum TitlePicture : int32_t {
  kDusk = kTitleBank << 16,
  kMist,
  kTrail,
  kLogo,
  kCutLogo,
  kGleam,
  kJet,
  kWipe,  ///< covers what is to the left of its middle
  kTitlePanel
};

/// The picture of a character in one of these banks.
constexpr uint32_t CharacterPicture(int bank, char character) { return bank << 16 | (1 + character - ' '); }

}  // namespace sample
