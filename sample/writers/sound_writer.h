// Packs sound into 4 bits for each sample, as effects, music and speech have it.
#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <limits>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "sample/writers/utf_writer.h"
#include "title/engine/mixer/adpcm_decoder.h"

namespace sample {

struct Recording {
  struct Loop {
    uint32_t start, end;  ///< the first frame, and the one behind the last
  };

  uint32_t rate = 32000;
  std::vector<std::vector<float>> channels;  ///< all of one length; full scale is 1
  std::optional<Loop> loop;

  uint32_t Frames() const { return channels.empty() ? 0 : static_cast<uint32_t>(channels[0].size()); }
  /// To its end, or from one repetition to the next.
  float Seconds() const { return static_cast<float>(loop ? loop->end - loop->start : Frames()) / rate; }
};

/// Chooses the codes so that what the decoder makes of them comes closest to the recording.
class AdpcmEncoder {
 public:
  /// `start` are the samples before the first one: the latest, and the one before it.
  AdpcmEncoder(const title::AdpcmPredictor& predictor, std::array<float, 2> start)
      : latestWeight_(predictor.latest / predictor.kOne),
        previousWeight_(predictor.previous / predictor.kOne),
        history_(start) {}

  /// `samples` in units of a 16-bit sample.
  std::string Encode(const float* samples) {
    const Attempts attempts = Try(samples);
    const size_t best = std::ranges::min_element(attempts.error) - attempts.error.begin();
    history_ = {attempts.latest[best], attempts.previous[best]};

    const uint32_t scale = static_cast<uint32_t>(attempts.scale[best]) - 1;
    std::string block{static_cast<char>(scale >> 8), static_cast<char>(scale)};
    for (size_t i = 0; i < attempts.codes.size(); i += 2) {
      const int high = static_cast<int>(attempts.codes[i][best]), low = static_cast<int>(attempts.codes[i + 1][best]);
      block += static_cast<char>(high << 4 | (low & 15));
    }
    return block;
  }

 private:
  /// One for each scale that is tried. All are tried side by side: one after the other takes twice as long.
  using Numbers = std::array<float, 10>;
  struct Attempts {
    Numbers scale, latest, previous, error{};
    std::array<Numbers, title::AdpcmBlock::kFrames> codes;
  };

  /// The most that a sample differs from its guess.
  float Steepest(const float* samples) const {
    auto [latest, previous] = history_;
    float most = 0;
    for (uint32_t i = 0; i < title::AdpcmBlock::kFrames; ++i) {
      most = std::max(most, std::abs(samples[i] - latestWeight_ * latest - previousWeight_ * previous));
      previous = latest;
      latest = samples[i];
    }
    return most;
  }

  Attempts Try(const float* samples) const {
    constexpr float kLowest = title::AdpcmBlock::kLowestCode, kHighest = title::AdpcmBlock::kHighestCode;
    constexpr float kRounding = 3 << 22;  // a number of this size has no room for fractions
    const float steepest = Steepest(samples);
    Attempts all;
    for (size_t i = 0; i < all.scale.size(); ++i) {
      all.scale[i] = std::clamp(std::round(steepest * (0.07f + 0.014f * static_cast<float>(i))), 1.0f, 8192.0f);
    }
    all.latest.fill(history_[0]);
    all.previous.fill(history_[1]);
    for (size_t frame = 0; frame < all.codes.size(); ++frame) {
      for (size_t i = 0; i < all.scale.size(); ++i) {
        const float guess = latestWeight_ * all.latest[i] + previousWeight_ * all.previous[i];
        const float exact = std::clamp((samples[frame] - guess) / all.scale[i], kLowest, kHighest);
        const float code = exact + kRounding - kRounding;
        all.previous[i] = all.latest[i];
        all.latest[i] = guess + code * all.scale[i];
        all.codes[frame][i] = code;
        all.error[i] += (samples[frame] - all.latest[i]) * (samples[frame] - all.latest[i]);
      }
    }
    return all;
  }

  float latestWeight_, previousWeight_;
  std::array<float, 2> history_;
};

/// A run of frames with its header.
class SoundChunk {
 public:
  SoundChunk(const Recording& recording, uint32_t start, uint32_t end)
      : recording_(recording), start_(start), frames_(end - start), cutoff_(FindCutoff()) {}

  /// `loop` counts from the chunk's first frame, in whole blocks; the decoder runs on where it jumps back.
  std::string Encode(std::optional<Recording::Loop> loop = {}) const {
    std::string chunk = Header(kPlainVersion);
    if (loop) {
      constexpr uint32_t kLoopHeaderBytes = 48;
      const auto byteOf = [&](uint32_t frame) {
        return kLoopHeaderBytes + frame / title::AdpcmBlock::kFrames * BlockBytes();
      };
      for (const uint32_t word : {1u, 1u, loop->start, byteOf(loop->start), loop->end, byteOf(loop->end)}) {
        Append(chunk, word, 4);
      }
      chunk.resize(kLoopHeaderBytes);
    }
    return WithBlocks(chunk, {});
  }

  /// For a chunk that the decoder begins anew each time: it goes on from the chunk's own end.
  std::string EncodeRepeated() const { return EncodeBehind(frames_); }
  /// For a chunk that goes on where another one ends.
  std::string EncodeContinued() const { return EncodeBehind(0); }

 private:
  static constexpr uint8_t kPlainVersion = 3, kHistoryVersion = 4;

  static void Append(std::string& bytes, uint32_t number, uint32_t size) {
    while (size--) bytes += static_cast<char>(number >> 8 * size);
  }

  /// The decoder starts with the two samples in front of this frame.
  std::string EncodeBehind(int64_t frame) const {
    std::string chunk = Header(kHistoryVersion);
    Append(chunk, 0, 4);
    std::vector<std::array<float, 2>> history;
    for (size_t i = 0; i < recording_.channels.size(); ++i) {
      history.push_back({std::round(At(i, frame - 1)), std::round(At(i, frame - 2))});
      for (const float sample : history.back()) Append(chunk, static_cast<int16_t>(sample), 2);
    }
    chunk.resize(std::max<size_t>(chunk.size(), 32));
    return WithBlocks(chunk, history);
  }

  uint32_t BlockBytes() const { return static_cast<uint32_t>(title::AdpcmBlock::kBytes * recording_.channels.size()); }

  /// In units of a 16-bit sample; zero outside the recording.
  float At(size_t channel, int64_t frame) const {
    const std::vector<float>& samples = recording_.channels[channel];
    frame += start_;
    if (frame < 0 || frame >= static_cast<int64_t>(samples.size())) return 0;
    return std::clamp(samples[frame] * 32768, -32768.0f, 32767.0f);
  }

  /// The cutoff whose guesses leave the least to be coded.
  uint16_t FindCutoff() const {
    uint16_t best = 0;
    double least = std::numeric_limits<double>::infinity();
    for (const uint16_t cutoff : {500, 1000, 2000, 4000, 8000}) {
      const title::AdpcmPredictor predictor = title::MakeAdpcmPredictor(cutoff, recording_.rate);
      double sum = 0;
      for (size_t channel = 0; channel < recording_.channels.size(); ++channel) {
        float latest = 0, previous = 0;
        for (uint32_t i = 0; i < frames_; i += title::AdpcmBlock::kFrames) {
          float most = 0;
          for (uint32_t j = i; j < i + title::AdpcmBlock::kFrames; ++j) {
            const float sample = At(channel, j);
            const float guess = (predictor.latest * latest + predictor.previous * previous) / predictor.kOne;
            most = std::max(most, std::abs(sample - guess));
            previous = latest;
            latest = sample;
          }
          sum += most * most;
        }
      }
      if (sum < least) {
        least = sum;
        best = cutoff;
      }
    }
    return best;
  }

  std::string Header(uint8_t version) const {
    constexpr uint8_t kBits = 4;
    std::string header;
    Append(header, 0x80000000, 4);  // the length follows when it is known
    for (const uint32_t byte : {0u, title::AdpcmBlock::kBytes, uint32_t{kBits}}) Append(header, byte, 1);
    Append(header, static_cast<uint32_t>(recording_.channels.size()), 1);
    Append(header, recording_.rate, 4);
    Append(header, frames_, 4);
    Append(header, cutoff_, 2);
    Append(header, version << 8, 2);
    return header;
  }

  std::string WithBlocks(std::string chunk, const std::vector<std::array<float, 2>>& history) const {
    chunk[3] = static_cast<char>(chunk.size() - 4);
    std::vector<AdpcmEncoder> encoders;
    const title::AdpcmPredictor predictor = title::MakeAdpcmPredictor(cutoff_, recording_.rate);
    for (size_t i = 0; i < recording_.channels.size(); ++i) {
      encoders.emplace_back(predictor, history.empty() ? std::array<float, 2>{} : history[i]);
    }
    for (uint32_t frame = 0; frame < frames_; frame += title::AdpcmBlock::kFrames) {
      for (size_t i = 0; i < encoders.size(); ++i) {
        std::array<float, title::AdpcmBlock::kFrames> samples;
        for (uint32_t j = 0; j < samples.size(); ++j) samples[j] = At(i, frame + j);
        chunk += encoders[i].Encode(samples.data());
      }
    }
    Append(chunk, 0x8001000E, 4);  // the end, and as many bytes behind it
    chunk.resize(chunk.size() + 14);
    return chunk;
  }

  const Recording& recording_;
  uint32_t start_, frames_;
  uint16_t cutoff_;
};

/// Speech, and effects that end: one run of frames. A loop is as long as a number of blocks of 32 frames, and
/// what follows its end in the recording is never heard.
inline std::string EncodeSound(const Recording& recording) {
  if (!recording.loop) return SoundChunk(recording, 0, recording.Frames()).Encode();
  constexpr uint32_t kBlock = title::AdpcmBlock::kFrames;
  const auto [start, end] = *recording.loop;
  if (start >= end || end > recording.Frames() || (end - start) % kBlock) {
    throw std::logic_error("a loop of music that isn't made of whole blocks");
  }
  // The decoder jumps back without forgetting the samples before. They have to be those from before the loop's start,
  // so at least one block of the loop is played before the part that repeats.
  const uint32_t lead = (start + 2 * kBlock - 1) / kBlock * kBlock - start;
  Recording extended{.rate = recording.rate};
  for (const std::vector<float>& channel : recording.channels) {
    std::vector<float>& samples = extended.channels.emplace_back(channel.begin(), channel.begin() + end);
    for (uint32_t i = 0; i < lead; ++i) samples.push_back(samples[start + i]);
  }
  return SoundChunk(extended, 0, end + lead).Encode(Recording::Loop{start + lead, end + lead});
}

/// Music. Without the byte at which its loop ends: only the frame counts.
inline std::string EncodeMusic(const Recording& recording) {
  constexpr size_t kLoopEndByte = 40;
  std::string music = EncodeSound(recording);
  if (recording.loop) music.replace(kLoopEndByte, 4, 4, '\0');
  return music;
}

/// Speech, with how loud it wants to be played, in tenths of a decibel.
inline std::string EncodeSpeech(const Recording& recording, int16_t level) {
  constexpr size_t kPlace = 20, kLengthByte = 3, kLevelByte = 28;
  std::string levels(36, '\0');
  levels.replace(4, 4, "AINF");
  levels[kLevelByte] = static_cast<char>(level >> 8);
  levels[kLevelByte + 1] = static_cast<char>(level);
  std::string speech = EncodeSound(recording);
  speech[kLengthByte] = static_cast<char>(speech[kLengthByte] + levels.size());
  return speech.insert(kPlace, levels);
}

/// A table with the run before the loop, and with the loop itself, which can have any length and repeats without a
/// seam.
inline UtfWriter MakeLoopTable(const Recording& recording) {
  const auto [start, end] = *recording.loop;
  if (start >= end || end > recording.Frames()) throw std::logic_error("an effect's loop outside its recording");
  UtfWriter table("chunks", {"data", "loops"});
  if (start) table.Add({UtfData{SoundChunk(recording, 0, start).Encode()}, uint8_t{0}});
  table.Add({UtfData{SoundChunk(recording, start, end).EncodeRepeated()}, uint8_t{1}});
  return table;
}

/// Effects. Those of more than a second consist of two sections. Behind the loop of one that repeats lies a piece
/// without a header, which is never heard.
inline std::string EncodeEffect(const Recording& recording) {
  const uint32_t frames = recording.Frames(), middle = frames / 2;
  if (!recording.loop && frames > recording.rate) {
    return SoundChunk(recording, 0, middle).Encode() + SoundChunk(recording, middle, frames).EncodeContinued();
  }
  if (!recording.loop) return EncodeSound(recording);
  UtfWriter table = MakeLoopTable(recording);
  table.Add({UtfData{std::string(32, '\0')}, uint8_t{0}});
  return table.Finish();
}

/// Effects that are read while they play are always a table.
inline std::string EncodeStreamedEffect(const Recording& recording) {
  if (recording.loop) return MakeLoopTable(recording).Finish();
  UtfWriter table("chunks", {"data", "loops"});
  table.Add({UtfData{EncodeSound(recording)}, uint8_t{0}});
  return table.Finish();
}

}  // namespace sample
