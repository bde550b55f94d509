/*
 * Builds a bank of five equal layouts and an empty game whose data hold chosen texts at chosen
 * addresses, then asks for names by position. Since a SpriteNames searches only once, cases with
 * different outcomes use different layout numbers. The layouts must be loaded and the texts in
 * place before the first request.
 */
#include "title/engine/sprites/sprite_names.h"

#include <gtest/gtest.h>

#include <cstring>

#include "sample/writers/sprite_writer.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/found/empty_game_test_util.h"
#include "title/engine/sprites/sprite_anim.h"
#include "title/engine/sprites/sprite_test_util.h"

namespace title {
namespace {

constexpr AddressRange kRoutine{0x82010000, 0x82010800};

/// With data that have these texts, the first one last.
void LoadGameWith(std::initializer_list<const char*> texts, uint32_t distance = 0x20) {
  EmptyGame::Load();
  uint32_t place = kRoutine.last;
  // Goes down from the end of the range: the first text is at 0x820107E0, the second at
  // 0x820107C0. A text and its closing zero must fit into the distance.
  for (const char* const text : texts) std::strcpy(static_cast<char*>(HostPointer(place -= distance)), text);
}

std::string Find(uint32_t layout, SpriteNames::Kind kind, const char* name) {
  const char* const found = SpriteNames::Find(layout, kind, name);
  return found ? found : "";
}

void LoadLayouts(const GameFiles& files) {
  // The owl has only the label loop_s, which isn't its own, so it must not count as labelled. The
  // herd has none itself and counts through its fox. The label "later" occurs twice but may be
  // found only once.
  const sample::Layout layout{
      .animations = {{.name = "wolf", .labels = {{"loop_s", 5}, {"later", 20}, {"early", 10}}},
                     {.name = "owl", .labels = {{"loop_s", 5}}, .images = {1}},
                     {.name = "n_den"},
                     {.name = "herd", .group = {{.name = "fox", .labels = {{"later", 20}}, .images = {1}}}}}};
  WriteSpriteBanks(files, sample::MakeSpriteBank({layout, layout, layout, layout, layout}));
  // Loading takes several ticks, and a search before its end would find no layout.
  SpriteBankLoad(0);
  while (SpriteBankIsLoading(0)) FileLoaderTick();
}

TEST(SpriteNames, AreFoundByTheOrderOfTheirUse) {
  const GameFiles files;
  LoadLayouts(files);
  // Of these only fox and owl are animations of the layout. n_den is a named point, "other" is
  // unknown, and "herdfox" must not match, as it only contains names.
  LoadGameWith({"fox", "n_den", "other", "owl", "herdfox"});

  const SpriteNames animations{0, SpriteNames::InCode, {"first", "second"}, kRoutine},
      nodes{0, SpriteNames::NodesInCode, {"n_first"}, kRoutine}, labels{0, SpriteNames::LabelsInTime, {"start", "end"}},
      labelled{0, SpriteNames::Labelled, {"talks", "listens"}},
      tooMany{1, SpriteNames::InCode, {"first", "second", "third"}, kRoutine},
      elsewhere{2, SpriteNames::InCode, {"first", "second"}, {kRoutine.first - 0x100, kRoutine.first}};
  static const Static<Ptr<const char>[2]> table;
  // Points at the text "fox", the first one placed, so the owl is the only candidate left for the
  // one name sought.
  table[1] = static_cast<const char*>(HostPointer(kRoutine.last - 0x20));
  const SpriteNames besideATable{4, SpriteNames::InCode, {"only"}, kRoutine, {table.begin(), table.size()}};
  EXPECT_EQ(Find(0, SpriteNames::InCode, "first"), "fox");
  EXPECT_EQ(Find(0, SpriteNames::InCode, "second"), "owl");
  EXPECT_EQ(Find(0, SpriteNames::InCode, "third"), "");
  EXPECT_EQ(Find(0, SpriteNames::NodesInCode, "n_first"), "n_den");
  // The labels lie at frames 10 and 20, against their order in the layout, so this shows that time
  // decides.
  EXPECT_EQ(Find(0, SpriteNames::LabelsInTime, "start"), "early");
  EXPECT_EQ(Find(0, SpriteNames::LabelsInTime, "end"), "later");
  EXPECT_EQ(Find(0, SpriteNames::Labelled, "talks"), "wolf");
  EXPECT_EQ(Find(0, SpriteNames::Labelled, "listens"), "herd") << "its fox has a label";
  EXPECT_EQ(Find(1, SpriteNames::InCode, "first"), "") << "one more is sought than there are";
  EXPECT_EQ(Find(2, SpriteNames::InCode, "first"), "");
  EXPECT_EQ(Find(3, SpriteNames::InCode, "first"), "") << "nobody has told its names";
  EXPECT_EQ(Find(4, SpriteNames::InCode, "only"), "owl") << "a table has the other one";

  Sprite sprite;
  SpriteAnimCreateSimple(sprite, 0, 0);
  // The first list of points for this layout doesn't have "n_den", so the lookup has to go on to
  // this one. It gets the same name back, and the second search of the nodes must end in null,
  // too.
  const SpriteNames same{0, SpriteNames::NodesInCode, {"n_den"}, kRoutine};
  EXPECT_EQ(SpriteAnimFindNodePos(sprite, "n_den"), nullptr) << "it isn't seen yet, and the layout has the same name";
  SpriteBankRelease(0);
}

TEST(SpriteNames, LieAsCloseTogetherAsTheirRoutineHasThem) {
  const GameFiles files;
  LoadLayouts(files);
  LoadGameWith({"fox"});
  const SpriteNames together{0, SpriteNames::InCode, {"first", "second"}, kRoutine},
      apart{1, SpriteNames::InCode, {"first", "second"}, kRoutine};
  constexpr uint32_t kFox = kRoutine.last - 0x20, kReach = 0x400;
  EmptyGame::Put(kFox - kReach, "owl");
  // From 0x820107E0 down to 0x820103E0 is exactly 1024 bytes, the widest spread that is accepted.
  EXPECT_EQ(Find(0, SpriteNames::InCode, "second"), "owl");
  EmptyGame::Put(kFox - kReach, "\0\0\0");
  // Four bytes lower the distance is 1028, which is too far.
  EmptyGame::Put(kFox - kReach - 4, "owl");
  // Asks for layout 1, because the list of layout 0 has searched already and would still answer
  // with the owl.
  EXPECT_EQ(Find(1, SpriteNames::InCode, "second"), "") << "another routine has it";
  SpriteBankRelease(0);
}

}  // namespace
}  // namespace title
