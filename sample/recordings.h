// What Csound has rendered while the game was built, from the texts in sounds/ and music/. Their scores name each
// recording, as recorder.orc tells.
#pragma once

#include <string>

#include "sample/writers/sound_writer.h"

namespace sample {

/// "sounds/menus/cursor": the folder, the text, and the name in its score. Throws when there is none.
Recording ReadRecording(const std::string& name);

/// A piece by its name. It begins in silence; what still sounds at its end is heard from the second time on.
Recording ReadMusic(const std::string& name);
/// The same as the game has it, which encode_main.cpp has made of it.
std::string ReadEncodedMusic(const std::string& name);

}  // namespace sample
