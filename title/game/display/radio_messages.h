// The radio messages of a game: a voice with its text.
#pragma once

#include <cstdint>
#include <initializer_list>

namespace title {

/// False when there is something more important to say.
bool MsgCuePlay(int32_t cue);
/// The same with one of several, by chance.
bool MsgCuePickOf(std::initializer_list<int32_t> cues);
/// Shows the text for so many frames, without a voice, whatever is being said.
void MsgCuePlayTimed(int32_t cue, int32_t frames);
/// Ends what is being said.
void MsgCueCancel();

// Of the message that was played last, until the next one.
void MsgCueSetWindowShown(bool on);
void MsgCueSetTextSound(bool on);
/// Where its text stands.
void MsgCueSetOffset(float x, float y);

constexpr int32_t kNoCue = -1;
/// What is being said.
int32_t MsgCueGetCurrent();
/// Whether a certain message is being said, or any.
bool MsgCueIsPlaying(int32_t cue = kNoCue);

/// Task 54.
void MsgCueTaskCreate(uint32_t runMode);

}  // namespace title
