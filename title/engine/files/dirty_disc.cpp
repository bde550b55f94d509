/*
 * Shows the system's messages, the one for a dirty disc on a thread of its own.
 */
#include "title/engine/files/dirty_disc.h"

#include "runtime/console/system_ui.h"
#include "runtime/console/thread.h"

namespace title {

void SysUiDirtyDiscAsync() {
  // Closing the handle doesn't end the thread.
  console::CloseHandle(console::CreateThread([] {
    console::XamShowDirtyDiscErrorUI();
    return 0;
  }));
}

void SysUiDamagedFiles() { console::ShowDamagedFiles(); }

}  // namespace title
