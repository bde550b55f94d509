// The partner on another machine, whom task 31 would know. No game has one: every question has its fixed answer, and
// there is nobody to tell anything.
#pragma once

#include <cstdint>

#include "title/player/player.h"
#include "title/vector.h"

namespace title {

// The connection.
constexpr bool FlowTask31IsActive() { return false; }
constexpr bool FlowTask31Ready() { return false; }
constexpr bool FlowGetTask31Byte2() { return false; }  ///< whether each machine decides for itself
constexpr bool FlowTask31CheckEntry() { return false; }
constexpr bool FlowTask31CheckFlag8() { return false; }

// What this machine has announced, and what both have.
constexpr bool FlowTestTask31Flags(uint32_t) { return false; }
constexpr bool FlowTask31AllHave(uint32_t) { return false; }
constexpr bool FlowTask31AllHaveB(uint32_t) { return false; }

// Waiting for each other.
constexpr int32_t FlowGetTask31Value() { return 0; }
constexpr int32_t FlowTask31TimeLeft() { return 0; }

// Questions to the partner's machine.
constexpr bool FlowGetTask31Answer() { return true; }  ///< whether no question can be asked now
constexpr bool FlowTask31TakeReply(int32_t* /*reply*/, int32_t /*question*/) { return false; }
constexpr bool FlowTask31TakeReplyTagged(int32_t* /*reply*/, int32_t /*question*/, int32_t /*tag*/) { return false; }

// The partner's game.
inline int FlowTask31GetState() { return PlayerGetIndex(); }  ///< the player who leads
constexpr int32_t FlowTask31GetEntryByte38() { return -1; }   ///< the step of its flow
constexpr int32_t FlowTask31GetEntryByte31() { return 0; }    ///< the stage
constexpr int32_t FlowTask31GetEntryByte33() { return 0; }    ///< the branch of the route
constexpr int32_t FlowTask31GetEntryByte30() { return 0; }    ///< how far its stage has come
constexpr int32_t FlowTask31GetEntryByte35() { return 0; }    ///< the icons
constexpr uint32_t FlowTask31GetEntryWord8() { return 0; }    ///< the frame that all of this is from
constexpr uint32_t FlowTask31GetEntryWord328() { return 0; }  ///< the frames of play
constexpr uint32_t FlowTask31GetEntryWord368() { return 0; }  ///< what was skipped
/// The opening of the stage.
constexpr bool FlowTask31CopyEntryText(void*) { return false; }

// The partner's aircraft.
constexpr int32_t FlowTask31GetEntryNibbleLow() { return 0; }   ///< the aircraft
constexpr int32_t FlowTask31GetEntryNibbleHigh() { return 0; }  ///< its variant
constexpr float FlowTask31GetEntryFloatByKind(int32_t /*axis*/) { return 0; }
constexpr bool FlowTask31GetEntryVec(Vec3*) { return false; }       ///< the way it has come
constexpr bool FlowTask31GetEntryStep(Vec3*) { return false; }      ///< in a frame
constexpr bool FlowTask31GetEntryAttitude(Vec3*) { return false; }  ///< pitch, heading and bank
constexpr bool FlowTask31GetEntryAnchor(Vec3*) { return false; }
constexpr bool FlowTask31GetEntryDistance(float*) { return false; }
constexpr bool FlowTask31GetEntryProgress(float*) { return false; }

}  // namespace title
