/*
 * Copies a file on a thread of its own, block by block, under an interim name that ends in .new,
 * and moves it to its final name once the whole of it is written. Start ends an earlier copy
 * before it resets the shared state. From then on the thread reports through two atomics, which
 * the owner can poll without a lock.
 */
#include "title/engine/files/file_copy.h"

#include "runtime/app/log.h"
#include "runtime/console/file.h"
#include "runtime/console/folder.h"

namespace title {
namespace {

constexpr uint32_t kBlockBytes = 64 * 2048;

void MakeFoldersOf(const String& path) {
  // Begins behind the root: cache:\some\where\copy gives cache:\some, then cache:\some\where.
  for (size_t end = path.find(":\\") + 2; (end = path.find('\\', end)) != path.npos; ++end) {
    console::CreateDirectory(path.substr(0, end).c_str());
  }
}

}  // namespace

void FileCopy::Start(const String& from, const String& to) {
  Cancel();
  state_ = State::Copying;
  copiedBytes_ = 0;
  thread_ = std::jthread([this, from, to](const std::stop_token& stop) {
    const bool isCopied = Copy(from, to, stop);
    if (!isCopied && !stop.stop_requested()) rex::Log("files").warn("{} can't be copied to {}", from, to);
    state_ = isCopied ? State::Done : State::Failed;
  });
}

void FileCopy::Cancel() {
  // Assigning an empty jthread requests a stop and joins, so the old thread can't overwrite the
  // Idle that follows.
  thread_ = {};
  state_ = State::Idle;
}

bool FileCopy::Copy(const String& from, const String& to, const std::stop_token& stop) {
  const String unfinished = to + ".new";
  const console::Handle source = console::CreateFile(from.c_str(), console::kGenericRead, console::kOpenExisting);
  if (source == console::kInvalidHandle) return false;
  MakeFoldersOf(to);
  const console::Handle copy = console::CreateFile(unfinished.c_str(), console::kGenericWrite, console::kCreateAlways);

  Vector<uint8_t> block(kBlockBytes);
  uint32_t read = 0, written = 0;
  bool isIntact = true;
  // A read of 0 bytes marks the end, so an empty file passes through once.
  do {
    isIntact = !stop.stop_requested() && console::ReadFile(source, block.data(), kBlockBytes, &read) &&
               console::WriteFile(copy, block.data(), read, &written) && written == read;
    copiedBytes_ += written;
  } while (isIntact && read);
  console::CloseHandle(source);
  console::CloseHandle(copy);
  if (isIntact && console::MoveFile(unfinished.c_str(), to.c_str())) return true;
  console::DeleteFile(unfinished.c_str());
  return false;
}

}  // namespace title
