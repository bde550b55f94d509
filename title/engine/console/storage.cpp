/*
 * Runs a StorageRequest as a screen with a state machine: a call of StepRunning performs at most
 * one state's step, and a step that returns state_ waits and is called again. A save or load goes
 * from the device through search and questions to an asynchronous transfer; failures pass through
 * TellFailure, which leads back to the device choice or ends the request. The result reaches the
 * caller in StepClosing, which copies loaded data, calls done and then remembers device and
 * checksum in sysState. Several steps check sign-in and device again, since both can vanish
 * between steps.
 */
#include "title/engine/console/storage.h"

#include <cstring>
#include <string>
#include <string_view>
#include <utility>

#include "runtime/console/clock.h"
#include "title/engine/console/signin_monitor.h"
#include "title/engine/console/system_ui.h"
#include "title/engine/core/sys_state.h"
#include "title/engine/input/active_controller.h"
#include "title/engine/sprites/draw2d.h"
#include "title/engine/text/strings.h"
#include "title/engine/text/texts.h"

namespace title {
namespace {

using Kind = StorageRequest::Kind;

constexpr const char* kFileName = "profile";
constexpr const char* kPictureFile = "save/picture.farc";

constexpr int kBusyPanel = 0;
constexpr int kLayer = 17;
constexpr uint32_t kDarkness = 0xC0000000;
constexpr uint32_t kShortestSave = 3500;  // ms that the player sees it

/// In the text about missing space.
constexpr std::string_view kKilobytes = "%s";

console::ContentData NewContent(uint32_t device) {
  return {.device = device, .displayName = "Player's profile", .fileName = kFileName};
}

}  // namespace

void Storage::Begin(const StorageRequest& request) {
  if (IsOpen()) return;
  request_ = request;
  // The picture is optional: if the loader has failed or the file doesn't exist, the request goes
  // on without it. Otherwise StepOpening waits for it.
  const bool hasPicture =
      !Is(Kind::ChooseDevice) && !FileLoaderHasFailed() && FileExists(FileResolvePath(kPictureFile));
  if (hasPicture) {
    pictureFile_.Load(kPictureFile, kHeapMainTop, [this](LoadedFile& file) {
      pictures_.Parse(file);
      return LoadStep::Done;
    });
  }
  OpenChild(nullptr);
}

bool Storage::KeepAside(Bytes data) {
  // With nothing loaded there is nothing to keep, which counts as success. loaded_ is filled only
  // from the found file, which is why the result of GetFound can be dereferenced here.
  if (loaded_.empty() || files_.KeepAside(*files_.GetFound(), data)) return true;
  // Without the remembered checksum the next save can't pass IsOwnWork, so it asks before it
  // overwrites.
  save_.reset();
  return false;
}

bool Storage::StepOpening() {
  if (pictureFile_.IsBusy() && !FileLoaderHasFailed()) return false;
  busy_.Init();
  busy_.SetLayer(kLayer);
  closesAtOnce_ = !Is(Kind::Save);
  choosesAgain_ = asks_ = isLoaded_ = isOwn_ = false;
  loaded_ = {};
  save_.reset();
  failure_ = Failure::None;
  files_.user = request_.user;
  files_.device = console::kNoDevice;

  SysState::Storage& known = sysState.storage[request_.user];
  if (Is(Kind::ChooseDevice)) known = {};
  // Only a save reuses the remembered device and checksum. A load starts with no device and so
  // goes to the device choice.
  if (Is(Kind::Save)) {
    files_.device = known.device;
    save_ = known.save;
  }
  if (!ProfileIsSignedIn(request_.user)) {
    state_ = Fail(Failure::NotSignedIn);
  } else if (files_.device == console::kNoDevice) {
    state_ = State::ChooseDevice;
  } else {
    state_ = files_.HasDevice() ? State::Search : Fail(Failure::NoDevice);
  }
  return true;
}

bool Storage::StepRunning() {
  busy_.Update();
  // A device that has been removed is forgotten here; Decide and ShowBusy then see kNoDevice and
  // fail. While the selector is open the choice isn't settled yet, so it is left alone.
  if (sysState.events == kStorageChanged && !files_.IsChoosing() && !files_.HasDevice()) {
    files_.device = console::kNoDevice;
  }
  // No step runs while the panel is moving. After ShowBusy the transfer therefore waits until the
  // panel stands open, and after End the screen stays until the panel is closed.
  if (!busy_.IsOpen() && !busy_.IsClosed()) return false;
  if (state_ == State::Ended) return true;
  state_ = StepState();
  return false;
}

bool Storage::StepClosing() {
  const auto transfers = [this] {
    return state_ == State::Reading || state_ == State::Writing || state_ == State::ReadingDownload;
  };
  // The screen can't close while a transfer is pending. One that finishes here still counts, as
  // FinishReading sets isLoaded_ as usual, but the state that would follow is dropped.
  if (transfers()) state_ = StepState();
  if (transfers()) return false;
  state_ = State::Ended;
  pictures_.Clear();
  pictureFile_.Release();
  // After a write isLoaded_ is set but loaded_ is empty, so nothing is copied over the caller's
  // data.
  if (isLoaded_ && !loaded_.empty()) std::memcpy(request_.destination, loaded_.data(), loaded_.size());
  if (request_.done) request_.done(isLoaded_, isOwn_);
  // Stored after done, so that a KeepAside called from there can still clear save_.
  sysState.storage[request_.user] = {files_.device, save_};
  busy_.Destroy();
  return true;
}

void Storage::Draw() {
  busy_.Draw();
  Draw2DFullScreen(kDarkness, kLayer - 1);
  if (busy_.IsOpen()) busy_.Print(closesAtOnce_ ? kTextLoading : kTextSaving, kLayer + 1);
}

Storage::State Storage::StepState() {
  switch (state_) {
    case State::ChooseDevice:
      return StartDeviceChoice();
    case State::DeviceShown:
      return files_.IsChoosing() ? state_ : EndDeviceChoice();
    case State::AskWithoutDevice:
      return AskWithoutDevice();
    case State::Search:
      return StartSearch();
    case State::Searching:
      return files_.EnumStep(kFileName) ? Decide() : state_;
    case State::AskOverwrite:
      return AskOverwrite();
    case State::AskNew:
      return AskNew();
    case State::Read:
      return StartReading();
    case State::Reading:
      return FinishReading();
    case State::Write:
      return StartWriting();
    case State::Writing:
      return FinishWriting();
    case State::ListingDownloads:
      return downloads_.EnumStep() ? State::ReadDownload : state_;
    case State::ReadDownload:
      return StartReadingDownload();
    case State::ReadingDownload:
      return FinishReadingDownload();
    case State::TellFailure:
      return TellFailure() ? GoOnAfterFailure() : state_;
    case State::End:
      return End();
    case State::Ended:
      break;
  }
  return state_;
}

Storage::State Storage::StartDeviceChoice() {
  if (!ProfileIsSignedIn(request_.user)) return Fail(Failure::NotSignedIn);
  if (!files_.ShowDeviceSelector(choosesAgain_)) return state_;
  choosesAgain_ = true;
  return State::DeviceShown;
}

Storage::State Storage::EndDeviceChoice() {
  if (files_.device == console::kNoDevice) return State::AskWithoutDevice;
  return Is(Kind::ChooseDevice) ? State::End : State::Search;
}

Storage::State Storage::AskWithoutDevice() {
  const int32_t text = Is(Kind::ChooseDevice) ? kTextNoDeviceChosen
                       : Is(Kind::Save)       ? kTextSavesWithoutDevice
                       : request_.offersNew   ? kTextPlaysWithoutDevice
                                              : kTextLoadsWithoutDevice;
  // The focus is on No, which leads back to the device choice; Yes ends the request without a
  // device.
  const auto goesOn = Ask(text, 1);
  if (!goesOn) return state_;
  return *goesOn ? State::End : State::ChooseDevice;
}

Storage::State Storage::StartSearch() {
  if (!ProfileIsSignedIn(request_.user)) return Fail(Failure::NotSignedIn);
  return files_.EnumStart() ? State::Searching : Fail(Failure::NoDevice);
}

Storage::State Storage::Decide() {
  // The device may have gone during the search.
  if (files_.device == console::kNoDevice) return Fail(Failure::NoDevice);
  const bool exists = files_.GetFound() != nullptr;
  if (Is(Kind::Load)) {
    if (exists) return ShowBusy(State::Read);
    return request_.offersNew ? State::AskNew : Fail(Failure::NotFound);
  }
  // An unasked save skips the question only if the file is still the one that the title last read
  // or wrote. exists is tested first, because IsOwnWork dereferences what was found.
  return exists && !(request_.isUnasked && IsOwnWork()) ? State::AskOverwrite : ShowBusy(State::Write);
}

bool Storage::IsOwnWork() { return save_ && files_.ReadChecksum(*files_.GetFound()) == save_; }

Storage::State Storage::AskOverwrite() {
  const auto overwrites = Ask(kTextReplacesSave, 1);
  if (!overwrites) return state_;
  return *overwrites ? ShowBusy(State::Write) : State::End;
}

Storage::State Storage::AskNew() {
  const auto creates = Ask(kTextCreatesSave, 0);
  if (!creates) return state_;
  if (!*creates) return State::ChooseDevice;
  // From here on the load is a save: the panel says so and stays for the shortest time. What is
  // written is request_.source, so a request with offersNew needs a source as well as a
  // destination.
  closesAtOnce_ = false;
  return ShowBusy(State::Write);
}

Storage::State Storage::ShowBusy(State next) {
  if (files_.device == console::kNoDevice) return Fail(Failure::NoDevice);
  busy_.Open(kBusyPanel);
  busySince_ = console::GetTickCount();
  return next;
}

Storage::State Storage::StartReading() {
  if (!ProfileIsSignedIn(request_.user)) return Fail(Failure::NotSignedIn);
  const uint32_t error = files_.ReadStart(*files_.GetFound(), request_.size + kSaveHeaderSize);
  // Only a pending result means that the transfer has begun.
  return error == console::kErrorIoPending ? State::Reading : FailTransfer(error);
}

Storage::State Storage::FinishReading() {
  const uint32_t error = files_.Finish();
  if (error == console::kErrorIoPending) return state_;
  if (error != console::kSuccess) return FailTransfer(error);
  loaded_ = SaveFileUnpack(files_.GetContents());
  if (loaded_.empty()) return FailTransfer(console::kErrorFileCorrupt);
  isLoaded_ = true;
  save_ = files_.GetChecksum();
  isOwn_ = files_.IsCreator(*files_.GetFound());
  return GoOnAfterTransfer();
}

Storage::State Storage::StartWriting() {
  if (!ProfileIsSignedIn(request_.user)) return Fail(Failure::NotSignedIn);
  const bool isNew = !files_.GetFound();
  const uint32_t fileSize = request_.size + kSaveHeaderSize;
  const uint64_t needed = isNew ? ContentSize(fileSize) : fileSize;  // the old file stays until the new one is whole
  console::DeviceData device;
  if (files_.HasDevice(&device) && device.freeBytes < needed) {
    // Rounded up to whole kilobytes: 1 missing byte gives 1, and 1025 give 2.
    missingKilobytes_ = uint32_t((needed - device.freeBytes + 1023) / 1024);
    return Fail(Failure::NoSpace);
  }
  written_ = isNew ? NewContent(files_.device) : *files_.GetFound();
  const uint32_t error = files_.WriteStart(written_, {static_cast<const uint8_t*>(request_.source), request_.size});
  return error == console::kErrorIoPending ? State::Writing : FailTransfer(error);
}

Storage::State Storage::FinishWriting() {
  const uint32_t error = files_.Finish();
  if (error == console::kErrorIoPending) return state_;
  if (error != console::kSuccess) return FailTransfer(error);
  // done therefore gets true for both even after a load that has created a new save.
  isLoaded_ = isOwn_ = true;
  save_ = files_.GetChecksum();
  // Behind the data, so that it takes no room from them. A save is whole without it.
  const auto* picture = static_cast<const uint8_t*>(pictures_.EntryData(0));
  if (picture) console::XamContentSetThumbnail(written_, {picture, pictures_.EntrySize(0)});
  return GoOnAfterTransfer();
}

Storage::State Storage::GoOnAfterTransfer() {
  downloads_.user = files_.user;
  downloads_.device = files_.device;
  return Is(Kind::Load) && downloads_.EnumStart(console::ContentType::Download) ? State::ListingDownloads : State::End;
}

Storage::State Storage::StartReadingDownload() {
  if (!downloads_.GetFound()) return State::End;
  constexpr uint32_t kMark = 4;
  if (downloads_.ReadStart(*downloads_.GetFound(), kMark) == console::kErrorIoPending) return State::ReadingDownload;
  // A download whose reading doesn't start is skipped; the next step takes the one after it.
  downloads_.TurnToNext();
  return state_;
}

Storage::State Storage::FinishReadingDownload() {
  if (downloads_.Finish() == console::kErrorIoPending) return state_;
  downloads_.TurnToNext();
  return State::ReadDownload;
}

Storage::State Storage::End() {
  // A save that is finished after 1200 ms keeps its panel for another 2300.
  if (busy_.IsOpen() && !closesAtOnce_ && console::GetTickCount() - busySince_ < kShortestSave) return state_;
  busy_.Close();
  return State::Ended;
}

Storage::State Storage::Fail(Failure failure) {
  failure_ = failure;
  return State::TellFailure;
}

Storage::State Storage::FailTransfer(uint32_t error) {
  // Checked first, because a missing device also makes transfers fail, and the player should hear
  // of the cause.
  if (!files_.HasDevice()) return Fail(Failure::NoDevice);
  return Fail(error == console::kErrorFileCorrupt ? Failure::Damaged : Failure::ReadOrWrite);
}

Storage::State Storage::GoOnAfterFailure() {
  busy_.Close();
  // AskNew may have cleared this for a load; the next attempt starts again as the kind demands.
  closesAtOnce_ = !Is(Kind::Save);
  const Failure failure = std::exchange(failure_, Failure::None);
  // Another device may help in these three cases, so the player gets to choose again.
  const bool triesAgain = failure == Failure::NoDevice || failure == Failure::NotFound || failure == Failure::NoSpace;
  return triesAgain ? State::ChooseDevice : State::End;
}

std::optional<bool> Storage::Ask(int32_t text, int focus) {
  if (!asks_) {
    const char* const answers[] = {StrGetById(kTextYes), StrGetById(kTextNo)};
    // If another message is open this stays false, and the question is put again at the next step.
    asks_ = SysUiMessageBoxOpen(request_.user, nullptr, StrGetById(text), answers, focus);
  } else if (SysUiMessageBoxIdle()) {
    asks_ = false;
    // Button 0 is Yes. No is 1 and a message closed without an answer gives -1, so both count as
    // No.
    return SysUiMessageBoxGetButton() == 0;
  }
  return {};
}

bool Storage::TellFailure() {
  struct Message {
    Failure failure;
    Text forSave, forOthers;
  };
  static constexpr Message kMessages[] = {
      {Failure::NotSignedIn, kTextNotSignedIn, kTextNotSignedIn},
      {Failure::NoDevice, kTextDeviceIsMissing, kTextDeviceIsMissing},
      {Failure::NotFound, kTextNoSave, kTextNoSave},
      {Failure::Damaged, kTextCannotReplaceSave, kTextSaveIsDamaged},
      {Failure::NoSpace, kTextNoSpace, kTextNoSpace},
      {Failure::ReadOrWrite, kTextCannotSave, kTextCannotLoad},
  };
  // asks_ is cleared only once the message is closed, and only then does the state move on.
  if (asks_) return SysUiMessageBoxIdle() && std::exchange(asks_, false);
  for (const Message& message : kMessages) {
    if (message.failure != failure_) continue;
    const char* found = StrGetById(Is(Kind::Save) ? message.forSave : message.forOthers);
    std::string text = found ? found : "";
    const size_t place = text.find(kKilobytes);
    if (failure_ == Failure::NoSpace && place != text.npos) {
      text.replace(place, kKilobytes.size(), std::to_string(missingKilobytes_));
    }
    const char* const button = StrGetById(kTextOk);
    // SysUiMessageBoxOpen copies the text, so the local string may go.
    asks_ = SysUiMessageBoxOpen(request_.user, nullptr, text.c_str(), {&button, 1}, 0);
  }
  return false;
}

}  // namespace title
