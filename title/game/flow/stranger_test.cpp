// Games that differ from the sample as a player's own may. Each is made from the sample before the title starts, and
// played from START to the table of records.
#include <algorithm>
#include <bit>
#include <cstddef>
#include <cstring>
#include <iterator>
#include <map>
#include <ranges>
#include <set>
#include <span>
#include <string_view>

#include "title/engine/animation/models.h"
#include "title/engine/animation/rig_files.h"
#include "title/engine/effects/spawn_kinds.h"
#include "title/engine/files/damage_test_util.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/found/title_data.h"
#include "title/engine/lighting/environment_tables.h"
#include "title/engine/models/bank_data.h"
#include "title/engine/models/model_bank.h"
#include "title/engine/models/program_tables.h"
#include "title/engine/models/resource_bank.h"
#include "title/engine/screen_effects/screen_fx_kinds.h"
#include "title/engine/sound/sound_tables.h"
#include "title/engine/sprites/image_bank.h"
#include "title/engine/sprites/sprite_layout.h"
#include "title/engine/sprites/sprite_object.h"
#include "title/engine/text/fonts.h"
#include "title/engine/world/collision_file.h"
#include "title/engine/world/motion.h"
#include "title/game/cutscenes/scene_code.h"
#include "title/game/cutscenes/scene_data.h"
#include "title/game/cutscenes/scene_table.h"
#include "title/game/flow/game_pilot_test_util.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/flow/twin_test_util.h"
#include "title/game/menus/name_entry.h"
#include "title/game/menus/pre_stage_screen.h"
#include "title/game/player/flight_params.h"
#include "title/game/saves/profile.h"
#include "title/game/saves/save_block.h"
#include "title/game/scenery/part_kinds.h"
#include "title/game/scenery/stage_sets.h"
#include "title/game/stages/stage_placement.h"
#include "title/game/weapons/weapon_records.h"

namespace title {
namespace {

// As in all these ranges, `last` is the first address that no longer belongs to it. Renumber reads
// this one as words, RemoveNamesOfFiles as text.
constexpr AddressRange kRecords{0x82090000, 0x820B0000};  // what the sample's tables lead to
constexpr AddressRange kFirstScores{0x82013D78, 0x82013D7C + sizeof(RecordArea)};

char* At(uint32_t address) { return static_cast<char*>(HostPointer(address)); }
template <class Word = char>
std::span<Word> Data(const AddressRange& range) {
  // A rest smaller than one Word is left out, and `first` has to be aligned for Word.
  return {reinterpret_cast<Word*>(At(range.first)), (range.last - range.first) / sizeof(Word)};
}

/// Where the sample has tables that no address leads to: each stretch with some of the zeros behind it.
std::vector<AddressRange> UnknownTables() {
  constexpr AddressRange kRanges[] = {{0x82009000, 0x82015000},
                                      {kDataSections[1].first, 0x825376F8},
                                      {0x82537748, kDataSections[1].last}};  // beside them lie names
  constexpr uint32_t kZeros = 32;
  std::vector<AddressRange> tables;
  for (const AddressRange& range : kRanges) {
    for (const std::span<const uint8_t> data : guest::UnknownData(range.first, range.last)) {
      // Rounded up to a whole word, as Renumber reads the tables word by word and CopyTables
      // strings them together.
      const uint32_t first = (GuestAddress(data.data()) + 3) & ~3u, end = GuestAddress(data.data() + data.size());
      // Searched from behind, so this is the last byte that isn't zero. A stretch of nothing but
      // zeros is no table and is skipped.
      const auto filled = std::ranges::find_if(data.rbegin(), data.rend(), [](uint8_t byte) { return byte != 0; });
      if (filled == data.rend()) continue;
      // If the last filled byte is at 0x82010005, adding 32 gives 0x82010025, and the table ends
      // at 0x82010024, unless the stretch ends before that.
      tables.push_back({first, std::min((GuestAddress(&*filled) + kZeros) & ~3u, end)});
    }
  }
  return tables;
}
// The tables follow each other without gaps, in the order of their addresses in the ranges. This
// has to run before ClearTables, since a table is recognized by bytes that aren't zero.
std::vector<char> CopyTables() {
  std::vector<char> copies;
  for (const AddressRange& table : UnknownTables()) copies.insert(copies.end(), At(table.first), At(table.last));
  return copies;
}
// The list is made once, before the first table is cleared, so clearing doesn't change what the
// loop goes through.
void ClearTables() {
  for (const AddressRange& table : UnknownTables()) std::ranges::fill(Data(table), '\0');
}
// Small letters alone. Change therefore leaves capitals, digits, underscores and dots as they are.
bool IsLetter(char character) { return character >= 'a' && character <= 'z'; }
bool IsInWord(char character) {
  return IsLetter(character) || character == '_' || (character >= '0' && character <= '9');
}

/// Pictures or models that only tables without an address lead to: `count` ids from this one on, `step` apart. Each
/// gets the next one's, and the last one the first's.
struct Renumbered {
  // The ids are first, first + step and so on. With a step of 0x10000 or more, each stands for a
  // whole bank: the lower 16 bits may be anything and are kept.
  uint32_t first, count, step = 1;

  // An id below `first` wraps round to a huge number and so fails the first comparison.
  bool Has(uint32_t id) const { return id - first < count * step && (id - first) % step < 0x10000; }
  // The last one wraps to the first: 0x20406 becomes 0x20400 for the effects. With aircraft,
  // 0xA0003 becomes 0xF0003, and 0xF0003 becomes 0xA0003.
  uint32_t NewId(uint32_t id) const { return first + (id - first + step) % (count * step); }
  /// The same in a file, where their records have this size. `place` is that of number 0.
  void MoveRecords(std::string& file, uint32_t place, size_t size) const {
    // Ids that follow each other are told apart by their lower half, so that is the record's
    // number: 0x410 for 0x20410. Otherwise the list has one record for each bank, and the bank's
    // number counts.
    const uint32_t number = step == 1 ? first & 0xFFFF : first >> 16 & 0xFF;
    const auto begin = file.begin() + place + size * number;
    // The last record comes to the front and the others move up by one, which is just where NewId
    // sends their ids. The records must lie side by side, so this doesn't suit kAircraftModels,
    // whose banks are five apart.
    std::rotate(begin, begin + size * (count - 1), begin + size * count);
  }
};
constexpr Renumbered kEffectPictures{0x20400, 7}, kFirePictures{0x20410, 16}, kFontPictures{0x70000, 6};
constexpr uint32_t kFontTextures = 0x80070002;  // the same pictures as whole textures
constexpr const char* kShotModelsFile = "bank/shots.mdl";
constexpr Renumbered kShotModels{0x160000, 11}, kAnimatedModels{kModelGlowOfShots, 3, 0x10000};
constexpr Renumbered kAircraftModels{0xA0000, 2, 0x50000};  // those of banks 10 and 15
constexpr Renumbered kRenumbered[] = {kEffectPictures, kFirePictures,   kFontPictures,
                                      kShotModels,     kAnimatedModels, kAircraftModels};

/// A number of the sample's files.
uint32_t NumberAt(const std::string& file, size_t place) {
  // Copied instead of read through a pointer, since `place` needn't be a multiple of four.
  uint32_t number;
  std::memcpy(&number, file.data() + place, sizeof number);
  return number;
}

/// Inserts so many bytes behind a file's header. `convert` turns its offsets into addresses.
void MoveRecords(std::string& file, size_t bytes, void (*convert)(LoadedFile& file)) {
  // The conversion works on a copy. `file` keeps its offsets, and comparing the two shows where
  // offsets are.
  const LoadedBytes loaded(file);
  LoadedFile records("moved", loaded.Data(), loaded.Size());
  convert(records);
  // Leaves this function with the file unchanged when the conversion didn't accept it.
  ASSERT_TRUE(records.Intact());
  const auto* const converted = static_cast<const char*>(loaded.Data());
  // Becomes the smallest offset, where the records begin. Without any offset the bytes go to the
  // end of the file.
  uint32_t first = loaded.Size();
  // Goes on byte by byte, as nothing here says that offsets are aligned.
  for (size_t place = 0; place + sizeof(u32) <= file.size(); ++place) {
    u32 address;
    std::memcpy(&address, converted + place, sizeof address);
    uint32_t offset = NumberAt(file, place);
    // A word is an offset only if the conversion made it the address of the file's beginning plus
    // that same number. Zero is left alone, because it leads nowhere.
    if (!offset || address != GuestAddress(converted) + offset) continue;
    first = std::min(first, offset);
    // Each offset grows by the same amount, since each leads to or behind the place of the gap:
    // with 3 bytes, 0x40 becomes 0x43.
    offset += uint32_t(bytes);
    std::memcpy(file.data() + place, &offset, sizeof offset);
    // With the loop's own step this passes all four bytes, so a changed offset isn't read again in
    // part.
    place += sizeof offset - 1;
  }
  // Only now, because until here a place in the file has to match the same place in the converted
  // copy.
  file.insert(first, bytes, '\0');
}

/// Another word of the same length, the same each time.
void Change(char* begin, char* end) {
  for (char* next = begin; next != end; ++next) {
    // Moves each letter by half the alphabet, so "jets" becomes "wrgf", and a second Change brings
    // "jets" back. UnknownGame makes use of that.
    if (IsLetter(*next)) *next = char('a' + (*next - 'a' + 13) % 26);
  }
}

// Two runs of the same test are compared through Agrees: the twin plays the sample's own files and
// data, the other one a game whose files and data the constructor has changed. Both must press the
// same keys and run the same number of frames, or their pictures and sounds no longer belong
// together.
class StrangeGame : protected Twin, public SampleTitle, public testing::WithParamInterface<int> {
 protected:
  StrangeGame() {
    if (IsTwin()) {
      console::MountRoot("game", SampleGameFolder(), false);
    } else {
      // The order matters. AddFile fills names_, which EditFile needs, and it looks for names in
      // the data before ChangeData moves tables about.
      for (const auto& entry : std::filesystem::recursive_directory_iterator(SampleGameFolder())) {
        if (entry.is_regular_file()) AddFile(entry.path());
      }
      ChangeData();
      MoveRecordsInFiles();
    }
    // What start-up code stores isn't there. This and other kinds change pictures or random numbers, so the twin has
    // them too.
    for (EnvironmentPreset& preset : environmentPresets) {
      // Only the lights are kept. Everything else in the preset goes back to its initial value.
      Environment lights{};
      std::ranges::copy(preset.environment.lights, lights.lights);
      preset.environment = lights;
    }
    // Changes what is seen or which random numbers are drawn, so both runs do it, outside the
    // branch above.
    if (GetParam() > 0) ExchangeKinds();
  }

  void PlayToTheRecords() {
    ASSERT_TRUE(ReachTitleScreen());
    ASSERT_TRUE(ReachFlight());
    std::set<int32_t> steps;
    {
      // The pilot lives only in this block, so it is gone before ReachTitleScreen presses keys
      // itself.
      GamePilot pilot(keyboard(), GetParam());
      // Twenty minutes at 60 frames a second, 72,000 turns of the loop.
      constexpr int kLongest = 20 * 60 * 60;
      for (int frame = 0; GameStateGetStep() != kStepNone; ++frame) {
        ASSERT_LT(frame, kLongest) << "it never ends: step " << GameStateGetStep();
        steps.insert(GameStateGetStep());
        // Keeps the number from the last frame of play, whatever happens to the record in the
        // steps after it.
        if (GameStateGetStep() == kStepPlay) kills_ = PlayerGetSubRecord(0).kills;
        pilot.Act();
        // Every tenth second, the first frame included. Look and Hear run a frame each, so such a
        // turn takes two frames. The twin does the same and stays level.
        if (frame % 600 == 0) {
          EXPECT_TRUE(Agrees(Look().pixels)) << "frame " << frame << " step " << GameStateGetStep();
          EXPECT_TRUE(Agrees(Hear())) << "the sound of frame " << frame;
        } else {
          RunFrame();
        }
        // A failed ASSERT in RunFrame leaves only RunFrame, so the loop has to ask for itself.
        if (HasFatalFailure()) return;
      }
    }
    // The loop also ends when a game breaks off early. These steps show that it went all the way.
    EXPECT_THAT(steps, testing::IsSupersetOf({kStepEnding, kStepStageEnd, kStepNameEntry, kStepRanking}));
    EXPECT_TRUE(ReachTitleScreen());
  }

  /// The next frame's sound.
  std::vector<uint32_t> Hear() {
    std::vector<uint32_t> samples;
    for (const auto& speaker : Listen(1)) {
      // The bits of each sample are compared, not its value, so the two sounds have to be exactly
      // equal. One loudspeaker follows the other.
      std::ranges::transform(speaker, std::back_inserter(samples), std::bit_cast<uint32_t, float>);
    }
    return samples;
  }

  const GameFiles files_;
  uint32_t kills_ = 0;

  /// Replaces a file of the sample, by its name there.
  template <class Use>
  void EditFile(const std::string& name, const Use& use) const {
    // Starts from the sample's file, not from an earlier edit. A second EditFile of the same name
    // therefore replaces the first, and all changes to one file belong in one call.
    const std::vector<uint8_t> file = rex::filesystem::ReadFile(SampleGameFolder() / name);
    std::string bytes(file.begin(), file.end());
    use(bytes);
    // Until here the name is a link that AddFile made to the sample's own file. Writing through it
    // would change the sample for other tests.
    files_.Remove(names_.at(name));
    files_.Write(names_.at(name), bytes);
  }
  /// Only names whose address the title's data don't hold.
  void RemoveNamesOfFiles() const {
    std::set<uint32_t> addresses;
    for (const AddressRange& range : kDataSections) {
      // A name may still be needed where a word of the data holds its address. Those names stay.
      for (const u32& word : Data<u32>(range)) addresses.insert(word);
    }
    const std::span<char> records = Data(kRecords);
    for (const auto& [sample, name] : names_) {
      // The zero at the end is part of the search, so a name isn't found where it merely begins a
      // longer one. Looks for the new name, since Rename has already changed the data.
      const auto begin = std::search(records.begin(), records.end(), name.c_str(), name.c_str() + name.size() + 1);
      if (begin != records.end() && !addresses.contains(GuestAddress(&*begin))) std::fill_n(begin, name.size(), '\0');
    }
  }

 private:
  std::set<std::string> told_;                ///< names of files in the title's data
  std::map<std::string, std::string> names_;  ///< of all files, by those in the sample

  // Renumber comes first, as it finds the tables where the sample has them. Then they are copied,
  // cleared and put down elsewhere, in that order: a copy made after clearing would have nothing
  // in it.
  void ChangeData() {
    Renumber();
    // What has no address lies elsewhere, all in one place.
    constexpr uint32_t kElsewhere = 0x8258B024;
    const std::vector<char> tables = CopyTables();
    ClearTables();
    // The place is a multiple of four, so the words in the tables stay aligned.
    std::ranges::copy(tables, At(kElsewhere));

    // No kind keeps the handler number it has in the sample, but kinds that differed still differ.
    for (WeaponKind& kind : weaponKinds) ++kind.handler;
  }

  /// Records lie elsewhere in their files, and there are old files beside the good ones.
  void MoveRecordsInFiles() const {
    // For each format, how its files are called in the sample, and the conversion that shows
    // MoveRecords where their offsets are.
    const struct {
      std::string_view begin, end;
      void (*convert)(LoadedFile& file);
    } formats[] = {{"bank/", ".mdl", [](LoadedFile& file) { ResourceBankBuild(file); }},
                   {"data/collide", ".bin", [](LoadedFile& file) { CollideFileConvert(file); }},
                   {"data/motion.bin", "", [](LoadedFile& file) { ConvertRigMotions(file); }},
                   {"data/motions.bin", "", [](LoadedFile& file) { ConvertMotions(file); }},
                   {"data/rigs.bin", "", [](LoadedFile& file) { ConvertRigs(file); }},
                   {"data/scene", ".bin", [](LoadedFile& file) { SceneConvert(file); }},
                   {"data/sprites", ".bin", [](LoadedFile& file) { SpriteLayoutsConvert(file); }},
                   {"stage_placement.bin", "", [](LoadedFile& file) { ConvertPlacements(file); }}};
    size_t bytes = 0;
    for (const auto& [sample, name] : names_) {
      // Goes 1, 2, 3, 1 and so on, never a whole word, so records also lose their alignment. The
      // map is sorted, so a file gets the same number in each run.
      bytes = bytes % 3 + 1;
      for (const auto& [begin, end, convert] : formats) {
        // The file of shots already has its models in another order. Editing it here would start
        // from the sample again and undo that.
        if (!sample.starts_with(begin) || !sample.ends_with(end) || sample == kShotModelsFile) continue;
        EditFile(sample, [&](std::string& file) { MoveRecords(file, bytes, convert); });
      }
      constexpr size_t kMostBytes = 5000;
      const std::vector<uint8_t> file = rex::filesystem::ReadFile(SampleGameFolder() / sample);
      // Half of the file, but no more than 5000 bytes: 800 bytes leave 400, and 12,000 leave 5000.
      // It has the good file's name, in another folder.
      files_.Write("a copy/" + name, std::string(file.begin(), file.begin() + std::min(kMostBytes, file.size() / 2)));
    }
  }

  void Renumber() const {
    std::vector<AddressRange> ranges = UnknownTables();
    ranges.push_back(kRecords);
    for (const AddressRange& range : ranges) {
      // Any aligned word that has the value of such an id counts as one, so what merely looks like
      // an id must be left out by its place, as the first scores are.
      for (u32& word : Data<u32>(range)) {
        const uint32_t place = GuestAddress(&word);
        if (place >= kFirstScores.first && place < kFirstScores.last) continue;  // points aren't numbers of models
        // Whole textures are first turned into the ids of the same pictures, and the next lines
        // then move them on: 0x80070002 becomes 0x70000 and then 0x70001.
        if (word - kFontTextures < kFontPictures.count) word = word - kFontTextures + kFontPictures.first;
        // Each word is changed once. Its new id belongs to the same group and would otherwise be
        // moved again.
        const auto* const found = std::ranges::find_if(kRenumbered, [&](const auto& ids) { return ids.Has(word); });
        if (found != std::end(kRenumbered)) word = found->NewId(word);
      }
    }
    // Where the headers keep the offsets of their lists. NumberAt reads such an offset, and
    // MoveRecords counts from there.
    constexpr size_t kPictures = offsetof(ImageDirectory, entries), kModels = offsetof(BankDataHeader, models),
                     kNames = offsetof(BankDataHeader, names);
    EditFile("data/pictures2.bin", [](std::string& file) {
      // Both groups lie in one file, so they are moved in one edit.
      for (const Renumbered& ids : {kEffectPictures, kFirePictures}) {
        ids.MoveRecords(file, NumberAt(file, kPictures), sizeof(ImageEntry));
      }
    });
    EditFile("data/pictures7.bin",
             [](std::string& file) { kFontPictures.MoveRecords(file, NumberAt(file, kPictures), sizeof(ImageEntry)); });
    EditFile(kShotModelsFile, [](std::string& file) {
      // Both lists hold one word for each model. They are turned alike, so a model keeps its name
      // and the models themselves stay where they are.
      for (const size_t list : {kModels, kNames}) kShotModels.MoveRecords(file, NumberAt(file, list), sizeof(u32));
    });
    EditFile("bank/names.bin", [](std::string& file) {
      for (size_t place = 0; place + sizeof(u32) <= file.size(); place += sizeof(u32)) {
        const uint32_t number = NumberAt(file, place);
        for (const Renumbered& ids : {kShotModels, kAircraftModels}) {
          // Worked out for any number, but used only if the number belongs to the group.
          const uint32_t newId = ids.NewId(number);
          if (ids.Has(number)) std::memcpy(file.data() + place, &newId, sizeof newId);
        }
      }
    });
    // Ids of banks 10 and 15 have changed places, so the banks' files do too. For two banks that
    // comes to the same as moving records.
    std::swap(resourceBankNames[10], resourceBankNames[15]);
    // The list begins with the file, one word for each bank.
    EditFile("data/models.bin", [](std::string& file) { kAnimatedModels.MoveRecords(file, 0, sizeof(u32)); });
  }

  /// Bursts have other numbers, sets of stage objects lack their routines, and there are more kinds of parts.
  static void ExchangeKinds() {
    std::swap(spawnKindParams[kBurstInAir], spawnKindParams[kBurstOnWater]);
    std::swap(spawnKindParams[kBurstOfCore], spawnKindParams[kBurstOnGround]);
    for (PartRoutines& routines : partRoutines) {
      // Kinds without a routine get an address behind the first section, four bytes apart, so no
      // two are alike: the kind at index 3 gets the end plus 12.
      if (!routines.create) routines.create = kDataSections[0].last + 4 * uint32_t(&routines - partRoutines.begin());
    }
    for (StageObjSetEntry& set : stageObjSets) {
      set.setUp = 0;
      set.data = nullptr;
    }
  }

  /// Under another name where the title's data tell it.
  void AddFile(const std::filesystem::path& file) {
    std::string name = std::filesystem::relative(file, SampleGameFolder());
    // For "streams/jets.bank" the stem begins at 8 and ends at 12. Without a folder, rfind finds
    // nothing, and adding 1 gives 0.
    const size_t stem = name.rfind('/') + 1, ending = name.find('.', stem);
    bool isTold = false;
    // Some texts leave out the first folder, or all.
    for (size_t begin = 0; begin <= stem && !isTold; begin = name.find('/', begin) + 1) {
      const std::string text = name.substr(begin);
      // A text may serve several files. The first one has already changed it in the data, so a
      // later file finds it only in told_.
      isTold = told_.contains(text) || Rename(text, stem - begin, ending - begin);
      if (isTold) told_.insert(text);
      // The bare file name is the last to be tried. Without this, the search for another slash
      // would fail and `begin` would start again at 0.
      if (begin == stem) break;
    }
    // The same change as in the data, so the title still finds the file. Folder and ending stay.
    if (isTold) Change(name.data() + stem, name.data() + ending);
    // A file that a search by the stem alone would take for the right one.
    files_.Write("a/" + name.substr(stem, ending - stem) + ".txt", "the same name, but for its ending");
    std::filesystem::create_directories(std::filesystem::path(files_.Path(name)).parent_path());
    // A link saves copying the whole game. Whoever changes the file has to remove the link first,
    // as EditFile does.
    std::filesystem::create_symlink(file, files_.Path(name));
    names_.emplace(std::filesystem::relative(file, SampleGameFolder()), name);
  }
  // `begin` and `end` are places in `text` between which its letters change. Every occurrence is
  // changed, and the result tells whether there was one.
  static bool Rename(const std::string& text, size_t begin, size_t end) {
    char* const image = At(kImageInfo.imageBase);
    char* const imageEnd = image + kImageInfo.imageSize;
    bool isFound = false;
    for (char* next = image;
         (next = std::search(next, imageEnd, text.c_str(), text.c_str() + text.size() + 1)) != imageEnd;
         next += text.size()) {
      // Here the text is only the end of a longer name or path, which AddFile tries by itself:
      // "jets.bank" isn't changed within "streams/jets.bank".
      if (IsInWord(next[-1]) || next[-1] == '/') continue;
      Change(next + begin, next + end);
      isFound = true;
    }
    return isFound;
  }
};
INSTANTIATE_TEST_SUITE_P(Ways, StrangeGame, testing::Values(0, 1));

TEST_P(StrangeGame, IsPlayedLikeTheSample) {
  ASSERT_TRUE(ReachTitleScreen());
  EXPECT_TRUE(Agrees(Look().pixels)) << "the title picture";
  Press(kStart);
  RunFrames(120);
  EXPECT_TRUE(Agrees(Look().pixels)) << "the menu";
  PlayToTheRecords();
  // Two runs that hit nothing would agree as well, so the number itself has to show that there was
  // a fight.
  EXPECT_GT(kills_, 10u);
  EXPECT_TRUE(Agrees({kills_}));
}

/// The parts of its layouts have other names than the sample's, in the title's data and in the layouts.
class NamelessGame : public StrangeGame {
 protected:
  // First collects the names from the layouts and changes them there, then changes the same names
  // in the title's data. Both sides get the same new name, so they still fit together.
  NamelessGame() {
    // What follows edits files through names_, which is filled only in the run that isn't the
    // twin.
    Dismiss();
    std::set<std::string, std::less<>> names;
    for (int bank = 0; bank <= 10; ++bank) {
      EditFile("data/sprites" + std::to_string(bank) + ".bin", [&](std::string& file) {
        ForEachText(file, [&](std::span<char> text) {
          // Layouts also hold numbers. Only a run of three or more small letters, digits and
          // underscores that begins with a letter is taken for a name.
          if (text.size() < 3 || !IsLetter(text[0]) || !std::ranges::all_of(text, IsInWord)) return;
          // Kept before the change, because the title's data still have the old name.
          names.emplace(text.begin(), text.end());
          ChangeName(text);
        });
      });
    }
    ForEachText(std::span(At(kImageInfo.imageBase), kImageInfo.imageSize), [&](std::span<char> text) {
      // Numbers may stand right before it.
      while (!text.empty() && !names.contains(std::string_view(text.data(), text.size()))) {
        // Drops the front up to the next multiple of four: three bytes at an address ending in 1,
        // four at one ending in 4. So a name is found where a word begins, or where the run itself
        // does.
        text = text.subspan(std::min<size_t>(text.size(), 4 - GuestAddress(text.data()) % 4));
      }
      ChangeName(text);
      // UnknownGame changes some of these once more.
      if (!text.empty()) namesInData_.push_back(text);
    });
  }

  void ExpectToSeeAimAndGauge() {
    ASSERT_TRUE(ReachTitleScreen());
    ASSERT_TRUE(ReachFlight());
    PlayerRecord& player = PlayerCurrent();
    const TaskRecord* const flight = TaskFindByTag(TaskTag("PLCT"));
    int gauge[2];
    for (const bool isFull : {false, true}) {
      // Empty at first, then full.
      player.gauge = isFull;
      const Picture picture = LookAtTask(flight);
      // Read after LookAtTask, which runs a frame before it draws, so the place belongs to this
      // picture.
      const int x = int(+player.aimScreen.x), y = int(+player.aimScreen.y);
      const auto isGreen = [](int, int green, int) { return green > 200; };
      EXPECT_GT(picture.Count(x - 20, y - 20, x + 20, y + 20, isGreen), 40);
      gauge[isFull] = picture.Count(790, 660, 1090, 680, [](int red, int, int) { return red > 200; });
      const auto isLit = [](int red, int green, int blue) { return red + green + blue > 150; };
      EXPECT_GT(picture.Count(920, 612, 1080, 650, isLit), 500) << "what the gauge is for";
    }
    // Compares the same strip with an empty and a full gauge, so red that is there in both doesn't
    // count.
    EXPECT_GT(gauge[1], gauge[0] + 1000);
  }

  /// The names of nodes keep their beginning, by which they are known.
  static void ChangeName(std::span<char> name) {
    // "n_aim" becomes "n_nvz".
    const bool isNode = name.size() > 2 && name[0] == 'n' && name[1] == '_';
    Change(name.data() + (isNode ? 2 : 0), name.data() + name.size());
  }

  // These point into the title's memory and own nothing.
  std::vector<std::span<char>> namesInData_;

 private:
  template <class Use>
  static void ForEachText(std::span<char> bytes, const Use& use) {
    // Calls `use` for each run of bytes between zeros, also for a last one that no zero ends.
    // `use` may change the bytes, but has to leave their number as it is.
    for (auto begin = bytes.begin(); begin != bytes.end();) {
      const auto end = std::find(begin, bytes.end(), '\0');
      if (begin != end) use(std::span(begin, end));
      begin = end == bytes.end() ? end : end + 1;
    }
  }
};
INSTANTIATE_TEST_SUITE_P(Ways, NamelessGame, testing::Values(0));

TEST_P(NamelessGame, LetsThePlayerReadTheAnswers) {
  ASSERT_TRUE(ReachFlight());
  LoseLastAircraft();
  const Picture picture = Look();
  const auto light = [&](int left, int right) { return picture.Count(left, 430, right, 480, IsBright); };
  // The chosen answer is the brighter one, so the two are compared with each other.
  EXPECT_GT(light(550, 690), light(690, 800) + 20) << "the first answer is chosen";
  EXPECT_GT(picture.Count(620, 485, 660, 525, IsBright), 20) << "the seconds left";
  EXPECT_GT(picture.Count(390, 230, 500, 260, IsBright), 20) << "the first stage";
}

TEST_P(NamelessGame, ShowsWhereThePlayerAimsAndHowFullTheGaugeIs) {
  ExpectToSeeAimAndGauge();
  // A failed ASSERT in the function above leaves only that function. The sprite is looked at only
  // if nothing failed, since it might not exist.
  EXPECT_FALSE(!HasFatalFailure() && PlayerCurrent().aimSprite->isUnseen) << "its names are found";
}

TEST_P(NamelessGame, LetsThePlayerChooseHisWay) {
  ASSERT_TRUE(ReachFlight());
  // The banner would be in the picture too, and one half is expected to be entirely dark.
  ASSERT_TRUE(RunUntil([] { return !stageRecord.bannerSprite; }));
  stageRecord.nextRow = &stageTable[1];
  WayChoiceOpen(stageRecord.choice);
  stageRecord.choice.isPlayers = true;
  const auto light = [this] {
    // The task is drawn alone on black, so the half that isn't chosen can be held to exactly no
    // bright pixel.
    RunFrames(10);
    const Picture picture = LookAtTask(TaskFindById(TaskId::StageRecord));
    return std::pair{picture.Count(0, 0, 640, 720, IsBright), picture.Count(640, 0, 1280, 720, IsBright)};
  };
  const auto [left, notRight] = light();
  EXPECT_GT(left, 100);
  EXPECT_EQ(notRight, 0);
  Press(SDL_SCANCODE_RIGHT);
  const auto [notLeft, right] = light();
  EXPECT_EQ(notLeft, 0);
  EXPECT_GT(right, 100);
}

TEST_P(NamelessGame, TellsHowToTakeOff) {
  ASSERT_TRUE(ReachStep(kStepStageLoad));
  RunFrames(60);
  const Picture picture = Look();
  EXPECT_EQ(picture.Count(0, 500, 1280, 655, IsBright), 0) << "it is dark";
  EXPECT_GT(picture.Count(740, 658, 1180, 692, IsBright), 500) << "the keys";
}

TEST_P(NamelessGame, ShowsWhichStageIsChosen) {
  ASSERT_TRUE(ReachTitleScreen());
  ModeScreenSetKind(kStageSelect);
  GswtCreateTask();
  RunFrames(120);
  const auto look = [this] { return Look().Cut(100, 360, 500, 510); };
  const std::vector<uint32_t> first = look();
  // Nothing moves in this part by itself, so the difference after the key comes from the key.
  EXPECT_EQ(look(), first);
  Press(SDL_SCANCODE_RIGHT);
  EXPECT_NE(look(), first);
}

TEST_P(NamelessGame, ShowsTheNameThatIsEntered) {
  ASSERT_TRUE(ReachTitleScreen());
  Task49Create();
  RunFrames(180);
  const auto look = [this] { return LookAtTask(TaskFindById(TaskId::NameEntry)); };
  // Each call runs one more frame and looks at the place of the first letter, which is empty until
  // a letter is confirmed.
  const auto isLetter = [&] { return look().Count(540, 370, 596, 430, IsBright) > 100; };
  EXPECT_FALSE(isLetter());
  Press(kConfirm);
  EXPECT_TRUE(isLetter());
  EXPECT_GT(look().Count(1100, 60, 1200, 130, IsBright), 100) << "the seconds left";
}

TEST_P(NamelessGame, ShowsWhatThePlayerHasAchieved) {
  ASSERT_TRUE(ReachTitleScreen());
  PlayRecord record = OptGetBlock308();
  record.score = 1'234'560;
  record.items = 1;
  OptSetBlock308(record);
  // `row` counts from the row where the menu stands, not from the top.
  const auto choose = [this](int row) {
    while (row-- > 0) Press(SDL_SCANCODE_DOWN);
    Press(kConfirm);
    RunFrames(90);
    Redraw();  // texts lie where a panel was drawn last
    return Look();
  };
  const auto leave = [this] {
    Press(kBack);
    RunFrames(90);
  };
  Press(kStart);
  RunFrames(90);
  choose(2);
  const Picture best = choose(1);
  EXPECT_GT(best.Count(300, 340, 620, 400, IsBright), 1000) << "the score of the best flight";
  EXPECT_GT(best.Count(1050, 520, 1090, 560, IsBright), 50) << "and that of its first stage";
  const auto isLit = [](int red, int green, int blue) { return red + green + blue > 0x180; };
  EXPECT_EQ(best.Count(1100, 150, 1280, 500, isLit), 0) << "on a dark ground";
  leave();
  EXPECT_GT(choose(1).Count(305, 204, 345, 244, isLit), 800) << "the first picture of the gallery";
  leave();
  leave();
  const Picture ranking = choose(2);
  EXPECT_GT(ranking.Count(300, 40, 980, 130, IsBright), 1000) << "its heading";
  EXPECT_GT(ranking.Count(500, 195, 780, 225, IsBright), 100) << "whose ranking it is";
}

/// Nothing in it is found by its form either.
class UnknownGame : public NamelessGame {
 protected:
  // Runs after the constructors of StrangeGame and NamelessGame, so it works on names and tables
  // that have already been changed.
  UnknownGame() {
    files_.Remove(std::string(kAircraftTraitsFile));
    ClearTables();
    RemoveNamesOfFiles();
    // The parts of the aim have other names than the title's data tell.
    for (const std::span<char> name : namesInData_) {
      // The second change gives these names back their old form in the data, while the layouts
      // keep the new one. The two no longer match.
      if (name.data() > At(0x820222B8) && name.data() < At(0x82024F3C)) ChangeName(name);
    }
  }
};
INSTANTIATE_TEST_SUITE_P(Ways, UnknownGame, testing::Values(0, 1));

TEST_P(UnknownGame, IsPlayedToTheRecords) { PlayToTheRecords(); }
TEST_P(UnknownGame, ShowsWhereThePlayerAimsAndHowFullTheGaugeIs) {
  ExpectToSeeAimAndGauge();
  // The opposite of what NamelessGame expects: without its names the aim stays unseen, and the
  // rest must still be drawn. After a failure the sprite isn't touched.
  EXPECT_TRUE(HasFatalFailure() || PlayerCurrent().aimSprite->isUnseen);
}

std::span<char> Fonts() {
  // The length is given because the text has zeros in it and would otherwise end at the first.
  constexpr std::string_view kFirstSizes("\0\x18\0\x38\0\x0C\0\x1C", 8);
  char* const fonts =
      &*std::ranges::search(Data(kDataSections[1]), kFirstSizes).begin() - offsetof(FontRecord, cellWidth);
  return {fonts, kFontCount * sizeof(FontRecord)};
}

/// What made games end before they began.
struct Oddity {
  // Also the name of the test, so it may have only letters and digits.
  const char* name;
  // Called from the constructor, when the sample's data are loaded and its files linked, but
  // before SetUp starts the title.
  void (*apply)(const GameFiles& files);
};
const Oddity kOddities[] = {
    {"CopiesOfTables", [](const GameFiles&) { std::ranges::copy(CopyTables(), At(0x82100000)); }},
    {"NoRecordedFlights",
     [](const GameFiles& files) {
       for (int i = 1; i <= 4; ++i) files.Remove("data/input000" + std::to_string(i) + ".bin");
     }},
    {"FilesInAFolder",
     [](const GameFiles& files) {
       const std::filesystem::path root = files.Path(""), folder = root / "media";
       std::filesystem::create_directory(folder);
       for (const auto& entry : std::filesystem::directory_iterator(root)) {
         // The new folder lies among the entries and can't be moved into itself.
         if (entry.path() != folder) std::filesystem::rename(entry, folder / entry.path().filename());
       }
     }},
    {"EffectsInAFolderOfTheirOwn",
     [](const GameFiles& files) {
       std::filesystem::create_directories(files.Path("effects"));
       for (const char* name : {"jets.bank", "game.bank", "game-streams.archive"}) {
         std::filesystem::rename(files.Path(std::string("streams/") + name),
                                 files.Path(std::string("effects/") + name));
       }
     }},
    {"FontsRightBeforeTheNamesOfPlaces",
     [](const GameFiles&) {
       const std::span<char> fonts = Fonts();
       // Ends exactly at 0x82537718. The originals are cleared only after the copy.
       std::ranges::copy(fonts, At(0x82537718 - uint32_t(fonts.size())));
       std::ranges::fill(fonts, '\0');
     }},
    {"FontsOfTwoLanguagesElsewhere",
     [](const GameFiles&) {
       const std::span<char> fonts = Fonts();
       for (const uint32_t place : {0x82120000u, 0x82121000u}) {
         std::ranges::copy(fonts, At(place));
         // Each copy gets its own address here, so the two aren't equal.
         static_cast<FontRecord*>(HostPointer(place))->unused20 = place;
       }
       std::ranges::fill(fonts, '\0');
     }},
    {"UnknownSignsInTheFirstRecords",
     [](const GameFiles&) {
       constexpr std::string_view kBest("ACE\0", 4);
       char* const entry = &*std::ranges::search(Data(kDataSections[0]), kBest).begin();
       reinterpret_cast<RecordEntry*>(entry)->codes[0] = 0xFE;
     }},
    {"ScreenEffectsThatDontCompile",
     [](const GameFiles&) {
       for (ScreenFxKindEntry& kind : screenFxKinds) {
         for (Ptr<const char>& source : kind.fragmentPrograms) {
           // Programs that are null stay null, so a kind has as many as before.
           if (source) source = kind.vertexProgram;
         }
       }
     }},
    {"ScreenEffectsThatCountRowsFromBelow",
     [](const GameFiles&) {
       char* place = At(0x82128000);
       for (ScreenFxKindEntry& kind : screenFxKinds) {
         if (!kind.vertexProgram) continue;
         std::string text = kind.vertexProgram.get();
         // Put before the last return, when the places in the pictures are already set: a height
         // of 0.25 becomes 0.75.
         text.insert(text.rfind("return"), "for (int i = 0; i < PICTURES; ++i) vertex.at[i].y = 1 - vertex.at[i].y; ");
         kind.vertexProgram = std::strcpy(place, text.c_str());
         // Counts the zero at the end, so the next text doesn't overwrite it.
         place += text.size() + 1;
       }
     }},
    {"ProgramsThatCantBeRead",
     [](const GameFiles& files) {
       const std::string name = "data/programs.arc", mark = "SHDR";
       const std::vector<uint8_t> bytes = rex::filesystem::ReadFile(files.Path(name));
       std::string archive(bytes.begin(), bytes.end());
       // The search may go on from the same place, since the mark there is already spoiled.
       for (size_t next = 0; (next = archive.find(mark, next)) != archive.npos;) archive[next] = 'X';
       // The name is a link to the sample's file, as in OddGame's constructor, so it has to go
       // before something is written.
       files.Remove(name);
       files.Write(name, archive);
     }},
    {"ProgramsThatArentThere", [](const GameFiles&) { resourceSetDescs[2].variantCount = 500; }},
    {"TextsOfAnotherName",
     [](const GameFiles&) {
       constexpr uint32_t kNameOfTexts = 0x820023D0;
       // The old name is copied away before it is overwritten.
       std::strcpy(At(0x82109000), At(kNameOfTexts));
       std::strcpy(At(kNameOfTexts), "nothing");
     }},
    {"NumbersOfNoBank",
     [](const GameFiles&) {
       constexpr uint32_t kImageBanksOfLayouts = 0x82008A44;
       reinterpret_cast<u32*>(At(kImageBanksOfLayouts))[7] = 200;
     }},
    {"TextsWhereNumbersAreWritten",
     [](const GameFiles&) {
       for (const uint32_t format : {0x820018C8, 0x820022A0}) std::strcpy(At(format), "%s");
     }},
    {"ScenesWithMoreFlagsAndLessCode",
     [](const GameFiles&) {
       constexpr uint32_t kScenes = 0x8252438C;
       constexpr uint16_t kUnread = 0xF032;
       for (SceneRowRecord& row : Data<SceneRowRecord>({kScenes, kScenes + kSceneLimit * sizeof(SceneRowRecord)})) {
         // Rows without a kind are unused and stay as they are.
         if (row.kind) row.flags |= kUnread;
       }
       sceneRoutines[1] = {};
     }},
    {"ControlsThatFollowAtOnce",
     [](const GameFiles&) {
       for (AreaParams& area : areaTable) area.lateralResponse = area.verticalResponse = 1;
     }},
    {"TrailsWithoutZoom",
     [](const GameFiles&) {
       std::ranges::fill(Data<u32>({0x84767070, 0x84767078}), 0);
     }},
    {"SpeedsInMetres",
     [](const GameFiles&) {
       for (AreaParams& area : areaTable) {
         // From kilometres an hour to metres a second: 1080 becomes 300.
         for (f32* const speed : {&area.slowSpeed, &area.cruiseSpeed, &area.fastSpeed}) *speed = *speed / 3.6f;
       }
     }},
};

// Plays the sample with one oddity, without a twin, so the test itself tells what has to be seen.
class OddGame : public SampleTitle, public testing::WithParamInterface<Oddity> {
 protected:
  OddGame() {
    for (const auto& entry : std::filesystem::recursive_directory_iterator(SampleGameFolder())) {
      if (!entry.is_regular_file()) continue;
      const std::filesystem::path file = files_.Path(std::filesystem::relative(entry.path(), SampleGameFolder()));
      std::filesystem::create_directories(file.parent_path());
      // Oddities rename and remove these links, and the sample's own files stay untouched.
      std::filesystem::create_symlink(entry.path(), file);
    }
    GetParam().apply(files_);
  }

  const GameFiles files_;
};
INSTANTIATE_TEST_SUITE_P(Strangers, OddGame, testing::ValuesIn(kOddities),
                         [](const auto& oddity) { return std::string(oddity.param.name); });

TEST_P(OddGame, ShowsItsMenuAndCanBePlayed) {
  ASSERT_TRUE(ReachTitleScreen());
  ASSERT_TRUE(ReachFlight());
  // Makes the title use a screen effect, so the oddities that change the effects' programs matter
  // for the picture.
  ScreenFxAdd(ScreenFxOf(kFxGlow, GlowParams{0.75f, {1, 1, 1}, 8, 8, 12}, 10));
  const auto isLit = [](int red, int green, int blue) { return red + green + blue > 120; };
  // More than half of the 1280 by 720 pixels have to be lit. A title whose effects fail could
  // otherwise show a black picture.
  EXPECT_GT(Look().Count(0, 0, kScreenWidth, kScreenHeight, isLit), kScreenWidth * kScreenHeight / 2);
  const auto isPale = [](int red, int green, int blue) { return std::min({red, green, blue}) > 120; };
  // The same frame again, without running another. Fewer than 4800 of the 48,000 pixels may be
  // pale.
  EXPECT_LT(Redraw().Count(800, 440, 1200, 560, isPale), 400 * 120 / 10) << "the sea";
  EXPECT_GT(SaveCopyRecordsOut().tables[0].entries[0].score, 0u) << "no records";
  EXPECT_TRUE(!FontGet(0).pages || !FontGet(0).pages->images.empty()) << "no letters";
  // Five metres a frame are 300 a second, or 1080 kilometres an hour, in whichever unit the
  // title's data give it.
  EXPECT_NEAR(PlayerGetSpeeds().cruise, 5, 0.1f) << "metres a frame";
  EXPECT_THAT(SoundTablesGet().bankFiles, testing::Each(testing::SizeIs(testing::Gt(0u)))) << "no effects";
  EXPECT_TRUE(SoundTablesGet().speechFile.ends_with("speech.pk")) << "no speech";
}

/// All that at once.
const Oddity kTogether{"Together", [](const GameFiles& files) {
                         // From the last to the first, so programs and effects are changed under
                         // their usual paths before FilesInAFolder moves everything.
                         for (const Oddity& oddity : kOddities | std::views::reverse) oddity.apply(files);
                       }};
class OddestGame : public OddGame {};
INSTANTIATE_TEST_SUITE_P(Strangers, OddestGame, testing::Values(kTogether));

TEST_P(OddestGame, IsPlayedToItsEnd) {
  ASSERT_TRUE(ReachTitleScreen());
  ASSERT_TRUE(ReachFlight());
  GamePilot pilot(keyboard(), 0);
  constexpr int kLongest = 20 * 60 * 60;
  // A failure in RunFrame doesn't leave this function, so the loop asks for it too.
  for (int frame = 0; GameStateGetStep() != kStepNone && !HasFatalFailure(); ++frame) {
    ASSERT_LT(frame, kLongest) << "it never ends: step " << GameStateGetStep();
    pilot.Act();
    RunFrame();
  }
}

}  // namespace
}  // namespace title
