/*
 * Turns queued bytes into 16-bit frames, a block at a time. Begin and ReadHeader come first, or
 * Begin with a ready header; BeginData then sets up the predictor, the key and the frame count.
 * Decode hands out silence, then copies from the current block and has DecodeBlock make the next
 * one when it is used up. DecodeBlock also handles the loop: it keeps the decoder's memory at the
 * loop's start and puts it back at its end, where the queue is expected to deliver the loop's
 * bytes again.
 */
#include "title/engine/music/stream_decoder.h"

#include <algorithm>

#include "title/engine/music/pcm_files.h"

namespace title {

constexpr int kWeightBits = 12;  // of AdpcmPredictor
constexpr uint32_t kKeyMask = 0x7FFF;

void StreamDecoder::Begin(ByteQueue& input, const StreamKey& key) {
  input_ = &input;
  key_ = key;
  isInputEnded_ = false;
  state_ = State::Header;
  // Silence and skipped frames are forgotten here, so they have to be asked for after Begin. The
  // settings for looping, downmix and progress stay.
  blockBegin_ = blockEnd_ = silence_ = skipped_ = 0;
}

void StreamDecoder::Begin(ByteQueue& input, const StreamHeader& header, const StreamKey& key) {
  Begin(input, key);
  header_ = header;
  BeginData();
}

StreamDecoder::State StreamDecoder::ReadHeader(bool areAll) {
  // A full queue can't get more bytes, so waiting for the rest of the header would never end.
  const HeaderState read = ReadStreamHeader(input_->Bytes(), areAll || input_->Room() == 0, header_);
  if (read == HeaderState::Refused) state_ = State::Failed;
  if (read != HeaderState::Read) return state_;
  input_->Skip(header_.dataOffset);
  BeginData();
  return state_;
}

void StreamDecoder::BeginData() {
  // Fails if a key is needed and none was set, rather than playing noise.
  const bool isLocked = header_.key == StreamHeader::Key::Needed && key_ == StreamKey{};
  state_ = isLocked ? State::Failed : State::Data;
  place_ = header_.dataOffset;
  if (header_.coding == StreamHeader::Coding::Adpcm) predictor_ = MakeAdpcmPredictor(header_.cutoff, header_.rate);
  // With all three numbers zero the key stays zero and leaves the scales as they are.
  if (header_.key == StreamHeader::Key::None) key_ = {};
  // A header without a frame count gives 0, which stands for no limit.
  memory_ = {.key = key_.value, .framesLeft = header_.frames ? header_.frames : ~0u};
  for (uint32_t i = 0; i < memory_.histories.size(); ++i)
    memory_.histories[i] = {header_.history[i].latest, header_.history[i].previous};
}

uint32_t StreamDecoder::Decode(std::span<Frame> frames) {
  uint32_t count = std::min(silence_, static_cast<uint32_t>(frames.size()));
  std::fill_n(frames.begin(), count, Frame{});
  silence_ -= count;
  while (count < frames.size() && (blockBegin_ < blockEnd_ || DecodeBlock())) {
    // Left-out frames are decoded all the same, because later 4-bit samples build on them. A block
    // may be skipped whole; then the loop fetches another.
    const uint32_t skipped = std::min(skipped_, blockEnd_ - blockBegin_);
    blockBegin_ += skipped;
    skipped_ -= skipped;
    const auto part = std::min<uint32_t>(static_cast<uint32_t>(frames.size()) - count, blockEnd_ - blockBegin_);
    std::copy_n(&block_[blockBegin_], part, &frames[count]);
    blockBegin_ += part;
    count += part;
  }
  return count;
}

bool StreamDecoder::DecodeBlock() {
  if (state_ != State::Data) return false;
  const bool isAdpcm = header_.coding == StreamHeader::Coding::Adpcm;
  // Less than one block or frame can't be decoded. At the end of the input such a rest is dropped.
  if (input_->Count() < header_.channels * (isAdpcm ? AdpcmBlock::kBytes : PcmSampleBytes(header_.coding))) {
    if (isInputEnded_) state_ = State::Ended;
    return false;
  }

  const std::optional<StreamHeader::Loop>& loop = header_.loop;
  blockBegin_ = 0;
  if (loop && place_ == loop->end) {
    place_ = loop->start;
    memory_ = loopMemory_;
    // The loop may begin inside a block, so the frames in front of its start are decoded but not
    // handed out.
    blockBegin_ = loop->framesBefore;
  }
  // Kept before the block is decoded, since decoding changes the histories, the key and the frames
  // left.
  if (loop && place_ == loop->start) loopMemory_ = memory_;

  const uint32_t begin = place_;
  blockEnd_ = isAdpcm ? DecodeAdpcm() : DecodePlain();
  const uint32_t rest = std::min(blockEnd_, memory_.framesLeft);
  memory_.framesLeft -= rest;
  const bool endsLoop = loop && place_ == loop->end;
  if (endsLoop && !isLooping_) {
    input_->Clear();  // it has the loop's beginning again
    DropLoop();
  }
  // This sees the loop as dropped if it was left just above, so the header's frame count applies
  // again from that block on. While a loop is there the count doesn't cut anything.
  if (!loop) {
    blockEnd_ = rest;
  } else if (endsLoop) {
    blockEnd_ -= loop->framesAfter;
  }
  if (blockEnd_ == 0) {
    state_ = State::Ended;
    return false;
  }
  if (progress_) progress_(place_ - begin, blockEnd_ - blockBegin_);
  return true;
}

/// None when a mark ends the blocks.
uint32_t StreamDecoder::DecodeAdpcm() {
  const auto bytes = input_->Bytes();
  // All channels are looked at before one is decoded, so an end mark leaves the memory as it was.
  for (uint32_t channel = 0; channel < header_.channels; ++channel) {
    if (bytes[channel * AdpcmBlock::kBytes] & 0x80) return 0;
  }
  for (uint32_t channel = 0; channel < header_.channels; ++channel) {
    const uint8_t* block = &bytes[channel * AdpcmBlock::kBytes];
    const int32_t scale = (((block[0] << 8 | block[1]) ^ memory_.key) & AdpcmBlock::kScaleMask) + 1;
    // The key moves on once for each channel's block, so the channels have to be decoded in this
    // order.
    memory_.key = (memory_.key * key_.factor + key_.addend) & kKeyMask;
    auto [latest, previous] = memory_.histories[channel];
    for (uint32_t i = 0; i < kBlockFrames; ++i) {
      const uint8_t codes = block[2 + i / 2];
      // The upper half of a byte comes first, and the shift right keeps the sign: 0x9F gives -7,
      // then -1.
      const int32_t code = static_cast<int8_t>(i % 2 ? codes << 4 : codes) >> 4;
      const int32_t predicted = (predictor_.latest * latest + predictor_.previous * previous) >> kWeightBits;
      previous = latest;
      latest = std::clamp(code * scale + predicted, -32768, 32767);
      block_[i][channel] = static_cast<int16_t>(latest);
    }
    memory_.histories[channel] = {latest, previous};
  }
  // Done after the histories are stored: prediction needs the channels unmixed.
  if (isMixed_ && header_.channels == 2) MixChannels();
  Take(AdpcmBlock::kBytes * header_.channels);
  return kBlockFrames;
}

void StreamDecoder::MixChannels() {
  for (Frame& frame : block_) {
    // 10000 and 10000 become 14000; 30000 and 30000 would be 42000 and are held at 32767.
    frame.fill(static_cast<int16_t>(std::clamp((frame[0] + frame[1]) * 7 / 10, -32768, 32767)));
  }
}

uint32_t StreamDecoder::DecodePlain() {
  const uint32_t frameBytes = header_.channels * PcmSampleBytes(header_.coding);
  const uint32_t frames = std::min(kBlockFrames, input_->Count() / frameBytes);
  std::array<int16_t, kBlockFrames * StreamHeader::kMaxChannels> samples;
  DecodePcm(header_.coding, header_.channels, input_->Bytes().first(frames * frameBytes), samples.data());
  // Samples lie packed by channel count, while a frame has room for the most channels.
  for (uint32_t i = 0; i < frames; ++i) std::copy_n(&samples[i * header_.channels], header_.channels, block_[i].data());
  Take(frames * frameBytes);
  return frames;
}

void StreamDecoder::Take(uint32_t bytes) {
  input_->Skip(bytes);
  place_ += bytes;
}

}  // namespace title
