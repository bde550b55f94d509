/*
 * Deals the packets of a file out to one queue for each wanted stream. Step lets the reader go on,
 * reads the header once enough of it is there, and then passes packets until one has to wait for
 * bytes or for room. A file without the header's tag counts as one stream, whose bytes stay in the
 * reader's own queue.
 */
#include "title/engine/music/packet_file.h"

#include <algorithm>
#include <cstring>
#include <optional>

#include "runtime/app/log.h"

namespace title {
namespace {

constexpr uint32_t kQueueBytes = 0x10000;     // of each stream
// Less than kQueueBytes, so a queue that has been emptied can take whatever packet comes next.
constexpr uint32_t kMaxPacketBytes = 0xA000;  // the reader holds more
constexpr uint32_t kHeadBytes = 8;            // tag and size of each part, which its size leaves out

template <class Record>
Record Read(std::span<const uint8_t> bytes) {
  Record record;
  std::memcpy(&record, bytes.data(), sizeof record);
  return record;
}

bool BeginsPacket(std::span<const uint8_t> bytes) {
  const uint32_t tag = Read<u32>(bytes);
  return tag == Packet::kTag || tag == Packet::kEndTag;
}

/// Nothing when the tables don't hold together. Only the last one matters for playing.
std::optional<uint32_t> CountStreams(std::span<const uint8_t> header) {
  // With 4 rows at most in each table, the furthest read is at 32 + 64 + 8 + 32 = 136, well within
  // the header's 6144 bytes. That is why the row counts are checked before they serve as places.
  constexpr int32_t kMaxRows = 4, kFirstRow = 16, kSecondRow = 8, kTableHead = 8;
  const auto start = Read<PacketFileHeader>(header);
  if (start.size != PacketFileHeader::kBytes - kHeadBytes || start.rows > kMaxRows) return {};
  const int32_t second = sizeof start + start.rows * kFirstRow;
  const int32_t secondRows = std::max<int32_t>(static_cast<int8_t>(header[second]), 0);
  if (secondRows > kMaxRows) return {};
  const uint32_t streams = header[second + kTableHead + secondRows * kSecondRow];
  if (streams < 1 || streams > PacketFile::kMaxStreams) return {};
  return streams;
}

}  // namespace

void PacketFile::Open(const String& path, uint32_t firstSector, uint32_t sectors, uint32_t wanted) {
  reader_.Open(path, firstSector, sectors);
  Begin(wanted);
}

void PacketFile::Open(std::span<const uint8_t> bytes, uint32_t wanted) {
  reader_.Open(bytes);
  Begin(wanted);
}

void PacketFile::Begin(uint32_t wanted) {
  wanted_ = wanted;
  streams_ = 0;
  packets_ = State::Idle;
  queues_.clear();
  repeats_ = isBlocked_ = false;
}

bool PacketFile::Repeat() {
  if (!repeats_) return false;
  reader_.Rewind();
  // This clears repeats_ too, which ReadHeader sets again from the same header.
  Begin(wanted_);
  return true;
}

void PacketFile::Step() {
  reader_.Step();
  // Both tests are needed: a file of one stream stays Idle but has streams_ at 1, and a damaged
  // header leaves streams_ at 0 but isn't Idle.
  if (streams_ == 0 && packets_ == State::Idle) ReadHeader();
  while (packets_ == State::Reading && PassPacket()) continue;
}

PacketFile::State PacketFile::Status() const {
  // While packets_ is Idle only the reader knows the state. Its failure also comes before
  // packets_, which would stay Reading.
  return packets_ == State::Idle || reader_.Status() == State::Failed ? reader_.Status() : packets_;
}

void PacketFile::Fail() {
  rex::Log("music").warn("{} is damaged", reader_.Path());
  packets_ = State::Failed;
}

void PacketFile::ReadHeader() {
  const auto bytes = reader_.Queue().Bytes();
  const bool isRead = reader_.Status() == State::Ended;
  if (bytes.size() < sizeof(u32) && !isRead) return;
  if (bytes.size() < sizeof(u32) || Read<u32>(bytes) != PacketFileHeader::kTag) {
    streams_ = 1;
    return;
  }
  if (bytes.size() < PacketFileHeader::kBytes) {
    if (isRead) Fail();
    return;
  }
  const auto streams = CountStreams(bytes.first(PacketFileHeader::kBytes));
  if (!streams) return Fail();
  const auto header = Read<PacketFileHeader>(bytes);
  repeats_ = header.repeats[0] == 1 || header.repeats[1] == 1;
  // Packets of unwanted streams are still valid and get skipped, so their numbers are checked
  // against all_, not streams_.
  all_ = *streams;
  streams_ = std::min(all_, wanted_);
  queues_.assign(streams_, ByteQueue(kQueueBytes));
  reader_.Queue().Skip(PacketFileHeader::kBytes);
  packets_ = State::Reading;
}

/// False when it has to wait, or when there is none.
bool PacketFile::PassPacket() {
  ByteQueue& file = reader_.Queue();
  while (file.Count() >= sizeof(u32) && !BeginsPacket(file.Bytes())) file.Skip(1);
  const auto bytes = file.Bytes();
  if (bytes.size() < sizeof(Packet)) return AwaitBytes();
  const auto packet = Read<Packet>(bytes);
  const uint64_t size = uint64_t{packet.size} + kHeadBytes;
  if (packet.tag == Packet::kEndTag) {
    file.Skip(kHeadBytes);
    if (!repeats_) packets_ = State::Ended;  // else more may follow, up to the file's end
    return repeats_;
  }
  // A size field of 100 makes a packet of 108 bytes, of which the stream can have 92 behind the 16
  // of the head.
  if (size > kMaxPacketBytes || packet.stream >= all_ || packet.bytes < 0 || sizeof packet + packet.bytes > size) {
    Fail();
    return false;
  }
  if (bytes.size() < size) return AwaitBytes();
  // Without room the packet stays in the reader's queue, and the next Step tries it again.
  if (packet.stream < streams_ && !Add(queues_[packet.stream], bytes.subspan(sizeof packet, packet.bytes)))
    return false;
  file.Skip(static_cast<uint32_t>(size));
  return true;
}

/// The last packet may be cut.
bool PacketFile::AwaitBytes() {
  if (reader_.Status() == State::Ended) packets_ = State::Ended;
  return false;
}

bool PacketFile::Add(ByteQueue& queue, std::span<const uint8_t> bytes) {
  // One full queue holds up all streams, since packets are passed in the order of the file.
  isBlocked_ = queue.Room() < bytes.size();
  if (!isBlocked_) queue.Add(bytes);
  return !isBlocked_;
}

}  // namespace title
