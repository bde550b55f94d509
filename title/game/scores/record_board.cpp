/*
 * Runs a task that shows five rows of the records, either around the player's own place or as a
 * timed showcase that climbs the table. Task50Create copies the records into BoardWork, which
 * Update, Draw and Destroy share. FillRows only assigns entries to rows; UpdateRows then opens the
 * sprites of rows that have none, moves them and fades them. The showcase therefore steps its
 * phase before UpdateRows in each frame. Draw places labels and writing at a node of each row's
 * plate, so they follow its animation.
 */
#include "title/game/scores/record_board.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "title/engine/core/task_manager.h"
#include "title/engine/found/guess.h"
#include "title/engine/found/title_data.h"
#include "title/engine/math/color.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sprites/draw2d.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/sprites/pictures.h"
#include "title/engine/sprites/sprite_anim.h"
#include "title/engine/sprites/sprite_banks.h"
#include "title/engine/world/player_flight.h"
#include "title/game/cutscenes/scene_player.h"
#include "title/game/saves/save_block.h"
#include "title/game/scores/record_board_tables.h"
#include "title/game/scores/record_tables.h"
#include "title/game/session/game_state.h"

namespace title {
namespace {

constexpr int32_t kRowCount = 5, kNoEntry = -1;
const Constant<float> kLayer{0x82001998, 6}, kFigureLayer{0x82002828, 7};
const Constant<double> kPitch{0x82025548, 96};
// A scroll by one row of 96 takes 57 frames, as 56 steps of 1.7 reach only 95.2. A fade takes 16
// frames, and a slow one with 0.03 takes 34.
const Constant<float> kScrollStep{0x82025574, 1.7f}, kFadeStep{0x82025570, 0.0625f};
const Constant<double> kSlowFadeStep{0x82025568, 0.03};

const SpriteLabel kBack{0x82025558, "back"}, kRim{0x82025554, "rim"}, kBar{0x82025550, "bar"};
const SpriteLabel kTitles[] = {{0x8201F318, "title_1"}, {0x8201F320, "title_2"}};
const SpriteLabel kPlate{0x82025524, "plate"}, kMark{0x82025538, "you"}, kRowNode{0x82025580, "n_row"};
const SpriteLabel kShift{0x82025530, "shift_s"};

struct Row {
  int32_t entry;  ///< in the table; kNoEntry: the row isn't used
  bool isNew;     ///< it shows another entry than before
  Sprite plate, label, mark;
  // Keeps the closing animation from being started anew on each frame of a fade.
  bool isPlateClosing;
};

struct BoardWork {
  RecordArea records;
  bool isShowcase;
  int32_t table;
  bool showsBoth;  ///< the second table follows
  bool isStarted;
  int32_t framesLeft;

  Sprite back, rim, bar, title;
  Row rows[kRowCount];
  // The entries at the end of the last UpdateRows. ClearRows leaves them alone, which is how an
  // entry that has moved to another row is told from a new one.
  int32_t shownBefore[kRowCount];
  int32_t first, last;  ///< entries that are shown
  int32_t own;          ///< the player's
  // scroll is how far the rows have moved down, from 0 to just below the pitch; alpha applies to
  // all rows.
  float scroll, alpha;
  int32_t scrolledRows;

  enum class Phase { Waits, Scrolls, Fades, Clears, Shows, Holds } phase;
  int32_t part;  ///< of the showcase, from Shows on
};

float Pitch() { return float(std::ceil(kPitch)); }
/// The lowest row goes while the others move down.
float AlphaOf(const BoardWork& work, int32_t row) {
  // With a scroll of 48 out of 96 the lowest row has half the alpha of the others.
  return row == kRowCount - 1 ? (1 - work.scroll / Pitch()) * work.alpha : work.alpha;
}

void Show(Ptr<SpriteAnim>& sprite, uint32_t layout, const char* animation) {
  SpriteAnimSetup(sprite, {.flags = kSpriteLoops, .layout = layout, .layer = kLayer});
  SpriteAnimSetAnim(sprite, animation);
}

// Drops the sprites and isPlateClosing too, so the next UpdateRows opens each used row afresh.
void ClearRows(BoardWork& work) {
  for (Row& row : work.rows) row = {.entry = kNoEntry};
}

// Equal bounds show a single entry. Otherwise there are five rows from first on, and last only
// serves for the comparison. The window is pushed back into the table: -1 to 3 becomes 0 to 4.
// Rows beyond the window keep what they have, so they must be cleared beforehand.
void FillRows(BoardWork& work, int32_t first, int32_t last) {
  const int32_t lowest = kRecordCount - kRowCount;
  work.first = std::clamp(first, 0, first == last ? kRecordCount - 1 : lowest);
  work.last = first == last ? work.first : work.first + kRowCount - 1;
  for (int32_t i = 0; work.first + i <= work.last; ++i) work.rows[i].entry = work.first + i;
}

/// The table begins at the nearest place where all names are those of the layout. Null: it isn't known.
const char* NameOfPlace(int32_t entry) {
  // The lowest candidate is the table whose last name is also the last of boardPlaces. The search
  // starts at boardPlaces and goes back one pointer at a time.
  const Ptr<const char>* const last = boardPlaces.end() - kRecordCount;
  for (const Ptr<const char>* table = boardPlaces.begin(); table >= last; --table) {
    std::array<const char*, kRecordCount> names;
    std::transform(table, table + kRecordCount, names.begin(),
                   [](Ptr<const char> name) { return TextAt(name).data(); });
    // The test for null comes first, so SpriteBankHasAnimations is not asked about a list with
    // gaps. One wrong name rejects the whole candidate.
    if (std::ranges::count(names, nullptr) || !SpriteBankHasAnimations(kLayoutRanks, names)) continue;
    Guess("the names of places in the table of records", table);
    return names[entry];
  }
  return nullptr;
}

// An entry that is new on the board plays its opening; one that has only changed rows goes
// straight to idle, or each scroll would open all plates again. Without a name the label stays
// empty, and Draw writes the number of the place instead.
void OpenRow(BoardWork& work, int32_t number) {
  Row& row = work.rows[number];
  const auto play = [&](SpriteAnim* sprite) {
    if (row.isNew) {
      SpriteAnimPlaySegmentThen(sprite, kSpriteOpening, kSpriteIdle);
    } else {
      SpriteAnimPlaySegment(sprite, kSpriteIdle);
    }
  };
  Show(row.plate, kLayoutRecords, kPlate);
  // From the second scroll on, row 1 holds the entry that came in at the top with the scroll
  // before. Its plate enters the opening at kShift instead of starting in idle.
  if (!row.isNew && work.scrolledRows >= 2 && number == 1) {
    SpriteAnimPlaySegmentThen(row.plate, {kShift, kSpriteOpening.end}, kSpriteIdle);
  } else {
    play(row.plate);
  }
  if (const char* const name = NameOfPlace(row.entry)) {
    Show(row.label, kLayoutRanks, name);
    play(row.label);
  }
  if (!work.isShowcase && row.entry == work.own) Show(row.mark, kLayoutRecords, kMark);
}

void UpdateRows(BoardWork& work) {
  bool hasNew = false;
  for (int32_t i = 0; i < kRowCount; ++i) {
    Row& row = work.rows[i];
    if (row.entry == kNoEntry) continue;
    // Looks through all former rows, not just this one, because a scroll moves an entry to the
    // next row.
    row.isNew = !std::ranges::count(work.shownBefore, row.entry);
    hasNew |= row.isNew;
    const float alpha = AlphaOf(work, i);
    if (!row.plate) {
      OpenRow(work, i);
    } else if (alpha < 1 && !row.isPlateClosing) {
      // Any alpha below 1 starts this: the lowest row closes as soon as a scroll begins, and all
      // rows close when a fade does.
      SpriteAnimClose(row.plate);
      row.isPlateClosing = true;
    }
    // Row 2 at a scroll of 34 stands at 2 * 96 + 34 = 226.
    const Vec3 position{0, std::fma(Pitch(), float(i), work.scroll), 0};
    SpriteAnimSetPosition(row.plate, position);
    SpriteAnimSetPosition(row.mark, position);
    SpriteAnimSetAlpha(row.label, alpha);
    for (SpriteAnim* const sprite : {row.plate.get(), row.mark.get(), row.label.get()}) SpriteAnimUpdate(sprite);
  }
  // One sound for the frame, however many rows are new.
  if (hasNew) SndPlay(kSoundRecordNew);
  // Unused rows are stored as kNoEntry, so after a frame with cleared rows each entry counts as
  // new again.
  std::ranges::transform(work.rows, work.shownBefore, &Row::entry);
}

/// The frames and the heading.
void OpenBoard(BoardWork& work) {
  for (const auto& [sprite, animation] : {std::pair{&work.bar, kBar}, std::pair{&work.title, kTitles[work.table]}}) {
    Show(*sprite, kLayoutRecords, animation);
    SpriteAnimPlaySegmentThen(*sprite, kSpriteOpening, kSpriteIdle);
  }
}

// The player's entry stands in the middle row unless it is near an end of the table: with own = 0
// the rows show 0 to 4, and the player is in the top one.
void StartRankView(BoardWork& work) {
  work.framesLeft = 300;
  work.own = ScoreGetRank(PlayerGetIndex());
  for (const auto& [sprite, animation] : {std::pair{&work.back, kBack}, std::pair{&work.rim, kRim}}) {
    SpriteAnimSetup(*sprite, {.layout = kLayoutRecords, .layer = kLayer});
    SpriteAnimSetAnim(*sprite, animation);
  }
  OpenBoard(work);
  FillRows(work, work.own - 2, work.own + 2);
  SndPlay(kSoundRecordsOpen);
}

// The showcase: the last entries, then up the table, then the best three one after the other, then the first ones.

constexpr int32_t kShowcaseFrames = 2800, kScrollStart = 2680, kScrollEnd = 1900;  // frames that are left
// Scrolling stops once the top row shows entry 3, which keeps the best three for their own parts.
constexpr int32_t kHighestRow = 4;

struct ShowcasePart {
  int32_t first, last;
  int32_t start, end;  ///< frames that are left
  Sound sound;
  bool fadesSlowly = false;
};
// Each part starts after the one before has faded: the slow fade from 1600 is over at 1567, well
// before 1560. The end of the last part lies below 0 and isn't reached before the time is up, so
// part stays within the array.
constexpr ShowcasePart kParts[] = {{2, 2, 1800, 1600, kSoundRecordThird, true},
                                   {1, 1, 1560, 1240, kSoundRecordSecond},
                                   {0, 0, 1200, 640, kSoundRecordFirst},
                                   {0, kRowCount - 1, 400, -1, kSoundRecordAll}};

// Leaves rows, scroll, alpha and scrolledRows as they are; Update resets them before the second
// table. Destroy sets the flag to true again.
void StartShowcase(BoardWork& work) {
  work.framesLeft = kShowcaseFrames;
  Task39Start(work.table ? kPairRecordsScene : kSoloRecordsScene);
  Task39SetFlag200(false);
  OpenBoard(work);
  work.phase = BoardWork::Phase::Waits;
  work.part = 0;
  FillRows(work, kRecordCount - kRowCount, kRecordCount - 1);
}

void Scroll(BoardWork& work) {
  if (work.first < kHighestRow) return;
  work.scroll += kScrollStep;
  if (work.scroll < Pitch()) return;
  // The rows are refilled one entry higher just as the scroll returns to 0, so each entry stays
  // where it was on the screen, now one row further down. shownBefore still knows them, and only
  // the top one is new.
  ++work.scrolledRows;
  work.scroll = 0;
  ClearRows(work);
  FillRows(work, work.first - 1, work.last - 1);
}

/// Whether nothing is left to see.
bool Fade(BoardWork& work, float step) {
  work.alpha = std::max(work.alpha - step, 0.f);
  return work.alpha == 0;
}

// Phases go from Waits to Clears once, then round through Clears, Shows and Holds for each part.
// part has no effect before Shows.
void StepShowcase(BoardWork& work) {
  using enum BoardWork::Phase;
  const ShowcasePart& part = kParts[work.part];
  switch (work.phase) {
    case Waits:
      // An exact comparison will do, as framesLeft falls by one with each update and can't skip a
      // value.
      if (work.framesLeft == kScrollStart) work.phase = Scrolls;
      return;
    case Scrolls:
      Scroll(work);
      if (work.framesLeft == kScrollEnd) work.phase = Fades;
      return;
    case Fades:
      if (Fade(work, kFadeStep)) work.phase = Clears;
      return;
    // Takes a frame of its own, in which UpdateRows sees no rows and forgets the last entries.
    // Otherwise entry 0, shown alone and then among the first five, wouldn't open as new the
    // second time.
    case Clears:
      ClearRows(work);
      work.alpha = 1;
      work.phase = Shows;
      return;
    case Shows:
      if (work.framesLeft > part.start) return;
      FillRows(work, part.first, part.last);
      SndPlay(part.sound);
      work.phase = Holds;
      return;
    case Holds:
      // The fade isn't touched before the part's end, because the first test cuts the second one
      // off.
      if (work.framesLeft > part.end || !Fade(work, part.fadesSlowly ? float(kSlowFadeStep) : float{kFadeStep})) return;
      ++work.part;
      work.phase = Clears;
  }
}

void Update(BoardWork* work) {
  --work->framesLeft;
  if (!work->isStarted) {
    work->isStarted = true;
    if (work->isShowcase) {
      StartShowcase(*work);
    } else {
      StartRankView(*work);
    }
  } else if (work->isShowcase && work->showsBoth && work->table == 0 && work->framesLeft <= 0) {
    // StartShowcase sets framesLeft anew, so the task doesn't end below but runs the same course
    // for the second table.
    ClearRows(*work);
    work->table = 1;
    work->scroll = 0;
    work->alpha = 1;
    work->scrolledRows = 0;
    StartShowcase(*work);
  }
  for (SpriteAnim* const sprite : {work->back.get(), work->rim.get(), work->bar.get(), work->title.get()})
    SpriteAnimUpdate(sprite);
  // Must come before UpdateRows, so that rows filled in this step are opened in the same frame.
  if (work->isShowcase) StepShowcase(*work);
  UpdateRows(*work);
  if (work->framesLeft > 0) return;
  GameStateCountIfRequested(kStepRanking);
  TaskKillCurrent();
}

void Destroy(BoardWork* work) {
  if (work->isShowcase) Task39SetFlag200(true);
}

// What is written on a row, from a point of its plate on.

const Constant<float> kWritingEnd{0x820255BC, 37}, kWritingStart{0x82002378, 27}, kWritingStep{0x82008C14, 0.1f};

/// It comes when the plate has come.
float WritingAlpha(const SpriteAnim* plate) {
  const float frame = SpriteAnimGetFrame(plate);
  // Frame 27 gives 0, frame 32 gives 0.5, and from frame 37 on it is 1.
  return frame < kWritingEnd ? std::max(frame - kWritingStart, 0.f) * kWritingStep : 1;
}

// Adds the offsets of one row to its node and gives everything the same alpha. It keeps a
// reference to the node, so it mustn't outlive it; Draw makes a new one for each row.
class RowWriter {
 public:
  RowWriter(const SpriteNode& node, float alpha) : node_(node), color_(WhiteWithAlpha(alpha)) {}

  void Picture(uint32_t image, float x, float y) const {
    if (image) Draw2D(Element(image, x, y));
  }
  void Number(uint32_t value, const char* format, int32_t spacing, const u32* digits, float x, float y) const {
    Draw2DAttr attr = Element(0, x, y);
    Draw2DNumber(attr, int32_t(value), format, spacing, digits);
  }
  void Name(const char* name, const Static<u32[kBoardCharacters]>& letters, float step, float x, float y) const {
    constexpr int kLength = 3;
    for (int i = 0; i < kLength && name[i]; ++i) {
      // A character that isn't found gives index 55, which is cut to 54, the space. A name ends at
      // three letters or at its first zero.
      const auto found = std::ranges::find(boardCharacters, name[i]) - boardCharacters.begin();
      Picture(letters[std::min<int64_t>(found, kBoardCharacters - 1)], x + float(i) * step, y);
    }
  }
  void Aircraft(uint8_t style, float x, float y) const {
    // The low four bits are the aircraft, the high four its colors: 0x21 is aircraft 1 in colors
    // 2. Values outside the table draw nothing.
    const int aircraft = style & 0xF, colors = style >> 4;
    if (aircraft < 3 && colors < 4) Picture(boardAircraftImages[aircraft][colors], x, y);
  }

 private:
  Draw2DAttr Element(uint32_t image, float x, float y) const {
    return {.image = image,
            .color = color_,
            .position = {node_.x + x, node_.y + y},
            .flags = kDraw2DAnchorTopLeft,
            .layer = kFigureLayer};
  }

  const SpriteNode& node_;
  uint32_t color_;
};

const Constant<float> kSoloStep{0x82002378, 27}, kSoloX{0x820255A4, 132}, kSoloY{0x820255A8, 20};
const Constant<float> kSoloAircraftX{0x820255C8, 138}, kSoloAircraftY{0x82008BA8, 60};

void WriteSoloName(const RowWriter& writer, const RecordEntry& entry) {
  writer.Name(entry.names[0], boardLetters, kSoloStep, kSoloX, kSoloY);
  writer.Aircraft(entry.styles[0], kSoloAircraftX, kSoloAircraftY);
}

const Constant<float> kPairStep{0x820255AC, 22};
const Constant<float> kPairNameX[] = {{0x820255B0, 148}, {0x820255A0, 152}},
                      kPairNameY[] = {{0x82025598, 11}, {0x8202559C, 46}};
const Constant<float> kPairAircraftX{0x820255B4, 142}, kPairAircraftY{0x820255B8, 16.5f},
    kPairAircraftStepX{0x820030BC, 64}, kPairAircraftStepY{0x82001798, 13};
const Constant<float> kPairX{0x820255C0, 118}, kPairY{0x820255C4, 26};

void WritePairNames(const RowWriter& writer, const RecordEntry& entry) {
  for (int i = 0; i < 2; ++i) {
    writer.Name(entry.names[i], smallBoardLetters, kPairStep, kPairNameX[i], kPairNameY[i]);
    writer.Aircraft(entry.styles[i], kPairAircraftX + float(i) * kPairAircraftStepX,
                    kPairAircraftY + float(i) * kPairAircraftStepY);
  }
  writer.Picture(kPicturePair, kPairX, kPairY);
}

const Constant<float> kScoreX{0x8202557C, 520}, kScoreY{0x82025578, 36};
const Constant<float> kKillsX{0x8202558C, 760}, kKillsY{0x82025590, 38};
const Constant<float> kResultX{0x82025594, 552}, kResultStep{0x820255AC, 22}, kResultGap{0x82001998, 6};

constexpr int32_t kScoreSpacing = -28, kKillsSpacing = -23;

void WriteRow(const RowWriter& writer, const RecordEntry& entry, int32_t table) {
  // A score of 0 alone doesn't make an entry empty; the first name must be missing too.
  if (!entry.score && !entry.names[0][0]) return;  // nobody is there yet
  if (table) {
    WritePairNames(writer, entry);
  } else {
    WriteSoloName(writer, entry);
  }
  // The last digit is written as 0: 12345 becomes 12340.
  writer.Number(entry.score / 10 * 10, kScoreFormat, kScoreSpacing, boardScoreDigits.begin(), kScoreX, kScoreY);
  writer.Number(entry.kills, kNumberFormat, kKillsSpacing, boardKillDigits.begin(), kKillsX, kKillsY);
  for (int i = 0; i < kResultCodeCount; ++i) {
    // A code without a picture leaves its place blank; the others don't move up.
    if (entry.codes[i] >= boardResultImages.size()) continue;
    // The fourth code and later ones stand 6 further right: the fourth is at 552 + 3 * 22 + 6 =
    // 624.
    const float gap = i >= 3 ? float{kResultGap} : 0;
    writer.Picture(boardResultImages[entry.codes[i]], kResultX + float(i) * kResultStep + gap, kScoreY);
  }
}

/// Plainly, before the name.
void WritePlace(const RowWriter& writer, int32_t entry) {
  writer.Number(uint32_t(entry + 1), kNumberFormat, kKillsSpacing, boardKillDigits.begin(), kSoloX / 2, kKillsY);
}

void Draw(BoardWork* work) {
  for (SpriteAnim* const sprite : {work->back.get(), work->rim.get(), work->bar.get(), work->title.get()})
    SpriteAnimDraw(sprite);
  for (int32_t i = 0; i < kRowCount; ++i) {
    const Row& row = work->rows[i];
    if (row.entry == kNoEntry) continue;
    SpriteAnimDraw(row.plate);
    const SpriteNode* const node = SpriteAnimFindNodePos(row.plate, kRowNode);
    // Without the node there is nothing to place the writing by, so this row shows its plate only.
    if (!node) continue;
    SpriteAnimSetPosition(row.label, {node->x, node->y, 0});
    SpriteAnimDraw(row.mark);
    SpriteAnimDraw(row.label);
    // Both fades apply: that of the row, and that of writing which waits for its plate.
    const RowWriter writer(*node, AlphaOf(*work, i) * WritingAlpha(row.plate));
    if (!row.label) WritePlace(writer, row.entry);
    WriteRow(writer, work->records.tables[work->table].entries[row.entry], work->table);
  }
}

}  // namespace

void RecordBoardPrepare() {
  for (const int32_t scene : {kSoloRecordsScene, kPairRecordsScene}) ScenePrepare(scene);
}

// Variants 0 and 1 show the player's place in the first or second table; 2 and 3 are showcases
// that begin with the first table, and 3 goes on to the second. Other values create nothing.
void Task50Create(int32_t variant) {
  enum { kSoloView, kPairView, kSoloShowcase, kBothShowcase, kVariants };
  if (variant < 0 || variant >= kVariants) return;
  auto* const work = TaskGetWork<BoardWork>(TaskCreateById<BoardWork>(
      TaskId::RecordBoard, TaskClass::Game, {.update = Update, .destroy = Destroy, .draw = Draw}));
  if (!work) return;
  // The records are copied once, so later changes to them don't show on an open board.
  work->records = SaveCopyRecordsOut();
  work->isShowcase = variant >= kSoloShowcase;
  work->table = variant == kPairView;
  work->showsBoth = variant == kBothShowcase;
  work->alpha = 1;
  // Needed because 0 is a valid entry, the best one, and would count as used or as shown before.
  for (Row& row : work->rows) row.entry = kNoEntry;
  std::ranges::fill(work->shownBefore, kNoEntry);
}

bool Task50IsAlive() { return TaskIsAliveById(TaskId::RecordBoard); }
void Task50Kill() { TaskKill(TaskFindById(TaskId::RecordBoard)); }

}  // namespace title
