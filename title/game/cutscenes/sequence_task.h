// Plays the title's closing sequence.
#pragma once

namespace title {

void SequenceTaskCreate();
bool SequenceTaskIsAlive();

}  // namespace title
