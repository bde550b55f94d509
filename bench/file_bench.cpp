// The way from a package to the title's data, against the least that has to be done with the same bytes.
#include <zlib.h>

#include <cstdlib>
#include <fstream>
#include <random>

#include "bench/ratio.h"
#include "sample/writers/archive_writer.h"
#include "sample/writers/package_writer.h"
#include "src/package_reader.h"
#include "src/sha1.h"
#include "title/engine/files/archive.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/files/game_files_test_util.h"

namespace {

constexpr int kMembers = 16;
// A gzip header without a name or other extras takes 10 bytes. Pack asks for no extras, so
// ReadAndInflate can skip just that many.
constexpr size_t kMemberSize = 1 << 20, kPackedHeader = 10;

/// About as dense as game data.
std::string MakeData(size_t size) {
  std::minstd_rand random(1);
  std::string data(size, '\0');
  // Every seventh byte is random and the six after it repeat it: bytes 8 to 13 copy byte 7.
  for (size_t i = 0; i < size; ++i) data[i] = static_cast<char>(i % 7 ? data[i - i % 7] : random());
  return data;
}

std::string Pack(const std::string& data) {
  z_stream stream{};
  // 15 is a window of 32 KiB, and the added 16 asks zlib for a gzip header and trailer.
  deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, 15 + 16, 8, Z_DEFAULT_STRATEGY);
  // The bound depends on the settings above, so it comes after them. With that much room a single
  // deflate call can finish the stream.
  std::string packed(deflateBound(&stream, data.size()), '\0');
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(data.data()));
  stream.avail_in = data.size();
  stream.next_out = reinterpret_cast<Bytef*>(packed.data());
  stream.avail_out = packed.size();
  deflate(&stream, Z_FINISH);
  packed.resize(stream.total_out);
  deflateEnd(&stream);
  return packed;
}

std::string ReadFile(const std::string& path) {
  std::string data(std::filesystem::file_size(path), '\0');
  std::ifstream(path, std::ios::binary).read(data.data(), data.size());
  return data;
}

struct Files : title::GameFiles {
  Files() {
    Write("data.bin", MakeData(64 << 20));
    Write("packed.bin", packed);
    Write("archive.bin", sample::MakeArchive("FArC", std::vector<sample::ArchiveMember>(
                                                         kMembers, {"member", packed, uint32_t{kMemberSize}})));
    Write("game/data.bin", MakeData(64 << 20));
    sample::WritePackage(Path("game"), Path("package"), {});
  }

  // Members are initialised before the constructor's body runs, so this is ready when the archive
  // is written.
  const std::string packed = Pack(MakeData(kMemberSize));
  std::string unpacked = std::string(kMemberSize, '\0');
};

Files& TestFiles() {
  static Files files;
  return files;
}

void LoadArchive() {
  // Called for its effect: the files have to exist before the request asks for one.
  TestFiles();
  title::FileRequest request;
  title::Archive archive;
  // The callback fills archive by reference, so archive has to live until Wait returns.
  request.Load("archive.bin", title::kHeapMain, [&](title::LoadedFile& file) {
    return archive.Parse(file) ? title::LoadStep::Done : title::LoadStep::Damaged;
  });
  request.Wait();
  // All members go to the same buffer, each over the one before, as on the plain side.
  for (int member = 0; member < kMembers; ++member) archive.Extract(TestFiles().unpacked.data(), member);
}

void ReadAndInflate() {
  Files& files = TestFiles();
  const std::string archive = ReadFile(files.Path("archive.bin"));
  // The last member's data ends with the file, so its start is found from the end, without reading
  // the archive's table.
  const size_t last = archive.size() - files.packed.size();
  // Rounds up to a multiple of 16, the distance between the starts of members: 1,000 packed bytes
  // take 1,008.
  const size_t distance = (files.packed.size() + 15) / 16 * 16;
  for (int member = 0; member < kMembers; ++member) {
    z_stream stream{};
    // A negative window means bare deflate data, so zlib neither expects a header nor checks the
    // sum in the trailer.
    inflateInit2(&stream, -15);
    // Counts back from the last member. With 1,000 packed bytes, member 0 starts 15 * 1,008 =
    // 15,120 bytes before it.
    stream.next_in = reinterpret_cast<Bytef*>(
        const_cast<char*>(archive.data() + last - (kMembers - 1 - member) * distance + kPackedHeader));
    stream.avail_in = files.packed.size() - kPackedHeader;
    stream.next_out = reinterpret_cast<Bytef*>(files.unpacked.data());
    stream.avail_out = kMemberSize;
    // Also catches a wrong offset, since data from elsewhere would hardly end as a full stream.
    if (inflate(&stream, Z_FINISH) != Z_STREAM_END) std::abort();
    inflateEnd(&stream);
  }
}

const bench::Ratio kArchive{"Archive with packed members, to read and zlib", 1.1, LoadArchive, ReadAndInflate,
                            bench::Workers::All};

// A piece holds 16 blocks, so cutting pieces into blocks leaves no block across two pieces.
constexpr size_t kPiece = 1 << 16, kBlock = 4096;

template <class Use>
void ReadInPieces(const std::string& path, Use use) {
  // Kept between calls and overwritten by the next read, so `use` must be done with its span when
  // it returns.
  static std::vector<uint8_t> buffer(kPiece);
  std::ifstream file(path, std::ios::binary);
  do {
    file.read(reinterpret_cast<char*>(buffer.data()), kPiece);
    // The last read comes up short, and gcount tells how much of the buffer is new. If the size is
    // a multiple of kPiece, as with the 64 MiB file, `use` gets one empty piece at the end.
    use(std::span(buffer).first(file.gcount()));
  } while (file);
}

shell::Sha1Hash HashFile() {
  shell::Sha1 sha1;
  ReadInPieces(TestFiles().Path("data.bin"), [&](std::span<const uint8_t> piece) { sha1.Update(piece); });
  return sha1.Finish();
}

// Includes starting a shell and the tool, which is little beside hashing 64 MiB.
int RunSha1sum() { return std::system(("sha1sum " + TestFiles().Path("data.bin") + " >/dev/null").c_str()); }

const bench::Ratio kSha1{"SHA-1 of a file, to sha1sum", 1, HashFile, RunSha1sum, bench::Workers::All};

shell::Extraction ExtractPackage() {
  return shell::ExtractPackage(TestFiles().Path("package"), TestFiles().Path("extracted"));
}

/// Block by block, as the package's hashes are.
void ReadHashAndWrite() {
  std::ofstream copy(TestFiles().Path("copy"), std::ios::binary);
  ReadInPieces(TestFiles().Path("package"), [&](std::span<const uint8_t> piece) {
    for (size_t at = 0; at < piece.size(); at += kBlock) {
      benchmark::DoNotOptimize(shell::Sha1Digest(piece.subspan(at, std::min(kBlock, piece.size() - at))));
    }
    copy.write(reinterpret_cast<const char*>(piece.data()), piece.size());
  });
}

const bench::Ratio kPackage{"Package written out, to read, hash and write", 1.3, ExtractPackage, ReadHashAndWrite,
                            bench::Workers::All};

}  // namespace
