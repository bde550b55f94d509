// Lists the game's sounds as the title's data do. Who makes one adds it in a step of his own, with the file that the
// name belongs to:
//
//   game.Write(AddMusic(3, "canyon.snd", 74), MakeCanyonMusic());
//   game.Write(AddSoundBank(1, "effects"), MakeEffects());
//   AddSpokenLine(Cue("U01C014"), 1.5f, true);
//
// Call them in any order.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace sample {

/// The slot is the upper half of its sounds' ids: 0 or 1. Returns the path for its file.
std::string AddSoundBank(int slot, std::string_view name);
/// The path for the data block with the sounds that scenes know by a name.
std::string AddSoundNames();

/// Returns the path for its file. All names have the same ending. Numbers that have no music of their own yet play the
/// one that was added first.
std::string AddMusic(int number, std::string_view fileName, float seconds);

/// The next line of the speech bank.
void AddSpokenLine(int32_t code, float seconds, bool isMono);
/// The path for the speech bank.
std::string SpeechBankPath();

}  // namespace sample
