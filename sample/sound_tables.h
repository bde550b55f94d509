// Lists the game's sounds as the title's image does. Who makes one adds it in a step of his own, with the file that the
// name belongs to:
//
//   game.Write(AddMusic(3, "canyon.snd", 74), MakeCanyonMusic());
//   game.Write(AddSoundBank(1, "effects"), MakeEffects());
//   const int entry = AddSpokenLine("U01C014", 1.5f);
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
/// How loud a sound is in front and behind. Without it: 1 and 1.
void AddSpeakerGains(uint32_t sound, float front, float rear);

/// Returns the path for its file. All names have the same ending. Numbers that have no music of their own yet play the
/// one that was added first.
std::string AddMusic(int number, std::string_view fileName, float seconds);

/// A line by its name, or its code. Returns its entry in the speech bank: they count up from 0.
int AddSpokenLine(int32_t code, float seconds, bool isMono = true);
int AddSpokenLine(const char* name, float seconds, bool isMono = true);
/// The path for the speech bank.
std::string SpeechBankPath();

}  // namespace sample
