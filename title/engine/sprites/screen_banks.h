// What a screen is drawn from: a bank of pictures, and one of the sprites that move them.
#pragma once

#include "title/engine/sprites/image_bank.h"
#include "title/engine/sprites/sprite_banks.h"

namespace title {

struct ScreenBanks {
  int images, sprites;

  void Load() const {
    ImageBankLoad(images);
    SpriteBankLoad(sprites);
  }
  bool AreLoading() const { return ImageBankGetState(images) || SpriteBankIsLoading(sprites); }
  void Release() const {
    SpriteBankRelease(sprites);
    ImageBankRelease(images);
  }
};

}  // namespace title
