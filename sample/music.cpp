// All music. The scores stand in music/; here is where the game plays each.
#include <algorithm>
#include <stdexcept>
#include <string>

#include "sample/recordings.h"
#include "sample/sample.h"
#include "sample/sound_tables.h"
#include "sample/stages/stages.h"
#include "sample/writers/packet_writer.h"
#include "title/engine/mixer/block_header.h"
#include "title/engine/sound/sound.h"
#include "title/game/stages/stage_sound.h"

namespace sample {
namespace {

struct Music {
  int number;
  std::string name, tune;  ///< A tune that isn't empty is a stream of its own, in the same file.
};
const Music kMusic[] = {
    {0, "silence"},
    {1, "archipelago"},
    {2, "storm"},
    {3, "canyon"},
    {4, "ascent"},
    {5, "fortress"},
    {6, "archipelago-soft"},
    {7, "storm-soft"},
    {8, "canyon-soft"},
    {9, "ending"},
    {10, "names"},
    {11, "hangar"},
    {12, "records"},
    {13, "game-over"},
    {14, "completed"},
    {15, "ascent-soft"},
    {16, "fortress-soft"},
    {17, "names-soft"},
    {18, "silence"},
    {19, "silence"},
    {20, "credits-soft"},
    {21, "credits", "credits-tune"},
    {22, "greeting"},
};

/// To the end, or from one repetition to the next.
float Seconds(const std::string& music) {
  const auto header = title::ReadBlockHeader({reinterpret_cast<const uint8_t*>(music.data()), music.size()});
  if (!header) throw std::runtime_error("music that isn't encoded");
  const uint32_t frames = header->loop ? header->loop->endFrame - header->loop->startFrame : header->frames;
  return float(frames) / float(header->rate);
}

/// What stages are flown to. The others keep the music of the stage before. Lands that come again have both pieces the
/// other way round.
const struct {
  int stage, music, otherMusic;
} kStageMusic[] = {
    {kArchipelagoStage, 1, 6}, {kStormStage, 2, 7},         {kCanyonStage, 3, 8},    {kAscentStage, 4, 15},
    {kFortressStage, 5, 16},   {title::kLessonStage, 1, 6}, {kMoonlightStage, 6, 1}, {kHarborStage, 6, 1},
    {kFleetStage, 7, 2},       {kGorgeStage, 8, 3},         {kSunsetStage, 15, 4},
};

const Step kPieces{"music", [](Folder& game) {
                     std::ranges::fill(title::stageMusic, title::kNoMusic);
                     std::ranges::fill(title::otherStageMusic, title::kNoMusic);
                     for (const auto& [stage, music, otherMusic] : kStageMusic) {
                       title::stageMusic[stage] = music;
                       title::otherStageMusic[stage] = otherMusic;
                     }
                     for (const auto& [number, name, tune] : kMusic) {
                       const std::string music = ReadEncodedMusic(name);
                       const std::string path = AddMusic(number, name + ".snd", Seconds(music));
                       game.Write(path, tune.empty() ? music : MakePacketFile({music, ReadEncodedMusic(tune)}));
                     }
                   }};

}  // namespace
}  // namespace sample
