// The banks of the title's sprites.
#pragma once

namespace title {

void SpriteTaskCreate();
void SpriteBanksInit();

// Banks 0 to 10 are counted by their users, who also load the images that belong to them.
void SpriteBankLoad(int bank);
void SpriteBankRelease(int bank);
bool SpriteBankIsLoading(int bank);
/// Of bank 2, which is always in use.
bool SpriteBank2IsLoading();

}  // namespace title
