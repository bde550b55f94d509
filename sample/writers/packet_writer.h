// Writes a file of several streams, which are played together.
#pragma once

#include <algorithm>
#include <cstring>
#include <string>
#include <vector>

#include "title/engine/mixer/block_header.h"
#include "title/engine/music/packet_file.h"

namespace sample {

/// Streams as EncodeSound makes them. Each stretch of the file has as much time of all.
inline std::string MakePacketFile(const std::vector<std::string>& streams, bool repeats = false) {
  using title::Packet, title::PacketFileHeader, title::u32, title::u16;
  // The sizes in the file leave out the first kHeadBytes of what they measure. Sound bytes are
  // padded to a multiple of kGrid.
  constexpr size_t kPacketBytes = 4096, kHeadBytes = 8, kGrid = 16;
  std::string file;
  const auto append = [&file](const auto& record) {
    file.append(reinterpret_cast<const char*>(&record), sizeof record);
  };
  std::vector<title::BlockHeader> headers;
  for (const std::string& stream : streams) {
    headers.push_back(title::ReadBlockHeader({reinterpret_cast<const uint8_t*>(stream.data()), stream.size()}).value());
  }

  struct Piece {
    u32 unused[2], frames, unused2;
  };
  struct Order {
    u16 firstPiece, pieces, unused[2];
  };
  struct Stream {
    u32 rate;
    uint8_t channels, unused[3];
  };
  // The number of rows is a single byte, with seven zeros behind it.
  const auto beginTable = [&file](size_t rows) { file.append(1, char(rows)).append(7, '\0'); };
  append(PacketFileHeader{
      .tag = PacketFileHeader::kTag, .size = PacketFileHeader::kBytes - kHeadBytes, .repeats = {repeats}, .rows = 1});
  // The first stream gives the length for all, so there must be at least one.
  append(Piece{.frames = headers[0].frames});
  beginTable(1);
  append(Order{.pieces = 1});
  beginTable(streams.size());
  for (const title::BlockHeader& header : headers) append(Stream{.rate = header.rate, .channels = header.channels});
  // Packets start at this fixed place. The tables have to fit before it, since resize would cut
  // them too.
  file.resize(PacketFileHeader::kBytes);

  size_t longest = 0;
  for (const std::string& stream : streams) longest = std::max(longest, stream.size());
  // The longest stream sets the number of parts, so no packet holds more than kPacketBytes: 10000
  // bytes make 3 parts, and a stream of 3000 bytes then gives 1000 to each.
  const size_t parts = (longest + kPacketBytes - 1) / kPacketBytes;
  for (size_t part = 0; part < parts; ++part) {
    for (size_t i = 0; i < streams.size(); ++i) {
      // Each part begins where the one before ended, and the last ends at the stream's size, so
      // rounding loses no byte.
      const size_t begin = streams[i].size() * part / parts, end = streams[i].size() * (part + 1) / parts;
      const size_t room = (end - begin + kGrid - 1) / kGrid * kGrid;
      // The size counts the padding and the bytes field doesn't: 1000 bytes take a room of 1008.
      append(Packet{.tag = Packet::kTag,
                    .size = uint32_t(sizeof(Packet) - kHeadBytes + room),
                    .stream = uint8_t(i),
                    .bytes = int16_t(end - begin)});
      file.append(streams[i], begin, end - begin).append(room - (end - begin), '\0');
    }
  }
  append(Packet{.tag = Packet::kEndTag, .size = sizeof(Packet) - kHeadBytes});
  return file;
}

}  // namespace sample
