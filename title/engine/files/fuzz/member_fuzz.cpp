// Unpacks damaged gzip data.
#include <zlib.h>

#include "title/engine/files/fuzz/fuzz.h"
#include "title/engine/files/inflate.h"

// Compresses a short text with name, comment, extra field and header check all present, so that
// damage reaches every optional part that GzipHeaderLength steps over.
std::vector<std::string> Seeds() {
  const std::string text = "text text text, and some more of the text";
  std::string member(200, '\0');
  z_stream stream{};
  gz_header header{};
  header.name = reinterpret_cast<Bytef*>(const_cast<char*>("name"));
  header.comment = reinterpret_cast<Bytef*>(const_cast<char*>("comment"));
  header.extra = reinterpret_cast<Bytef*>(const_cast<char*>("extra"));
  header.extra_len = 5;
  header.hcrc = 1;
  deflateInit2(&stream, 9, Z_DEFLATED, 16 + MAX_WBITS, 8, Z_DEFAULT_STRATEGY);  // as gzip writes it
  // Has to stand between deflateInit2, which resets the stream, and the first deflate, which
  // writes the header.
  deflateSetHeader(&stream, &header);
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(text.data()));
  stream.avail_in = static_cast<uInt>(text.size());
  stream.next_out = reinterpret_cast<Bytef*>(member.data());
  stream.avail_out = static_cast<uInt>(member.size());
  deflate(&stream, Z_FINISH);
  member.resize(stream.total_out);
  deflateEnd(&stream);
  return {member};
}

int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  const std::vector<uint8_t> member(data, data + size);  // so that reads past its end are seen
  // Holds the seed's 41 characters and leaves 23 bytes for InflateMember to clear; damaged data
  // may ask for more.
  std::vector<uint8_t> text(64);
  title::InflateMember(text, member);
  return 0;
}
