// What sound costs the title's thread in a busy fight: the calls of the game, and the task that carries them out.
#include <fmt/format.h>

#include <array>
#include <cmath>

#include "bench/ratio.h"
#include "bench/sample_game.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/mixer/sound_context.h"
#include "title/engine/sound/sound.h"

namespace {

using namespace title;

constexpr double kFrame = 1 / 60., kMostOfFrame = 1;  // percent
constexpr int kFrames = 1200, kEngines = 40;

/// Engines fly past and change their pitch; each frame a shot hits something.
void Fight(std::array<Ptr<SndRequest>, kEngines>& engines, int frame) {
  constexpr Sound kEngineSounds[] = {kSoundEngine, kSoundDroneEngine, kSoundBomberEngine, kSoundAceEngine};
  constexpr Sound kShots[] = {kSoundTargetHit, kSoundImpactGround, kSoundImpactMetal, kSoundLock};
  for (int i = 0; i < kEngines; ++i) {
    if (!engines[i]) engines[i] = SndPlayHandle(kEngineSounds[i % std::size(kEngineSounds)], 1);
    const float way = float((frame + 30 * i) % 200 - 100);
    SndSetVolume(engines[i], 1 - std::abs(way) / 100);
    SndSetPanFromPosition(engines[i], {way, 0, float(i)});
    SndSetParam(engines[i], uint32_t(frame + i) % 255);
  }
  SndPlay(kShots[frame % std::size(kShots)]);
  TaskFindById(TaskId::Sound)->callbacks.update(nullptr);
}

/// In the game another thread does this.
void Mix(uint32_t frames) {
  static std::array<std::array<float, 1024>, 6> samples;
  std::array<float*, 6> channels;
  for (size_t i = 0; i < channels.size(); ++i) channels[i] = samples[i].data();
  SoundContextGet().Render(channels, frames);
}

void SoundOfAFight(benchmark::State& state) {
  for (auto _ : state) {
    bench::PlaySampleGame();
    SndStopAll();
    std::array<Ptr<SndRequest>, kEngines> engines{};
    double time = 0;
    for (int frame = 0; frame < kFrames; ++frame) {
      time -= bench::ProcessorTime(bench::Workers::ThisThread);
      Fight(engines, frame);
      time += bench::ProcessorTime(bench::Workers::ThisThread);
      Mix(frame % 4 ? 768 : 896);
    }
    for (Ptr<SndRequest>& engine : engines) SndRelease(engine);
    const double share = 100 * time / kFrames / kFrame;
    state.SetLabel(fmt::format("{:.2f} % of a frame{}", share, bench::CheckBound(share, kMostOfFrame)));
  }
}
BENCHMARK(SoundOfAFight)->Name("The sounds of a fight, on the title's thread")->Iterations(1);

}  // namespace
