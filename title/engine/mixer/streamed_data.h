// Sounds that are read while they play, as long ones are.
#pragma once

#include "title/engine/core/containers.h"
#include "title/engine/mixer/sound_context.h"
#include "title/engine/mixer/sound_data.h"
#include "title/engine/mixer/sound_file.h"

namespace title {

/// All that play, and what reads for them: one stretch at a time, for the sound that has the least time left. They go
/// before it.
class StreamedSounds {
 public:
  StreamedSounds() = default;
  StreamedSounds(const StreamedSounds&) = delete;

  /// What lies at the place starts with a table of the sound's chunks, in its first 2,048 bytes. Callers hold the
  /// context's lock, here and for all that the sound does. `loopsFirst`: only the first chunk plays, again and again.
  UniquePtr<SoundData> Open(const SoundBank::Wave& wave, const FilePlace& file, bool loopsFirst = false);
  /// Some 60 times a second, by one thread. The mix goes on while it opens a file or unpacks a sound.
  void Step(SoundContext& context);

 private:
  class Sound;

  Vector<Sound*> sounds_;
  SoundFile file_;
  Sound* reader_ = nullptr;  // for whom the file is read; null: nobody waits for it any more
};

}  // namespace title
