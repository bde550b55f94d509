/*
 * Carries a file's streams from the packet reader through one decoder and one output per track,
 * and keeps the tracks in step. The owner's calls take the player's lock and mostly store a wish
 * or pass it to the outputs; the private methods take no lock themselves. Each Step lets the file
 * read, begins the tracks once their number is known, waits for all headers, then decodes and
 * moves the limit up to which the outputs may play. Tracks can differ in rate, so they are
 * compared in frames of the highest one. End resets all of this, whether a stream stops, fails or
 * is about to start.
 */
#include "title/engine/music/stream.h"

#include <algorithm>
#include <new>

#include "runtime/app/log.h"
#include "title/engine/music/stream_player.h"

namespace title {

Stream::Track::Track(StreamPlayer& player) : output(player.engine_, player.speakers_) {}

Stream::Stream(StreamPlayer& player, uint32_t maxTracks) : player_(player), maxTracks_(maxTracks) {
  // One track is there from the beginning, so that Position and SetLooping can use the front one
  // before a file has been opened.
  tracks_.emplace_back(player);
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
  file_.Open(path, firstSector, sectors, maxTracks_);
}

void Stream::Play(std::span<const uint8_t> bytes) {
  std::lock_guard lock(player_.mutex_);
  End(State::Starting);
  file_.Open(bytes, maxTracks_);
}

void Stream::Stop() {
  std::lock_guard lock(player_.mutex_);
  End(State::Stopped);
}

uint64_t Stream::Position() const {
  std::lock_guard lock(player_.mutex_);
  return tracks_.front().output.Position();
}

void Stream::SetPaused(bool isPaused) {
  std::lock_guard lock(player_.mutex_);
  isPaused_ = isPaused;
  // Before the start the flag is enough, as Feed looks at it before it starts the outputs.
  if (state_ != State::Playing) return;
  for (Track& track : tracks_) isPaused ? track.output.Pause() : track.output.Start();
}

void Stream::SetLooping(bool isLooping) {
  std::lock_guard lock(player_.mutex_);
  tracks_.front().decoder.SetLooping(isLooping);  // a file with several streams has no loop
}

void Stream::SetKey(const StreamKey& key) {
  std::lock_guard lock(player_.mutex_);
  // The decoders copy the key when they begin, so a track that is already playing keeps its old
  // one.
  key_ = key;
}

void Stream::SetVolume(int32_t volume) {
  std::lock_guard lock(player_.mutex_);
  volume_ = volume;
  for (Track& track : tracks_) track.output.SetVolume(volume_ + track.header.level);
}

void Stream::SetPitch(int32_t cents) {
  std::lock_guard lock(player_.mutex_);
  pitch_ = cents;
  for (Track& track : tracks_) track.output.SetPitch(cents);
}

void Stream::SetSpeakerLevels(const StreamLevels::BySpeaker& levels) {
  std::lock_guard lock(player_.mutex_);
  levels_.Set(levels);
  ApplyLevels();
}

void Stream::SetSpeakerLevel(uint32_t channel, uint32_t speaker, int32_t level) {
  std::lock_guard lock(player_.mutex_);
  levels_.Set(channel, speaker, level);
  ApplyLevels();
}

void Stream::SetPan(uint32_t channel, int32_t place) {
  std::lock_guard lock(player_.mutex_);
  levels_.SetPlace(channel, place);
  ApplyLevels();
}

void Stream::ApplyLevels() {
  for (Track& track : tracks_) track.output.SetLevels(levels_.GainsOf(track.header));
}

void Stream::Step() try {
  file_.Step();
  if (state_ != State::Starting && state_ != State::Playing) return;
  if (file_.Status() == PacketFile::State::Failed) return End(State::Failed);
  if (!BeginTracks()) return;
  const uint64_t before = time_;
  Decode();
  Feed();
  const bool isPlaying = state_ == State::Playing && !AllAre(&StreamOutput::IsSilent);
  // The file can't go on, this step has gained no time and nothing is sounding that could use up
  // frames: waiting wouldn't help. A pause is no such case, since the outputs are only held.
  if (file_.IsBlocked() && time_ == before && !isPlaying && !isPaused_) Fail("its packets lie too far apart");
} catch (const std::bad_alloc&) {
  Fail("there is no room for all its streams");
}

/// False while their headers aren't complete, or when one can't be played.
bool Stream::BeginTracks() {
  if (!haveBegun_) {
    const uint32_t count = file_.Streams();
    if (count == 0) return false;
    while (tracks_.size() > count) tracks_.pop_back();
    while (tracks_.size() < count) tracks_.emplace_back(player_);
    for (uint32_t i = 0; i < count; ++i) tracks_[i].decoder.Begin(file_.Queue(i), key_);
    haveBegun_ = true;
  }
  // Tracks whose header is done are passed over in later steps. If ReadHeader fails, the stream
  // has already ended and Step has to return without touching the tracks.
  const bool areRead = std::ranges::all_of(tracks_, [this](Track& track) {
    return track.decoder.Status() != StreamDecoder::State::Header || ReadHeader(track);
  });
  if (areRead) {
    rate_ = 0;
    for (const Track& track : tracks_) rate_ = std::max(rate_, track.header.rate);
  }
  return areRead;
}

bool Stream::ReadHeader(Track& track) {
  // If the file has ended or is blocked, no more bytes are coming, so the header is judged by what
  // is there.
  const auto state = track.decoder.ReadHeader(file_.Status() == PacketFile::State::Ended || file_.IsBlocked());
  if (state == StreamDecoder::State::Header) return false;
  const StreamHeader& header = track.decoder.Header();
  // When a file repeats, the output has already begun and simply goes on.
  if (state == StreamDecoder::State::Failed ||
      (!track.output.HasBegun() && !track.output.Begin(header.channels, header.rate))) {
    Fail("it has no sound that can be played");
    return false;
  }
  track.header = header;
  track.output.SetVolume(volume_ + header.level);
  track.output.SetPitch(pitch_);
  track.output.SetLevels(levels_.GainsOf(header));
  // Without its loop the decoder plays the stream as one that ends.
  if (header.loop && !file_.SetLoop(header.loop->start, header.loop->end)) {
    rex::Log("music").warn("{} can't repeat its loop", file_.Path());
    track.decoder.DropLoop();
  }
  return true;
}

void Stream::Decode() {
  if (AllAre(&StreamOutput::IsClosed)) return;
  for (Track& track : tracks_) {
    // Must come before Fill, or the decoder would go on waiting for bytes instead of ending.
    if (file_.Status() == PacketFile::State::Ended) track.decoder.EndInput();
    track.output.Fill(track.decoder);
    // The decoder drops its loop by itself at the loop's end when looping is off; the file then
    // has to go on with what lies behind it.
    if (!track.decoder.Header().loop) file_.LeaveLoop();
    time_ = std::max(time_, TimeOf(track));
  }
  bool isOver = true;
  for (Track& track : tracks_) {
    const bool hasEnded = track.decoder.Status() == StreamDecoder::State::Ended;
    // A shorter track is filled up with silence to the longest. The output may not take it all at
    // once, so the pass is over only when the frame counts agree.
    if (hasEnded) track.output.FillSilence(FramesAt(time_, track));
    isOver = isOver && hasEnded && track.output.Frames() == FramesAt(time_, track);
  }
  if (!isOver) return;
  // A pass that gained no time isn't repeated, or a file without sound would go round for ever.
  // The outputs stay open, so that the next pass follows without a gap.
  if (time_ > passStart_ && file_.Repeat()) {
    passStart_ = time_;
    haveBegun_ = false;
  } else {
    for (Track& track : tracks_) track.output.Close();
  }
}

/// No track gets ahead of the others.
void Stream::Feed() {
  uint64_t least = ~uint64_t{0};
  for (const Track& track : tracks_) least = std::min(least, TimeOf(track));
  for (Track& track : tracks_) {
    // With rates of 48000 and 24000, 1000 frames of the slower track are time 2000, and the faster
    // one may play no further than its frame 2000. A closed output gets no more frames and may
    // play all it has.
    track.output.SetLimit(track.output.IsClosed() ? track.output.Frames() : FramesAt(least, track));
  }
  const bool isFull = std::ranges::any_of(tracks_, [](const Track& track) { return track.output.IsFull(); });
  if (state_ == State::Starting && !isPaused_ && (isFull || AllAre(&StreamOutput::IsReady))) {
    for (Track& track : tracks_) track.output.Start();
    state_ = State::Playing;
  }
  if (AllAre(&StreamOutput::IsFinished)) End(State::Ended);
}

uint64_t Stream::TimeOf(const Track& track) const {
  // Rounded up because FramesAt rounds down; this way a track's own count comes back. One frame at
  // 44100 beside 48000 is time 2, and 2 * 44100 / 48000 gives 1 again. Rounded down it would give
  // 0, and Decode would never see the pass as over.
  return (track.output.Frames() * rate_ + track.header.rate - 1) / track.header.rate;
}

bool Stream::AllAre(bool (StreamOutput::*quality)() const) const {
  return std::ranges::all_of(tracks_, [quality](const Track& track) { return (track.output.*quality)(); });
}

void Stream::Fail(const char* problem) {
  rex::Log("music").warn("{} isn't heard: {}", file_.Path(), problem);
  End(State::Failed);
}

void Stream::End(State state) {
  state_ = state;
  for (Track& track : tracks_) track.output.Stop();
  file_.Stop();
  haveBegun_ = false;
  time_ = passStart_ = 0;
}

}  // namespace title
