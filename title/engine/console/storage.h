// Leads a save to its storage device or from there: asks the player what has to be asked, shows him that the title is
// busy, and tells him what went wrong.
#pragma once

#include <optional>

#include "title/engine/console/save_content.h"
#include "title/engine/console/save_files.h"
#include "title/engine/files/archive.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/widgets/menu_widget.h"
#include "title/engine/widgets/screen.h"

namespace title {

struct StorageRequest {
  enum class Kind { Save, Load, ChooseDevice };
  Kind kind = Kind::ChooseDevice;
  int user = 0;
  const void* source = nullptr;  ///< what is saved
  void* destination = nullptr;   ///< of a load
  uint32_t size = 0;             ///< of either
  SaveContentLoaded done = nullptr;
  bool offersNew = false;
  bool isUnasked = false;
};

class Storage : public Screen {
 public:
  /// Does nothing while another request runs.
  void Begin(const StorageRequest& request);
  /// See SaveContentKeepAside.
  bool KeepAside(Bytes data);

 private:
  enum class State {
    ChooseDevice,
    DeviceShown,
    AskWithoutDevice,
    Search,
    Searching,
    AskOverwrite,
    AskNew,
    Read,
    Reading,
    Write,
    Writing,
    ListingDownloads,
    ReadDownload,
    ReadingDownload,
    TellFailure,
    End,
    Ended,
  };
  enum class Failure { None, NotSignedIn, NoDevice, NotFound, Damaged, NoSpace, ReadOrWrite };

  bool StepOpening() override;
  bool StepRunning() override;
  bool StepClosing() override;
  void Draw() override;

  // Steps. Each returns the state that follows.

  State StepState();
  State StartDeviceChoice();
  State EndDeviceChoice();
  State AskWithoutDevice();
  State StartSearch();
  State Decide();
  State AskOverwrite();
  State AskNew();
  State StartReading();
  State FinishReading();
  State StartWriting();
  State FinishWriting();
  /// A load also reads what the player has downloaded, but keeps nothing of it.
  State GoOnAfterTransfer();
  State StartReadingDownload();
  State FinishReadingDownload();
  State GoOnAfterFailure();
  State End();

  /// Whether the title may replace the save that it found without a question.
  bool IsOwnWork();
  State Fail(Failure failure);
  State FailTransfer(uint32_t error);
  /// Nothing until the player has answered.
  std::optional<bool> Ask(int32_t text, int focus);
  bool TellFailure();

  State ShowBusy(State next);
  bool Is(StorageRequest::Kind kind) const { return request_.kind == kind; }

  StorageRequest request_;
  State state_ = State::Ended;
  Failure failure_ = Failure::None;
  SaveFiles files_, downloads_;
  bool choosesAgain_ = false;
  std::optional<uint32_t> save_;  ///< see SysState::Storage
  bool asks_ = false;
  bool isLoaded_ = false, isOwn_ = false;
  Bytes loaded_;
  console::ContentData written_;
  uint32_t missingKilobytes_ = 0;

  FileRequest pictureFile_;
  Archive pictures_;
  MenuWidget busy_;
  uint32_t busySince_ = 0;
  bool closesAtOnce_ = false;
};

}  // namespace title
