// A file on its way to the decoders of its streams. Most files are one stream. Others hold packets of several that
// belong together, such as the layers of a piece of music.
#pragma once

#include <cstdint>
#include <span>

#include "title/engine/core/containers.h"
#include "title/engine/core/guest.h"
#include "title/engine/music/byte_queue.h"
#include "title/engine/music/stream_reader.h"

namespace title {

// A file of several streams begins with this and three tables. Packets follow, and an end.
struct PacketFileHeader {
  static constexpr uint32_t kTag = 0x5A555146;  // "ZUQF"
  static constexpr uint32_t kBytes = 6144;      // with the tables

  u32 tag;
  u32 size;       ///< of what follows
  u8 repeats[2];  ///< either: the streams begin again at their end
  u16 unused[7];
  u16 rows;  ///< of the first table
  u16 unused2[3];
};
static_assert(sizeof(PacketFileHeader) == 32);

struct Packet {
  static constexpr uint32_t kTag = 0x5A555150, kEndTag = 0x5A555145;  // "ZUQP", "ZUQE"

  u32 tag;
  u32 size;  ///< of what follows
  u8 stream;
  u8 unused;
  s16 bytes;  ///< of the stream; there may be room behind them
  u32 unused2;
};
static_assert(sizeof(Packet) == 16);

class PacketFile {
 public:
  static constexpr uint32_t kMaxStreams = 32;
  using State = StreamReader::State;

  /// Of several streams only the first ones are wanted, so many.
  void Open(const String& path, uint32_t firstSector, uint32_t sectors, uint32_t wanted);
  void Open(std::span<const uint8_t> bytes, uint32_t wanted);
  void Stop() { reader_.Stop(); }
  void Step();

  const String& Path() const { return reader_.Path(); }
  /// Ended: the streams get no more bytes.
  State Status() const;
  /// How many there are of those that are wanted; 0 while it isn't known.
  uint32_t Streams() const { return streams_; }
  ByteQueue& Queue(uint32_t stream) { return queues_.empty() ? reader_.Queue() : queues_[stream]; }

  /// As StreamReader has it. False also for packets.
  bool SetLoop(uint32_t start, uint32_t end) { return queues_.empty() && reader_.SetLoop(start, end); }
  void LeaveLoop() { reader_.LeaveLoop(); }
  /// Begins again, when the file wants that.
  bool Repeat();
  /// Nothing goes on before a stream has taken some of its bytes.
  bool IsBlocked() const { return isBlocked_; }

 private:
  void Begin(uint32_t wanted);
  void ReadHeader();
  bool PassPacket();
  bool AwaitBytes();
  bool Add(ByteQueue& queue, std::span<const uint8_t> bytes);
  void Fail();

  StreamReader reader_;
  uint32_t wanted_ = 0, all_ = 0, streams_ = 0;
  State packets_ = State::Idle;  // idle: there are none
  Vector<ByteQueue> queues_;
  bool repeats_ = false, isBlocked_ = false;
};

}  // namespace title
