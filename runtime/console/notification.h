// Notifications of the system, which the title reads from listeners of its own.
#pragma once

#include <cstdint>
#include <optional>

#include "runtime/console/handle.h"

namespace console {

/// The upper bits are the area, whose bit is in a listener's mask.
enum NotificationId : uint32_t {
  kSystemUiChanged = 9,  ///< parameter: whether it is shown
  kSigninChanged = 10,   ///< parameter: bits of the users signed in
  kStorageDevicesChanged = 11,
  kProfileSettingsChanged = 14,  ///< parameter: bits of the users
};

struct Notification {
  NotificationId id;
  uint32_t parameter;
};

Handle XamNotifyCreateListener(uint32_t areas);
/// Takes the oldest one that the listener holds.
std::optional<Notification> XNotifyGetNext(Handle listener);

/// Tells all listeners of the area. From any thread.
void Notify(const Notification& notification);

}  // namespace console
