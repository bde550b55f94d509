// The banks that hold the layouts of the title's sprites, in files of their own. They are counted by their users.
#pragma once

#include <cstdint>
#include <span>

#include "title/engine/core/guest.h"

namespace title {

struct SpriteLayout;

constexpr int kSpriteBankCount = 11;

/// The names of the banks' files.
inline const Static<Ptr<const char>[kSpriteBankCount]> spriteBankNames { 0x825153E8 };

/// Loads the bank that is always in use.
void SpriteBanksInit();
void SpriteBanksShutdown();
bool SpriteBank2IsLoading();

// Both return the bank of the images that the layouts show, which the callers load and release themselves; -1 when
// there is no such sprite bank.
int SpriteBankLoad(int bank);
int SpriteBankRelease(int bank);
bool SpriteBankIsLoading(int bank);

/// The bank in bits 16 and up, and its number there. Null when the bank isn't loaded or has no such layout.
const SpriteLayout* SpriteBankGetLayout(uint32_t layout);
bool SpriteBankHasAnimations(uint32_t layout, std::span<const char* const> names);
/// For a layout whose number isn't known: the bank's first one that has all of these animations. It is `usual` if that
/// one has them, or if none does.
uint32_t SpriteBankFindLayout(uint32_t usual, std::span<const char* const> animations);

}  // namespace title
