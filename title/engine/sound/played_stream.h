// A stream as the game hears it: with a volume from 0 to 1, and fades.
#pragma once

#include <cstdint>
#include <optional>

#include "title/engine/music/stream.h"

namespace title {

/// Where a stream's bytes lie: a file, or a stretch of one.
struct StreamPlace {
  String path;
  uint32_t firstSector = 0, sectors = StreamReader::kToTheEnd;
};

class PlayedStream {
 public:
  explicit PlayedStream(StreamPlayer& player) : stream_(player) {}

  /// From now on it is in use until it is stopped, or fails; with `stopsAtEnd` also until its end.
  void Play(const StreamPlace& place, const StreamLevels::BySpeaker& levels, float volume, bool stopsAtEnd);
  void Stop();
  bool IsInUse() const { return isInUse_; }

  void SetVolume(float volume);
  // Times are frames of the title.
  void FadeIn(int32_t time, int32_t delay);
  /// Stops at the end.
  void FadeOut(int32_t time, int32_t delay);

  /// Once a frame, with the microseconds since the last one.
  void Step(uint32_t time);

 private:
  struct Fade {
    float from, to;
    int64_t delay, time;  ///< microseconds
    int64_t elapsed = 0;
  };

  bool StepFade(uint32_t time);
  void ApplyVolume();

  StreamGroup stream_;
  bool isInUse_ = false, stopsAtEnd_ = false;
  float volume_ = 1;
  float faded_ = 1;  // what the fade leaves of the volume
  std::optional<Fade> fade_;
  std::optional<int32_t> level_;  // as the stream has it
};

}  // namespace title
