/*
 * Steps over a gzip header by hand and gives zlib the bare deflate data behind it. InflateMember
 * needs the header's length from GzipHeaderLength first; a negative one is an error and goes
 * straight back to the caller.
 */
#include "title/engine/files/inflate.h"

#include <zlib.h>

#include <algorithm>

namespace title {
namespace {

enum GzipFlag : uint8_t { kHasHeaderCheck = 2, kHasExtra = 4, kHasName = 8, kHasComment = 16, kReserved = 0xE0 };
constexpr size_t kFixedLength = 10;

}  // namespace

int GzipHeaderLength(std::span<const uint8_t> member) {
  if (member.size() < kFixedLength || member[0] != 31 || member[1] != 139 || member[2] != Z_DEFLATED)
    return Z_DATA_ERROR;
  const uint8_t flags = member[3];
  if (flags & kReserved) return Z_DATA_ERROR;

  size_t length = kFixedLength;
  if (flags & kHasExtra) {
    if (member.size() < length + 2) return Z_DATA_ERROR;
    // The extra field's length is little-endian: bytes 5 and 0 add 2 + 5.
    length += 2 + member[length] + 256 * member[length + 1];
  }
  for (const GzipFlag text : {kHasName, kHasComment}) {
    if (!(flags & text)) continue;
    while (length < member.size() && member[length]) ++length;
    // Steps over the closing zero. Without one, length ends up past the member and the last check
    // refuses it.
    ++length;
  }
  if (flags & kHasHeaderCheck) length += 2;
  return length <= member.size() ? static_cast<int>(length) : Z_DATA_ERROR;
}

int InflateMember(std::span<uint8_t> destination, std::span<const uint8_t> member) {
  const int header = GzipHeaderLength(member);
  if (header < 0) return header;
  const std::span<const uint8_t> packed = member.subspan(header);

  z_stream stream{};
  stream.next_in = const_cast<uint8_t*>(packed.data());
  stream.avail_in = static_cast<uInt>(packed.size());
  stream.next_out = destination.data();
  stream.avail_out = static_cast<uInt>(destination.size());
  int result = inflateInit2(&stream, -MAX_WBITS);  // without a header of its own
  if (result != Z_OK) return result;
  while (result == Z_OK) result = inflate(&stream, Z_SYNC_FLUSH);
  // Inflate gives Z_BUF_ERROR once it can't go on, so data cut short or a full destination ends
  // the loop too.
  inflateEnd(&stream);
  if (result != Z_STREAM_END) return result;
  std::fill_n(stream.next_out, stream.avail_out, uint8_t{0});
  return Z_OK;
}

}  // namespace title
