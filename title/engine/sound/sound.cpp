#include "title/engine/sound/sound.h"

#include <memory>

#include "title/engine/mixer/sound_context.h"
#include "title/engine/sound/audio_output.h"

namespace title {
namespace {

std::unique_ptr<AudioOutput> output;

}  // namespace

void SoundStartUp() { output = std::make_unique<AudioOutput>(SoundContextGet()); }

void SoundShutDown() { output.reset(); }

}  // namespace title
