// The radio messages of a game: a voice with its text.
#pragma once

#include <cstdint>
#include <initializer_list>

namespace title {

/// False when there is something more important to say.
bool MsgCuePlay(int32_t cue);
/// The same with one of several, by chance.
bool MsgCuePickOf(std::initializer_list<int32_t> cues);

constexpr int32_t kNoCue = -1;
/// What is being said.
int32_t MsgCueGetCurrent();

/// Task 54.
void MsgCueTaskCreate(uint32_t runMode);

}  // namespace title
