// The pictures of the sample game's banks: the title's, and in the others a panel and sometimes the characters.
#pragma once

#include <cstdint>

namespace sample {

constexpr int kScoreBank = 2, kShowBank = 4, kFontBank = 7, kNameEntryBank = 8, kTitleBank = 10;

constexpr uint32_t kPanelPicture = 0x20000;  ///< white, 64 x 64, with soft edges
/// What bars and full-screen colors are made of.
constexpr uint32_t kPlainPicture = 0x203DF;
/// Calls to press START, of the continue screen and of the title; behind them the words for credits and free play.
constexpr uint32_t kFirstCall = 0x20168;
/// The digits of the continue screen.
constexpr uint32_t kContinueFigures = 0x202C0;

/// Those of the title bank and of the show bank.
enum TitlePicture : int32_t {
  kDusk,
  kMist,
  kTrail,
  kLogo,
  kCutLogo,
  kGleam,
  kJet,
  kWipe,  ///< covers what is to the left of its middle
  kTitlePanel
};

/// Where those of the screens begin.
constexpr int32_t FirstScreenPicture(int bank) {
  return bank << 16 | (bank == kScoreBank ? 0x3E0 : bank == kNameEntryBank ? 96 : 1);
}

/// The picture of a character in one of these banks.
constexpr uint32_t CharacterPicture(int bank, char character) { return bank << 16 | (1 + character - ' '); }

}  // namespace sample
