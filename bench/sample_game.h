// The sample game, played without a rasteriser: the device takes every call and issues none.
#pragma once

namespace bench {

/// Starts the title and a game, up to the first stage.
void PlaySampleGame();
void RunFrame();

}  // namespace bench
