/*
 * Owns the audio output and the stream player as one object that lives from startup to shutdown;
 * outside that time the getter returns null.
 */
#include "title/engine/sound/sound.h"

#include <memory>

#include "title/engine/mixer/sound_context.h"
#include "title/engine/music/stream_player.h"
#include "title/engine/sound/audio_output.h"
#include "title/engine/sound/stream_channels.h"

namespace title {
namespace {

// The player is built from the output, so the output stays declared first.
struct Outputs {
  AudioOutput output{SoundContextGet()};
  StreamPlayer streams{output.Engine(), output.MasteringVoice()};
};

std::unique_ptr<Outputs> outputs;

}  // namespace

void SoundStartUp() { outputs = std::make_unique<Outputs>(); }

void SoundShutDown() {
  StreamShutdown();
  outputs.reset();
}

StreamPlayer* StreamPlayerGet() { return outputs ? &outputs->streams : nullptr; }

}  // namespace title
