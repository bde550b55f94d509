// A piece of music or speech that is read while it plays. Its player does the work; the owner only says what he wants.
#pragma once

#include <cstdint>

#include "title/engine/music/stream_decoder.h"
#include "title/engine/music/stream_output.h"
#include "title/engine/music/stream_reader.h"

namespace title {

class StreamPlayer;

class Stream {
 public:
  enum class State { Stopped, Starting, Playing, Ended, Failed };

  explicit Stream(StreamPlayer& player);
  ~Stream();
  Stream(const Stream&) = delete;

  /// From the beginning, whatever it played before. Volume and levels stay.
  void Play(const String& path, uint32_t firstSector = 0, uint32_t sectors = StreamReader::kToTheEnd);
  void Stop();
  State Status() const;
  /// Frames that were heard since the start.
  uint64_t Position() const;

  /// In tenths of a decibel; the stream's own level is added.
  void SetVolume(int32_t volume);
  void SetSpeakerLevels(const StreamOutput::SpeakerLevels& levels);

 private:
  friend StreamPlayer;

  void Step();
  bool ReadHeader();
  void End(State state);

  StreamPlayer& player_;
  State state_ = State::Stopped;
  String path_;
  int32_t volume_ = 0, level_ = 0;  // as asked for, and the stream's own
  StreamReader reader_;
  StreamDecoder decoder_;
  StreamOutput output_;
};

}  // namespace title
