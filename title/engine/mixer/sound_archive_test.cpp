/*
 * Builds small archives with a writer, stores them as the game file "sounds" and asks SoundArchive
 * for what they hold. The fixture steps an archive until it no longer loads, since nothing can be
 * found in it before that. Most checks compare the bytes at an entry's place, so that a wrong
 * offset or size shows as well as a wrong entry. Tables handed to Finish bring in further cases:
 * sounds without names, groups and circles. The last test damages the tables and searches what can
 * still be opened.
 */
#include "title/engine/mixer/sound_archive.h"

#include <gtest/gtest.h>

#include "sample/writers/sound_archive_writer.h"
#include "sample/writers/sound_bank_writer.h"
#include "title/engine/files/damage_test_util.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/mixer/sound_bank.h"
#include "title/engine/mixer/sound_test_util.h"

namespace title {
namespace {

using sample::UtfCell;
using sample::UtfData;
using sample::UtfWriter;

const std::string kLong(5000, 'l');

class SoundArchiveTest : public testing::Test {
 protected:
  // The order of adding gives the index and the identifier, 0 to 3. The last path differs from the
  // first only in case: a search by path finds the first, and "later" is reached by its number.
  static sample::SoundArchiveWriter MakeWriter() {
    sample::SoundArchiveWriter writer;
    writer.Add("menus/Tick.wav", "tick");
    writer.Add("menus/buttons/push.wav", "push");
    writer.Add("long.wav", kLong);
    writer.Add("menus/tick.wav", "later");
    return writer;
  }

  void Open(const std::string& bytes) {
    files_.Write("sounds", bytes);
    // Nothing can be found until the reading is over. A read that fails must end the loading too,
    // or this loop would never end.
    archive_.Open("game:\\sounds");
    while (archive_.IsLoading()) archive_.Step();
  }

  /// What lies at the entry's place.
  std::string BytesOf(const SoundArchive::Entry* entry) {
    // A word in place of null lets the tables of cases expect a miss like any other text.
    if (!entry) return "none";
    SoundFile file;
    file.Load(entry->place);
    while (file.Step() == SoundFile::State::Loading) {
    }
    return {file.Bytes().begin(), file.Bytes().end()};
  }

  const GameFiles files_;
  SoundArchive archive_;
};

TEST_F(SoundArchiveTest, FindsByPathIndexAndIdentifier) {
  Open(MakeWriter().Finish());
  // The same sound with a leading separator, other case, the other separator, and as an identifier
  // in decimal and hexadecimal, also behind other text.
  for (const char* path : {"menus/tick.wav", "/MENUS\\Tick.wav", "ID:0", "anything ID:0x0"}) {
    EXPECT_EQ(BytesOf(archive_.Find(path)), "tick") << path;
  }
  EXPECT_EQ(BytesOf(archive_.Find("menus/buttons/push.wav")), "push");
  EXPECT_EQ(BytesOf(archive_.Find("long.wav")), kLong);
  EXPECT_GT(archive_.Find("long.wav")->place.unpackedBytes, 0u) << "it isn't packed";
  // "menustick.wav" would be found if folder and name were joined without a separator. Four sounds
  // end at identifier 3, so 4 is the first that is missing.
  for (const char* none : {"tick.wav", "menus/tick", "menus", "", "menustick.wav", "ID:4"})
    EXPECT_FALSE(archive_.Find(none)) << none;

  EXPECT_EQ(BytesOf(archive_.FindByIndex(1)), "push");
  EXPECT_FALSE(archive_.FindByIndex(4));
  EXPECT_EQ(BytesOf(archive_.FindById(3)), "later");
  EXPECT_FALSE(archive_.FindById(4));

  files_.Write("alone.wav", "alone");
  EXPECT_EQ(archive_.Locate("menus/buttons/push.wav").bytes, 4u);
  EXPECT_EQ(archive_.Locate("alone.wav").path, "game:\\alone.wav");
}

TEST_F(SoundArchiveTest, CanHoldManySounds) {
  sample::SoundArchiveWriter writer;
  // More sounds than one byte can count, and the one that is looked up lies beyond 255.
  for (int i = 0; i < 300; ++i) writer.Add("sounds/" + std::to_string(i), std::to_string(i));
  Open(writer.Finish());
  EXPECT_EQ(BytesOf(archive_.Find("sounds/299")), "299");
}

TEST_F(SoundArchiveTest, HoldsPackedBanks) {
  sample::SoundBankWriter writer;
  writer.AddCodedWave("tick", {.bytes = "tick", .rate = 22050});
  // Fifty cues with nearly the same texts give a bank that packs to less than half, which is
  // checked below.
  for (uint32_t i = 0; i < 50; ++i) writer.Add(i, "tick " + std::to_string(i), {.wave = "tick"});
  sample::SoundArchiveWriter archive;
  archive.Add("menus.bank", writer.Finish());
  archive.Add("none.bank", std::string(5000, '.'));
  Open(archive.Finish());
  SoundBank bank;
  const auto load = [&](const char* name) {
    bank.LoadFile(archive_.Locate(name));
    EXPECT_FALSE(bank.LoadFile({})) << "while one is being read";
    while (bank.PollLoad() == SoundFile::State::Loading) {
    }
    // Once the loading is over, PollLoad does no more work and gives the last state again.
    return bank.PollLoad();
  };
  EXPECT_GT(archive_.Locate("menus.bank").unpackedBytes, 2 * archive_.Locate("menus.bank").bytes);
  EXPECT_EQ(load("menus.bank"), SoundFile::State::Loaded);
  for (const char* none : {"none.bank", "missing.bank"}) EXPECT_EQ(load(none), SoundFile::State::Failed) << none;
  // Both failed loads came after the good one. A bank gives up its content only for one that was
  // read whole, so the last of the fifty cues is still there.
  EXPECT_TRUE(bank.FindCue(49)) << "what was there stays";
}

/// Identifiers without a list of files: sounds lie one behind the other by them.
TEST_F(SoundArchiveTest, FindsWhatHasOnlyIdentifiers) {
  UtfWriter small("small", {"id", "stored", "bytes", "value"}), large("large", {"id", "stored", "bytes", "value"});
  for (const uint16_t id : {1, 4}) small.Add({id, uint16_t{4}, uint16_t{4}, uint32_t{id}});
  large.Add({uint16_t{2}, uint32_t{4}, uint32_t{4}, uint32_t{2}});
  Open(MakeWriter().Finish({{"files", UtfData{}},
                            {"ids", UtfData{}},
                            {"small", UtfData{small.Finish()}},
                            {"large", UtfData{large.Finish()}},
                            {"alignment", uint16_t{2048}}}));
  EXPECT_EQ(BytesOf(archive_.FindById(1)), "tick");
  EXPECT_EQ(BytesOf(archive_.FindById(2)), "push");
  // Four bytes take a whole step of 2048. Identifier 2 from the other table lies between 1 and 4,
  // so 4 begins two steps behind 1, at 4096.
  EXPECT_EQ(archive_.FindById(4)->place.offset, archive_.FindById(1)->place.offset + 4096);
  EXPECT_EQ(archive_.FindById(4)->value, 4u);
  EXPECT_FALSE(archive_.FindById(3));
  EXPECT_FALSE(archive_.FindByIndex(0));

  // Without the large table nothing lies between 1 and 4, and four bytes rounded up to 16 make one
  // step.
  Open(MakeWriter().Finish({{"ids", UtfData{}}, {"small", UtfData{small.Finish()}}, {"alignment", uint16_t{16}}}));
  EXPECT_EQ(archive_.FindById(4)->place.offset, archive_.FindById(1)->place.offset + 16);
}

TEST_F(SoundArchiveTest, KnowsWhatItsMakerNoted) {
  UtfWriter files("files", {"folder", "name", "stored", "bytes", "text", "value"});
  // The names are the sizes, "4" and "0". Both rows note the value 7, but the entry without bytes
  // must not show it.
  for (const uint32_t size : {4, 0}) {
    files.Add({std::string(), std::to_string(size), size, uint32_t{0}, std::string("noted"), uint32_t{7}});
  }
  Open(MakeWriter().Finish({{"files", UtfData{files.Finish()}}}));
  EXPECT_EQ(BytesOf(archive_.Find("4")), "tick");
  EXPECT_EQ(archive_.Find("4")->text, "noted");
  EXPECT_EQ(archive_.Find("4")->value, 7u);
  EXPECT_EQ(archive_.Find("0")->value, 0u) << "it is empty";
}

struct Row {
  int32_t first, second, third;
};

/// The root has the groups "menus", with "buttons" and "others" in it, and "all".
std::map<std::string, UtfCell> MakeGroups() {
  // The cells are unsigned: -1 is stored as 0xFFFFFFFF and has to be read as signed again.
  const auto word = [](int32_t number) { return static_cast<uint32_t>(number); };
  // A negative "inside" leads to the first group within, so -1 in the root is row 1, "menus", and
  // its -2 is row 2, "buttons". Otherwise it is a row of the members. A positive "next" is the
  // next group beside it, as 4 is for "menus".
  UtfWriter groups("groups", {"name", "next", "inside"});
  groups.Add({std::string(), word(0), word(-1)});
  groups.Add({std::string("menus"), word(4), word(-2)});
  groups.Add({std::string("buttons"), word(3), word(0)});
  groups.Add({std::string("others"), word(-4), word(2)});
  groups.Add({std::string("all"), word(0), word(4)});

  UtfWriter members("members", {"attribute", "next", "entry"});
  // "buttons" starts at row 0, whose entry -6 leads on to row 6, and that holds sound 1. "all"
  // goes from row 4 by -9 to row 9, then by "next" over 10 and 11, which gives the sounds 1, 2 and
  // 3.
  for (const auto& [attribute, next, entry] :
       {Row{0, 0, -6},                 // the list of "buttons"
        Row{}, Row{0, 1, -7},          // two lists of "others"
        Row{0, 0, -8}, Row{0, 0, -9},  // that of "all"
        Row{}, Row{0, 0, 1}, Row{1, 0, 2}, Row{0, 0, 0}, Row{0, 10, 1}, Row{1, 11, 2}, Row{0, 0, 3}}) {
    members.Add({static_cast<uint16_t>(attribute), word(next), word(entry)});
  }
  UtfWriter attributes("attributes", {"name"});
  attributes.Add({std::string("quiet")});
  attributes.Add({std::string("loud")});
  return {{"groups", UtfData{groups.Finish()}},
          {"members", UtfData{members.Finish()}},
          {"attributes", UtfData{attributes.Finish()}}};
}

TEST_F(SoundArchiveTest, FindsMembersOfGroups) {
  Open(MakeWriter().Finish(MakeGroups()));
  struct Case {
    const char* group;
    const char* attribute;
    const char* path;
    int id;
    const char* found;
  };
  const std::string& packed = kLong;
  // Each case is asked by path and by identifier with the same result. An empty path finds
  // something only where group and attribute leave a single sound. Empty parts, as in "menus/" and
  // "menus//others", name no group.
  for (const auto& [group, attribute, path, id, found] :
       {Case{"menus/buttons", "", "menus/buttons/push.wav", 1, "push"}, Case{"/MENUS/buttons", "quiet", "", 1, "push"},
        Case{"menus/buttons", "loud", "menus/buttons/push.wav", 1, "none"},
        Case{"menus", "", "long.wav", 2, packed.c_str()}, Case{"menus/others", "loud", "", 2, packed.c_str()},
        Case{"menus/buttons", "", "long.wav", 2, "none"}, Case{"", "", "long.wav", 2, packed.c_str()},
        Case{"all/of them", "loud", "", 2, packed.c_str()}, Case{"menus/", "", "long.wav", 2, "none"},
        Case{"menus//others", "", "long.wav", 2, "none"}, Case{"nowhere", "", "long.wav", 2, "none"},
        Case{"menus", "unknown", "long.wav", 2, "none"}}) {
    SCOPED_TRACE(std::string(group) + ", " + attribute + ", " + path);
    EXPECT_EQ(BytesOf(archive_.FindInGroup(group, attribute, path)), found);
    EXPECT_EQ(BytesOf(archive_.FindInGroup(group, attribute, static_cast<uint16_t>(id))), found);
  }
  // With "loud" one of them is left, as in the case above; without an attribute neither may be
  // chosen.
  EXPECT_FALSE(archive_.FindInGroup("menus/others", "", "")) << "there are two";
}

TEST_F(SoundArchiveTest, EndsWhereGroupsLeadInACircle) {
  UtfWriter groups("groups", {"name", "next", "inside"}), members("members", {"attribute", "next", "entry"});
  const auto minusOne = static_cast<uint32_t>(-1);
  groups.Add({std::string(), uint32_t{0}, minusOne});
  // The group is its own next one, and the second member row is both its own next and its own
  // entry. Neither search below has a match to stop at, so it must notice the circle to end.
  groups.Add({std::string("itself"), uint32_t{1}, uint32_t{0}});
  members.Add({uint16_t{0}, uint32_t{1}, minusOne});
  members.Add({uint16_t{0}, uint32_t{1}, uint32_t{1}});
  Open(MakeWriter().Finish({{"groups", UtfData{groups.Finish()}}, {"members", UtfData{members.Finish()}}}));
  EXPECT_FALSE(archive_.FindInGroup("", "", "long.wav"));
  EXPECT_FALSE(archive_.FindInGroup("other", "", "long.wav"));
}

TEST_F(SoundArchiveTest, RefusesDamage) {
  const NoSoundLog noLog;
  Open("");
  EXPECT_FALSE(archive_.FindByIndex(0));
  std::string tables = MakeWriter().Finish(MakeGroups());
  // Cuts off the sounds behind the tables, so that the damage falls on what the archive has to
  // parse.
  tables.resize(UtfTable::Open({reinterpret_cast<const uint8_t*>(tables.data()), tables.size()})->Size());
  ExpectSurvivesDamage(
      tables,
      [&](LoadedFile& file) {
        file.SetBigEndian();
        Open({file.Bytes().begin(), file.Bytes().end()});
        return archive_.FindByIndex(0) != nullptr;
      },
      [&](void*) {
        archive_.Find("menus/tick.wav");
        for (const char* group : {"", "menus/others", "all"}) {
          // No sound has this name, so a search can't stop early at a match.
          for (const char* attribute : {"", "loud"}) archive_.FindInGroup(group, attribute, "nothing");
        }
      });
}

}  // namespace
}  // namespace title
