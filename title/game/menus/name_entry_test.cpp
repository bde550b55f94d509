/*
 * Runs the name entry task on sample files, feeds it keys through the first controller, and checks
 * the name the player ends up with. Each case starts from a reset game state and a new task
 * system.
 */
#include "title/game/menus/name_entry.h"

#include <gtest/gtest.h>

#include <cstring>

#include "sample/writers/image_bank_writer.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/input/controllers.h"
#include "title/engine/input/pad.h"
#include "title/engine/sprites/sprite_test_util.h"
#include "title/game/player/player.h"
#include "title/game/session/game_state.h"

namespace title {
namespace {

const Static<char[16]> bankName, forbiddenName;

void RunFrames(int count) {
  while (count-- > 0) {
    FileLoaderTick();
    TaskRunFrame();
  }
}

/// L and R turn the wheel by a place, or to an end of it; A takes the character.
void Press(char key) {
  ControllerState& pad = controllers[0];
  if (key == 'L') pad.held = kPadLeft;
  if (key == 'R') pad.held = kPadRight;
  if (key == 'A') pad.pressed = kPadDecide;
  // Held for a single frame, so one key turns the wheel by one step; the caller then lets it come
  // to rest.
  RunFrames(1);
  pad = {};
}

TEST(NameEntry, SpellsANameWithThePad) {
  struct Case {
    const char* keys;
    const char* name;
  };
  const GameFiles files;
  WriteSpriteBanks(files);
  files.Write("data/name_entry.bin", sample::MakeImageBank({}, {}));
  std::strcpy(bankName, "name_entry");
  imageBankNames[8] = &bankName[0];
  std::strcpy(forbiddenName, "BB");
  forbiddenNames[3] = &forbiddenName[0];

  // In "RARALLAA", R and A take B, R and A take C, two steps left lead back to A, and the last A
  // confirms. "RAA" spells the forbidden BB, and the last two cases put a character between or
  // before the letters that the check strips.
  for (const auto& [keys, name] : {Case{"", "AAA"},
                                   {"LA", "AAA"},
                                   {"RRA", "C"},
                                   {"RARALLAA", "BCA"},
                                   {"AAALARRRA", "AAB"},
                                   {"RAA", "***"},
                                   {"RALLLLARRRRAA", "***"},
                                   {"LLLLARRRRRAAA", "***"}}) {
    GameStateReset();
    TaskSystemInit(nullptr, nullptr);
    Task49Create();
    do RunFrames(1);
    while (ImageBankGetState(8) || SpriteBankIsLoading(6));
    // Longer than the intro of 121 frames, during which keys would be lost.
    RunFrames(130);
    for (const char* key = keys; *key; ++key) {
      Press(*key);
      RunFrames(60);  // the wheel turns
    }
    // Outlasts the time limit, which has to end names left unconfirmed, such as "C", and the
    // closing after it.
    RunFrames(1300);
    EXPECT_STREQ(PlayerGetName(0), name) << keys;
    EXPECT_FALSE(TaskIsAliveById(TaskId::NameEntry)) << keys;
    TaskDestroyAll();
  }
}

}  // namespace
}  // namespace title
