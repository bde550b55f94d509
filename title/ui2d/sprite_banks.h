// The banks of the title's sprites.
#pragma once

namespace title {

void SpriteTaskCreate();
void SpriteBanksInit();

}  // namespace title
