#include "title/engine/music/stream_decoder.h"

#include <algorithm>

#include "title/engine/music/pcm_files.h"

namespace title {

constexpr int kWeightBits = 12;  // of AdpcmPredictor

void StreamDecoder::Begin(ByteQueue& input) {
  input_ = &input;
  isInputEnded_ = false;
  state_ = State::Header;
  blockBegin_ = blockEnd_ = 0;
}

StreamDecoder::State StreamDecoder::ReadHeader(bool areAll) {
  const HeaderState read = ReadStreamHeader(input_->Bytes(), areAll || input_->Room() == 0, header_);
  if (read == HeaderState::Refused) state_ = State::Failed;
  if (read != HeaderState::Read) return state_;
  place_ = header_.dataOffset;
  input_->Skip(place_);
  framesLeft_ = header_.frames ? header_.frames : ~0u;
  if (header_.coding == StreamHeader::Coding::Adpcm) predictor_ = MakeAdpcmPredictor(header_.cutoff, header_.rate);
  for (uint32_t i = 0; i < histories_.size(); ++i)
    histories_[i] = {header_.history[i].latest, header_.history[i].previous};
  return state_ = State::Data;
}

uint32_t StreamDecoder::Decode(std::span<Frame> frames) {
  uint32_t count = 0;
  while (count < frames.size() && (blockBegin_ < blockEnd_ || DecodeBlock())) {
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
  if (input_->Count() < header_.channels * (isAdpcm ? AdpcmBlock::kBytes : PcmSampleBytes(header_.coding))) {
    if (isInputEnded_) state_ = State::Ended;
    return false;
  }

  const std::optional<StreamHeader::Loop>& loop = header_.loop;
  blockBegin_ = 0;
  if (loop && place_ == loop->end) {
    place_ = loop->start;
    histories_ = loopHistories_;
    blockBegin_ = loop->framesBefore;
  }
  if (loop && place_ == loop->start) loopHistories_ = histories_;

  blockEnd_ = isAdpcm ? DecodeAdpcm() : DecodePlain();
  if (loop && place_ == loop->end) blockEnd_ -= loop->framesAfter;
  if (!loop) {
    blockEnd_ = std::min(blockEnd_, framesLeft_);
    framesLeft_ -= blockEnd_;
  }
  if (blockEnd_ == 0) state_ = State::Ended;
  return state_ == State::Data;
}

/// None when a mark ends the blocks.
uint32_t StreamDecoder::DecodeAdpcm() {
  const auto bytes = input_->Bytes();
  for (uint32_t channel = 0; channel < header_.channels; ++channel) {
    if (bytes[channel * AdpcmBlock::kBytes] & 0x80) return 0;
  }
  for (uint32_t channel = 0; channel < header_.channels; ++channel) {
    const uint8_t* block = &bytes[channel * AdpcmBlock::kBytes];
    const int32_t scale = ((block[0] << 8 | block[1]) & AdpcmBlock::kScaleMask) + 1;
    auto [latest, previous] = histories_[channel];
    for (uint32_t i = 0; i < kBlockFrames; ++i) {
      const uint8_t codes = block[2 + i / 2];
      const int32_t code = static_cast<int8_t>(i % 2 ? codes << 4 : codes) >> 4;
      const int32_t predicted = (predictor_.latest * latest + predictor_.previous * previous) >> kWeightBits;
      previous = latest;
      latest = std::clamp(code * scale + predicted, -32768, 32767);
      block_[i][channel] = static_cast<int16_t>(latest);
    }
    histories_[channel] = {latest, previous};
  }
  input_->Skip(AdpcmBlock::kBytes * header_.channels);
  place_ += AdpcmBlock::kBytes * header_.channels;
  return kBlockFrames;
}

uint32_t StreamDecoder::DecodePlain() {
  const uint32_t frameBytes = header_.channels * PcmSampleBytes(header_.coding);
  const uint32_t frames = std::min(kBlockFrames, input_->Count() / frameBytes);
  std::array<int16_t, kBlockFrames * StreamHeader::kMaxChannels> samples;
  DecodePcm(header_.coding, header_.channels, input_->Bytes().first(frames * frameBytes), samples.data());
  for (uint32_t i = 0; i < frames; ++i) std::copy_n(&samples[i * header_.channels], header_.channels, block_[i].data());
  input_->Skip(frames * frameBytes);
  return frames;
}

}  // namespace title
