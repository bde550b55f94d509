#include "title/engine/music/stream.h"

#include "runtime/app/log.h"
#include "title/engine/music/stream_player.h"

namespace title {

Stream::Stream(StreamPlayer& player) : player_(player), output_(player.engine_, player.speakers_) {
  std::lock_guard lock(player_.mutex_);
  player_.streams_.push_back(this);
}

Stream::~Stream() {
  std::lock_guard lock(player_.mutex_);
  std::erase(player_.streams_, this);
}

void Stream::Play(const String& path, uint32_t firstSector, uint32_t sectors) {
  std::lock_guard lock(player_.mutex_);
  End(State::Starting);
  path_ = path;
  reader_.Open(path, firstSector, sectors);
  decoder_.Begin(reader_.Queue());
}

void Stream::Stop() {
  std::lock_guard lock(player_.mutex_);
  End(State::Stopped);
}

Stream::State Stream::Status() const {
  std::lock_guard lock(player_.mutex_);
  return state_;
}

uint64_t Stream::Position() const {
  std::lock_guard lock(player_.mutex_);
  return output_.Position();
}

void Stream::SetVolume(int32_t volume) {
  std::lock_guard lock(player_.mutex_);
  volume_ = volume;
  output_.SetVolume(volume + level_);
}

void Stream::SetSpeakerLevels(const StreamOutput::SpeakerLevels& levels) {
  std::lock_guard lock(player_.mutex_);
  output_.SetSpeakerLevels(levels);
}

void Stream::Step() {
  reader_.Step();
  if (state_ != State::Starting && state_ != State::Playing) return;
  if (reader_.Status() == StreamReader::State::Failed) return End(State::Failed);
  if (decoder_.Status() == StreamDecoder::State::Header && !ReadHeader()) return;
  if (reader_.Status() == StreamReader::State::Ended) decoder_.EndInput();
  output_.Step(decoder_);
  if (output_.IsPlaying()) state_ = State::Playing;
  if (output_.IsFinished()) End(State::Ended);
}

/// False while it isn't known, or when it can't be played.
bool Stream::ReadHeader() {
  const auto state = decoder_.ReadHeader(reader_.Status() == StreamReader::State::Ended);
  if (state == StreamDecoder::State::Header) return false;
  const StreamHeader& header = decoder_.Header();
  if (state == StreamDecoder::State::Failed || !output_.Begin(header.channels, header.rate)) {
    rex::Log("music").warn("{} has no sound that can be played", path_);
    End(State::Failed);
    return false;
  }
  level_ = header.level;
  output_.SetVolume(volume_ + level_);
  if (header.loop && !reader_.SetLoop(header.loop->start, header.loop->end)) {
    rex::Log("music").warn("{} ends before its loop does", path_);
    decoder_.DropLoop();
  }
  return true;
}

void Stream::End(State state) {
  state_ = state;
  output_.Stop();
  reader_.Stop();
}

}  // namespace title
