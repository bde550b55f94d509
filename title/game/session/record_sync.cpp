/*
 * Copies a table of records between two machines in messages of one byte each. The receiving side
 * sends a request; the other answers with a checksum, the table and a checksum again, at most one
 * message per update. Bytes are filed by their index, and a complete, matching table is merged
 * into the saved records. Requests, announcements and data share one outgoing slot, which
 * RecordSyncTellMessage has to empty before the next data byte can follow.
 */
#include "title/game/session/record_sync.h"

#include <bitset>
#include <utility>

#include "title/engine/core/frame_timing.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/files/checksum.h"
#include "title/game/saves/save_block.h"
#include "title/game/scores/record_tables.h"
#include "title/game/session/game_record.h"

namespace title {
namespace {

/// The highest byte of a message. Those that carry a byte have its index in bits 8 to 23 and the byte below.
enum Message : uint8_t {
  kTableByte = 0x11,
  kFirstChecksumByte = 0x22,
  kSecondChecksumByte = 0x33,
  kRequest = 0x88,
  kAnnouncement = 0xEE,
  kEnd = 0xFF,
};

constexpr uint32_t kSyncTag = TaskTag("SYRD");
constexpr int32_t kAttempts = 5;

// Seconds.
const Constant<float> kTimeOut{0x8200237C, 120};
const Constant<float> kTimeOutBetweenBytes{0x820250B8, 0.5f};
const Constant<float> kRepeatTime{0x82001D08, 600};

/// What is sent, in this order.
struct Transfer {
  u32 firstChecksum;
  RecordTable table;
  u32 secondChecksum;
};
// The fields must lie without padding between or after them: no message fills a padding byte, so
// hasByte would never be complete.
constexpr int32_t kTableBegin = offsetof(Transfer, table), kTableEnd = offsetof(Transfer, secondChecksum);

struct SyncWork {
  u32 message;  ///< until it is taken
  u8 announces, isAnnounced, hasArrived;

  u8 isSending;
  s32 sendCursor;
  u32 sendChecksum;

  u8 isReceiving;
  s32 attempts;  ///< left
  s32 timer;     ///< frames until the attempt fails, or until the next request
  Transfer received;
  std::bitset<sizeof(Transfer)> hasByte;
};

SyncWork* Work() { return TaskGetWork<SyncWork>(TaskFindByTag(kSyncTag)); }

uint32_t MakeMessage(Message kind, uint32_t index = 0, uint8_t byte = 0) { return kind << 24 | index << 8 | byte; }

void Request(SyncWork& work) {
  work.message = MakeMessage(kRequest);
  work.isReceiving = true;
  work.timer = FrameScale(kTimeOut);
}

void Finish(SyncWork& work) {
  work.isReceiving = false;
  work.timer = FrameScale(kRepeatTime);
}

/// False when what was received isn't a table.
bool TakeRecords(const Transfer& received) {
  const uint32_t checksum = Crc32Compute(&received.table, sizeof received.table);
  // The sender computes each checksum when it reaches it, so a table that changes halfway gives
  // two different ones, and the mixture is refused.
  if (checksum != received.firstChecksum || checksum != received.secondChecksum) return false;
  if (!RecordTableIsSound(received.table)) return false;
  RecordArea records = SaveCopyRecordsOut();
  // Saves only when the merge reports true. A sound table that brings nothing new still counts as
  // a success, so it isn't requested again.
  if (RecordTableMerge(records.tables[1], received.table)) {
    SaveCopyRecordsIn(records);
    SaveBlockCommit();
  }
  return true;
}

void RecordSyncReceive(SyncWork& work) {
  if (work.timer > 0) --work.timer;
  // The long wait is for the first byte. From then on, half a second without another ends the
  // attempt.
  if (work.isReceiving && work.hasArrived) work.timer = FrameScale(kTimeOutBetweenBytes);
  if (work.announces) {
    work.message = MakeMessage(kAnnouncement);
  } else if (work.isAnnounced || (!work.isReceiving && work.timer <= 0)) {
    // An announcement starts over even in the middle of a transfer, since bytes that came before
    // may belong to the older table.
    work.attempts = kAttempts;
    work.hasByte.reset();
    Request(work);
  } else if (!work.isReceiving) {
    return;
  } else if (work.hasByte.all() && TakeRecords(work.received)) {
    Finish(work);
  } else if (work.hasByte.all() || work.timer <= 0) {
    // A checksum doesn't tell which byte is wrong, so a complete but refused table has to come
    // again as a whole.
    if (work.hasByte.all()) work.hasByte.reset();  // else only the missing ones have to come
    // From 5, four failures lead to another request and the fifth gives up: five requests in all,
    // then the long pause.
    if (--work.attempts > 0) {
      Request(work);
    } else {
      Finish(work);
    }
  }
}

uint32_t NextMessage(SyncWork& work) {
  const int32_t cursor = work.sendCursor++;
  if (cursor == sizeof(Transfer)) {
    work.isSending = false;
    return MakeMessage(kEnd);
  }
  // Read afresh for each message, so a record saved meanwhile shows up in the bytes still to come.
  const RecordTable table = SaveCopyRecordsOut().tables[1];
  if (cursor >= kTableBegin && cursor < kTableEnd) {
    const int32_t index = cursor - kTableBegin;
    return MakeMessage(kTableByte, index, reinterpret_cast<const uint8_t*>(&table)[index]);
  }
  const bool isFirst = cursor < kTableBegin;
  const int32_t index = isFirst ? cursor : cursor - kTableEnd;
  if (index == 0) work.sendChecksum = Crc32Compute(&table, sizeof table);
  // The highest byte goes first: index 0 shifts by 24, index 2 by 8, index 3 by 0.
  return MakeMessage(isFirst ? kFirstChecksumByte : kSecondChecksumByte, index, work.sendChecksum >> (24 - 8 * index));
}

void RecordSyncInit(SyncWork* work) { work->timer = FrameScale(1); }

void RecordSyncUpdate(SyncWork* work) {
  if (!GameRecordIsSpecialStart()) {
    RecordSyncReceive(*work);
    // Waits until the slot is free, so a data byte never replaces a message. Requests and
    // announcements do replace one; a byte lost that way is asked for again.
    if (!work->message && work->isSending) work->message = NextMessage(*work);
  }
  // Cleared even when the exchange is skipped, so an announcement from a special start isn't acted
  // on later.
  work->announces = work->isAnnounced = work->hasArrived = false;
}

}  // namespace

void RecordSyncCreate() { TaskCreateTagged<SyncWork>(kSyncTag, TaskClass::Game, {RecordSyncInit, RecordSyncUpdate}); }

void RecordSyncAnnounce() {
  if (SyncWork* work = Work()) work->announces = true;
}

uint32_t RecordSyncTellMessage() {
  SyncWork* work = Work();
  // Taking a message also frees the slot. 0 can stand for none because every message kind is
  // nonzero.
  return work ? +std::exchange(work->message, 0) : 0;
}

void RecordSyncTakeMessage(uint32_t message) {
  SyncWork* work = Work();
  if (!work) return;
  const auto take = [&](uint32_t begin, uint32_t size) {
    const uint32_t index = message >> 8 & 0xFFFF;
    // An index past the field is dropped, as it would write into the next field or beyond the
    // transfer.
    if (index >= size) return;
    reinterpret_cast<uint8_t*>(&work->received)[begin + index] = message;
    work->hasByte.set(begin + index);
    work->hasArrived = true;
  };
  // kEnd needs no case: hasByte tells when all is there, and the timer ends a transfer with gaps.
  switch (message >> 24) {
    case kTableByte:
      return take(kTableBegin, sizeof(RecordTable));
    case kFirstChecksumByte:
      return take(0, sizeof work->received.firstChecksum);
    case kSecondChecksumByte:
      return take(kTableEnd, sizeof work->received.secondChecksum);
    case kRequest:
      work->isSending = true;
      // A request always restarts the stream from the first byte, also when the other side lacks
      // only a few; repeated bytes just overwrite themselves.
      work->sendCursor = 0;
      return;
    case kAnnouncement:
      work->isAnnounced = true;
      return;
  }
}

}  // namespace title
