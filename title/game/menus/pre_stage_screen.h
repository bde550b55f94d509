// The screen that stands while a stage is loaded: the player's aircraft, a message, and the choice of the music.
#pragma once

namespace title {

void GswtCreateTask();
/// Fades out; then the task ends.
void GswtStartExit();
bool GswtIsAlive();

}  // namespace title
