// What the system tells the title about the console.
#pragma once

#include <cstdint>

#include "runtime/console/handle.h"

namespace console {

/// The upper bits name the area that a notification belongs to.
enum Notification : uint32_t {
  kNotifySystemUi = 9,        ///< 1: the console's own interface is on the screen, 0: no longer
  kNotifySigninChanged = 10,  ///< one bit for each user that is signed in
  kNotifyStorageChanged = 11,
  kNotifyProfileChanged = 14,  ///< one bit for each user whose settings changed
  kNotifyConnectionChanged = 0x02000001,
  kNotifyInviteAccepted = 0x02000002,       ///< by this user
  kNotifyLinkChanged = 0x02000003,          ///< 1: the network's cable is plugged in
  kNotifyMusicChanged = 0x0A000001,         ///< 1: the user plays music of his own
  kNotifyMusicControlChanged = 0x0A000003,  ///< 0: the user has the music player, else the title
};

/// What kNotifyConnectionChanged tells when the console is connected to its network.
constexpr uint32_t kConnectionEstablished = 0x001510F0;

enum NotificationArea : uint32_t { kNotifyAreaSystem = 1, kNotifyAreaLive = 2, kNotifyAreaMusic = 0x20 };

/// `areas` is made of NotificationArea bits.
Handle XamNotifyCreateListener(uint32_t areas);
/// The listener's oldest notification; false when there is none.
bool XNotifyGetNext(Handle listener, uint32_t* id, uint32_t* parameter);

/// For the system services: tells every listener of the notification's area.
void XNotifyBroadcast(uint32_t id, uint32_t parameter);

}  // namespace console
