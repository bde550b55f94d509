// The bank of all effects. What they sound like stands in sounds/, and here who plays them.
#include "title/engine/sound/sounds.h"
#include "sample/recordings.h"
#include "sample/sample.h"
#include "sample/sound_bank_writer.h"
#include "sample/sound_tables.h"

namespace sample {
namespace {

const Step kSounds{"sounds", [](Folder& game) {
                     SoundBankWriter bank;
                     const auto add = [&](title::Sound sound, const std::string& name) {
                       bank.AddWave(name, ReadRecording("sounds/" + name));
                       bank.Add(sound & 0xFFFF, name);
                     };
                     add(title::kSoundCursor, "menus/cursor");
                     add(title::kSoundDecide, "menus/decide");
                     add(title::kSoundCancel, "menus/cancel");
                     game.Write(AddSoundBank(1, "effects"), bank.Finish());
                   }};

}  // namespace
}  // namespace sample
