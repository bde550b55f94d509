/*
 * Reads the headers of files with plain samples and turns the samples into 16-bit ones.
 * ReadPcmHeader lets ReadByKind choose a reader by the first bytes, and that reader fills in the
 * coding, the channels, the rate and where the data begins. The readers leave a number of bytes in
 * header.frames, which ReadPcmHeader divides by the size of a frame at the end. Incomplete means
 * that more bytes may help, Refused that they won't.
 */
#include "title/engine/music/pcm_files.h"

#include <algorithm>
#include <cstring>
#include <string_view>

#include "title/engine/core/guest.h"

namespace title {
namespace {

using Coding = StreamHeader::Coding;

const Constant<uint32_t> kTag{0x8210A598, 0x5350434D};  // "SPCM"

template <class Number>
auto Get(std::span<const uint8_t> bytes, uint32_t place) {
  Number number;
  // Copied, because a number in a file may lie at an odd place.
  std::memcpy(&number, &bytes[place], sizeof number);
  return +number;
}

std::string_view Text(std::span<const uint8_t> bytes, uint32_t place) {
  return {reinterpret_cast<const char*>(&bytes[place]), 4};
}

// Where the contents of a chunk begin, if so many bytes of them are there.
constexpr uint32_t kChunkHead = 8;

/// By its name alone: not every wave file has the byte that belongs behind a chunk of odd length.
std::optional<uint32_t> FindWaveChunk(std::span<const uint8_t> bytes, std::string_view name, uint32_t wanted) {
  const auto chunk = std::ranges::search(bytes, name);
  // A name that isn't found gives the end, with 0 bytes left, and so fails here too.
  if (static_cast<size_t>(bytes.end() - chunk.begin()) < kChunkHead + wanted) return {};
  return static_cast<uint32_t>(chunk.begin() - bytes.begin()) + kChunkHead;
}

std::optional<uint32_t> FindAiffChunk(std::span<const uint8_t> bytes, std::string_view name, uint32_t wanted) {
  // Chunks begin behind "FORM", the size and "AIFF". One at 12 with 5 bytes is followed by the
  // next at 12 + 8 + 5 + 1 = 26. The place has 64 bits so that a huge size can't wrap around and
  // lead back.
  for (uint64_t place = 12; place + kChunkHead + wanted <= bytes.size();) {
    const auto chunk = static_cast<uint32_t>(place);
    if (Text(bytes, chunk) == name) return chunk + kChunkHead;
    const uint64_t size = Get<guest::u32>(bytes, chunk + 4);
    place += kChunkHead + size + size % 2;
  }
  return {};
}

HeaderState ReadWave(std::span<const uint8_t> bytes, StreamHeader& header) {
  const auto format = FindWaveChunk(bytes, "fmt ", 16), data = FindWaveChunk(bytes, "data", 0);
  if (!format || !data) return HeaderState::Incomplete;
  // The number is signed here, so the extensible format, 0xFFFE, counts as -2 and passes. Its bits
  // decide below.
  if (Get<int16_t>(bytes, *format) > 1) return HeaderState::Refused;  // compressed, or floats
  switch (Get<uint16_t>(bytes, *format + 14)) {
    // Samples take 2 bytes here despite the 4 bits; PcmSampleBytes counts them so.
    case 4:
      header.coding = Coding::Split16;
      break;
    case 8:
      header.coding = Coding::Unsigned8;
      break;
    case 16:
      header.coding = Coding::Little16;
      break;
    default:
      return HeaderState::Refused;
  }
  header.dataOffset = *data;
  header.channels = Get<uint16_t>(bytes, *format + 2);
  header.rate = Get<uint32_t>(bytes, *format + 4);
  header.frames = Get<uint32_t>(bytes, *data - 4);  // bytes so far
  return HeaderState::Read;
}

HeaderState ReadAiff(std::span<const uint8_t> bytes, StreamHeader& header) {
  const auto common = FindAiffChunk(bytes, "COMM", 18), data = FindAiffChunk(bytes, "SSND", 8);
  if (!common || !data) return HeaderState::Incomplete;
  const uint32_t bits = Get<guest::u16>(bytes, *common + 6);
  if (bits != 8 && bits != 16) return HeaderState::Refused;
  // The rate is a number of 80 bits: the exponent, then the mantissa with its first bit.
  const uint32_t shift = 0x400E - Get<guest::u16>(bytes, *common + 8);
  header.coding = bits == 8 ? Coding::Signed8 : Coding::Big16;
  // The chunk's contents begin with an offset and a block size, 4 bytes each. The offset counts
  // from behind them.
  header.dataOffset = *data + 8 + Get<guest::u32>(bytes, *data);
  header.channels = Get<guest::u16>(bytes, *common);
  // For 48000 the exponent is 0x400E and the upper 16 bits of the mantissa are the rate itself.
  // For 22050 it is 0x400D, and 44100 >> 1 gives the rate. A larger exponent wraps to a huge
  // shift, which gives 0, as do rates below 1.
  header.rate = shift < 16 ? Get<guest::u16>(bytes, *common + 10) >> shift : 0;
  header.frames = Get<guest::u32>(bytes, *common + 2) * header.channels * (bits / 8);
  return HeaderState::Read;
}

HeaderState ReadAu(std::span<const uint8_t> bytes, StreamHeader& header) {
  if (bytes.size() < 24) return HeaderState::Incomplete;
  switch (Get<guest::u32>(bytes, 12)) {
    case 1:
      header.coding = Coding::MuLaw;
      break;
    case 2:
      header.coding = Coding::Signed8;
      break;
    case 3:
      header.coding = Coding::Big16;
      break;
    default:
      return HeaderState::Refused;
  }
  header.dataOffset = Get<guest::u32>(bytes, 4);
  header.channels = Get<guest::u32>(bytes, 20);
  header.rate = Get<guest::u32>(bytes, 16);
  header.frames = Get<guest::u32>(bytes, 8);
  return HeaderState::Read;
}

HeaderState ReadTagged(std::span<const uint8_t> bytes, StreamHeader& header) {
  if (bytes.size() < 44) return HeaderState::Incomplete;
  header.coding = Coding::Big16;
  header.dataOffset = bytes[7] * 16u;
  header.channels = bytes[9] % 4 + 1;
  header.rate = Get<guest::u16>(bytes, 42);
  // The field counts the bytes of one channel: 1000 with two channels make 2000 bytes, and later
  // 2000 / 4 = 500 frames.
  header.frames = Get<guest::u32>(bytes, 12) * header.channels;
  return header.dataOffset ? HeaderState::Read : HeaderState::Refused;
}

HeaderState ReadByKind(std::span<const uint8_t> bytes, StreamHeader& header) {
  const std::string_view tag = Text(bytes, 0), form = Text(bytes, 8);
  if (Get<guest::u32>(bytes, 0) == kTag) return ReadTagged(bytes, header);
  if (tag == "RIFF" && form == "WAVE") return ReadWave(bytes, header);
  if (tag == "FORM" && form == "AIFF") return ReadAiff(bytes, header);
  // The length is given because a view of the bare literal would stop before its zero.
  if (tag == ".snd" || tag == std::string_view(".sd\0", 4)) return ReadAu(bytes, header);
  return HeaderState::Refused;
}

int16_t ExpandMuLaw(uint8_t code) {
  constexpr int kBias = 132;
  const int bits = ~code;
  // Code 0xFF gives 132 and so a sample of 0; code 0x00 gives (120 + 132) << 7 = 32256 and so
  // -32124.
  const int size = (((bits & 15) << 3) + kBias) << (bits >> 4 & 7);
  return static_cast<int16_t>(bits & 0x80 ? kBias - size : size - kBias);
}

int16_t Decode(Coding coding, const uint8_t* sample) {
  switch (coding) {
    case Coding::Big16:
      return static_cast<int16_t>(sample[0] << 8 | sample[1]);
    case Coding::Little16:
      return static_cast<int16_t>(sample[1] << 8 | sample[0]);
    case Coding::Unsigned8:
      // Silence is 128 here: 0 becomes -32768, 128 becomes 0 and 255 becomes 32512.
      return static_cast<int16_t>((sample[0] - 128) * 256);
    case Coding::Signed8:
      return static_cast<int16_t>(sample[0] << 8);
    default:
      return ExpandMuLaw(sample[0]);
  }
}

}  // namespace

HeaderState ReadPcmHeader(std::span<const uint8_t> bytes, StreamHeader& header) {
  // Nothing may stay from an earlier try with fewer bytes.
  header = {};
  const HeaderState state = ReadByKind(bytes, header);
  if (state != HeaderState::Read) return state;
  // This has to come before the division below, which zero channels would break.
  if (header.channels < 1 || header.channels > StreamHeader::kMaxChannels) return HeaderState::Refused;
  if (header.dataOffset > bytes.size()) return HeaderState::Incomplete;
  header.frames /= header.channels * PcmSampleBytes(header.coding);
  return HeaderState::Read;
}

uint32_t PcmSampleBytes(Coding coding) {
  return coding == Coding::Unsigned8 || coding == Coding::Signed8 || coding == Coding::MuLaw ? 1 : 2;
}

void DecodePcm(Coding coding, uint32_t channels, std::span<const uint8_t> bytes, int16_t* samples) {
  // Each stereo frame has both low bytes first, then both high ones: 34 78 12 56 becomes 0x1234
  // and 0x5678. With other numbers of channels the samples are read as Little16.
  if (coding == Coding::Split16) {
    if (channels == 2) {
      for (; bytes.size() >= 4; bytes = bytes.subspan(4)) {
        *samples++ = static_cast<int16_t>(bytes[2] << 8 | bytes[0]);
        *samples++ = static_cast<int16_t>(bytes[3] << 8 | bytes[1]);
      }
      return;
    }
    coding = Coding::Little16;
  }
  const uint32_t size = PcmSampleBytes(coding);
  // A sample that is cut at the end is left out. The caller's array needs room for bytes.size() /
  // size samples.
  for (uint32_t place = 0; place + size <= bytes.size(); place += size) *samples++ = Decode(coding, &bytes[place]);
}

}  // namespace title
