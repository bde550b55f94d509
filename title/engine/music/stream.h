// A piece of music or speech that is read while it plays. Its player does the work; the owner only says what he wants.
#pragma once

#include <atomic>
#include <cstdint>
#include <span>

#include "title/engine/core/containers.h"
#include "title/engine/music/packet_file.h"
#include "title/engine/music/stream_decoder.h"
#include "title/engine/music/stream_output.h"

namespace title {

class StreamPlayer;

class Stream {
 public:
  enum class State { Stopped, Starting, Playing, Ended, Failed };

  /// Of a file with several streams it plays the first.
  explicit Stream(StreamPlayer& player) : Stream(player, 1) {}
  ~Stream();
  Stream(const Stream&) = delete;

  /// From the beginning, whatever it played before. Volume and levels stay.
  void Play(const String& path, uint32_t firstSector = 0, uint32_t sectors = StreamReader::kToTheEnd);
  void Stop();
  /// Doesn't wait for the player, which may be opening a file.
  State Status() const { return state_; }

  /// In tenths of a decibel; the stream's own level is added.
  void SetVolume(int32_t volume);
  /// See StreamLevels. The places in the file's header are added.
  void SetSpeakerLevels(const StreamLevels::BySpeaker& levels);

  // The engine offers these as well; this game needs none of them.

  /// The bytes have to stay in memory while they play.
  void Play(std::span<const uint8_t> bytes);
  /// Frames that were heard since the start.
  uint64_t Position() const;
  /// A start waits for the end of the pause.
  void SetPaused(bool isPaused);
  /// Off: it plays on behind the end of its loop.
  void SetLooping(bool isLooping);
  /// For what is played from now on.
  void SetKey(const StreamKey& key);
  /// In hundredths of a semitone: up to an octave higher. It plays faster, too.
  void SetPitch(int32_t cents);
  int32_t GetPitch() const { return pitch_; }
  // See StreamLevels.
  void SetSpeakerLevel(uint32_t channel, uint32_t speaker, int32_t level);
  void SetPan(uint32_t channel, int32_t place);

 protected:
  Stream(StreamPlayer& player, uint32_t maxTracks);

 private:
  friend StreamPlayer;

  /// One stream of the file, on its way to the loudspeakers.
  struct Track {
    explicit Track(StreamPlayer& player);

    StreamDecoder decoder;
    StreamOutput output;
    StreamHeader header{};  // the last one that was complete
  };

  void Step();
  void ApplyLevels();
  bool BeginTracks();
  bool ReadHeader(Track& track);
  void Decode();
  void Feed();
  uint64_t TimeOf(const Track& track) const;
  uint64_t FramesAt(uint64_t time, const Track& track) const { return time * track.header.rate / rate_; }
  bool AllAre(bool (StreamOutput::*quality)() const) const;
  void Fail(const char* problem);
  void End(State state);

  StreamPlayer& player_;
  const uint32_t maxTracks_;
  std::atomic<State> state_ = State::Stopped;
  bool isPaused_ = false;
  StreamKey key_;
  int32_t volume_ = 0, pitch_ = 0;
  StreamLevels levels_;

  PacketFile file_;
  Deque<Track> tracks_;
  bool haveBegun_ = false;  // the tracks, with this file
  uint32_t rate_ = 0;       // the highest of a track: times are counted in its frames
  uint64_t time_ = 0;       // of the longest track so far
  uint64_t passStart_ = 0;  // when a file that repeats began again
};

/// Plays all streams of a file. They start together, and stay together.
class StreamGroup : public Stream {
 public:
  explicit StreamGroup(StreamPlayer& player) : Stream(player, PacketFile::kMaxStreams) {}
};

}  // namespace title
