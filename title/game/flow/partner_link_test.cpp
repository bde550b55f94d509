// What two machines tell each other, and two titles, each in a process of its own, that play a game together.
#include "title/game/flow/partner_link.h"

#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <array>
#include <cstring>
#include <map>
#include <numeric>
#include <random>
#include <string>

#include "title/engine/core/pause.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/player/player.h"
#include "title/game/saves/save_block.h"
#include "title/game/scores/record_board.h"
#include "title/game/scores/record_tables.h"
#include "title/game/session/record_sync.h"
#include "title/game/session/stats_exchange.h"
#include "title/game/stages/stage_progress.h"
#include "title/game/stages/stage_task_work.h"
#include "title/game/stages/stage_work.h"
#include "title/game/weapons/shots.h"

namespace title {
namespace {

/// What one machine tells another, without the titles around it.
class PartnerLink : public testing::Test {
 protected:
  // The player under test has index 0, so what the partner tells ends up in record 1. The
  // destructor parts them again, because the session outlives a test.
  PartnerLink() {
    PlayerRecordsInit(0);
    PartnerJoin();
  }
  ~PartnerLink() { PartnerLeave(); }

  // With these bits the partner isn't alone, and his figures are taken too.
  static constexpr uint32_t kPlays = kPartnerBeginsGame | kPartnerCanPlay | kPartnerPlays;
};

TEST_F(PartnerLink, TellsHowThePlayerFlies) {
  PlayerRecord& player = PlayerCurrent();
  player.controlLateral = 0.5f;
  player.controlThird = 1;
  player.shield = 70;
  player.stock = 2;
  // The machine takes its own message, so its player's flight comes back as the partner's.
  PartnerLinkTake(PartnerLinkTell(), true);
  const PartnerFlight& flight = PartnerGetFlight();
  EXPECT_EQ(flight.stick.x, 0.5f);
  EXPECT_EQ(flight.stick.z, -1) << "as the stick that makes it fast";
  EXPECT_EQ(flight.shield, 70);
  EXPECT_EQ(flight.stock, 2);
}

TEST_F(PartnerLink, AnswersWhatThePartnerAsks) {
  // Gives the questions the numbers 100, 101 and so on. 106 is then the seventh of them, the one
  // that the losses answer.
  std::iota(counterQuestions.begin(), counterQuestions.end(), 100);
  PlayerCurrent().score.losses = 5;
  PartnerLinkTake({.question = 106}, true);
  const PartnerMessage message = PartnerLinkTell();
  EXPECT_EQ(message.answered, 106);
  EXPECT_EQ(message.answer, 5u);
}

TEST_F(PartnerLink, KnowsWhetherThePartnerStillPlays) {
  // The last case lacks kPartnerCanPlay. All messages carry stamp 0, which is never late after
  // another 0, so each case replaces the one before.
  const std::pair<uint32_t, bool> cases[] = {
      {0, false}, {kPlays, true}, {kPlays | kPartnerGameOver, false}, {kPartnerBeginsGame | kPartnerPlays, false}};
  for (const auto& [announced, plays] : cases) {
    PartnerLinkTake({.announced = announced}, true);
    EXPECT_EQ(!GameStateCheckTask31Any(), plays) << announced;
  }
}

TEST_F(PartnerLink, KeepsTheLatestFiguresWithinTheirLimits) {
  const ScoreRecord& partners = PlayerGetSubRecord(1);
  PartnerLinkTake({.announced = kPlays, .flight = {.stamp = 20}, .scores = {.total = UINT32_MAX, .kills = 50'000}},
                  true);
  EXPECT_EQ(partners.total, kMostPoints);
  EXPECT_EQ(partners.kills, kMaxKills);
  PartnerLinkTake({.announced = kPlays, .flight = {.stamp = 19}, .scores = {.total = 10}}, true);
  EXPECT_EQ(partners.total, kMostPoints) << "an older message";
  PartnerLinkTake({.announced = kPlays, .flight = {.stamp = 21}, .scores = {.total = 10}}, true);
  EXPECT_EQ(partners.total, 10u);
  // The message with the wrong stamp is taken as well and sets the total to 0, so the 20 below can
  // only come from the last one.
  PartnerLinkTake({.announced = kPlays, .flight = {.stamp = 1'000'000}}, true);
  PartnerLinkTake({.announced = kPlays, .flight = {.stamp = 22}, .scores = {.total = 20}}, true);
  EXPECT_EQ(partners.total, 20u) << "one wrong stamp makes no other message late";
}

// Holds the number of the socket that the second process inherits. That it is set at all tells a
// process that it is the second one.
constexpr const char* kSocket = "PARTNERS_SOCKET";

// Two processes run the same test body and part ways where it asks for leads_. Frame runs one
// frame and swaps one packet, so neither title can finish a frame before the other has sent its
// own. A wait on one side therefore needs the other side to go on calling Frame. Meet brings both
// to the same point, so both have to call it equally often.
class TwoTitles : public SampleTitle {
 protected:
  /// The first title starts the second one, which runs the same test.
  TwoTitles() {
    if (!leads_) {
      socket_ = std::atoi(std::getenv(kSocket));
      return;
    }
    int sockets[2];
    // This kind of socket keeps the borders between packets, so one recv yields one whole Packet.
    EXPECT_EQ(socketpair(AF_UNIX, SOCK_SEQPACKET, 0, sockets), 0);
    socket_ = sockets[0];
    // The child takes its environment at the spawn, so the variable is set before it. It is
    // removed afterwards, or the next test's fixture in this process would take itself for the
    // second title.
    setenv(kSocket, std::to_string(sockets[1]).c_str(), true);
    std::string program = std::filesystem::read_symlink("/proc/self/exe"), filter = "--gtest_filter=TwoTitles.";
    filter += testing::UnitTest::GetInstance()->current_test_info()->name();
    char* const arguments[] = {program.data(), filter.data(), nullptr};
    EXPECT_EQ(posix_spawn(&partner_, program.c_str(), nullptr, nullptr, arguments, environ), 0);
    unsetenv(kSocket);
    // With this copy closed, recv in the first title returns 0 once the partner's process has
    // ended, instead of waiting forever.
    close(sockets[1]);
  }
  ~TwoTitles() override {
    close(socket_);
    if (!leads_) return;
    // Starts as a failure, so that the test also fails if waitpid has no process to wait for.
    int status = 1;
    waitpid(partner_, &status, 0);
    EXPECT_EQ(status, 0) << "the partner's title has failed";
  }

  // Goes over the line as plain bytes, which works because both ends are the same program. Besides
  // the message it carries what the tests compare, so that the comparison doesn't depend on the
  // link under test.
  struct Packet {
    PartnerMessage message;
    // Of the test.
    int station = 0;  ///< what the title has come to
    RecordEntry record{};
    std::array<uint32_t, 2> stageScores{};
    int32_t destroyed = 0;  ///< an entry of the stage
  };
  void Frame() {
    // A full shield in each frame keeps the player in the game, however long the test takes.
    PlayerCurrent().shield = +PlayerCurrent().shieldMax;
    if (StageRecInPlay() && !GameStateTestFlag30()) ScoreAddPoints(own_, 10);
    // The scores are noted in the one frame in which the result begins, and compared at the end
    // with those that the partner saw.
    const bool wasOver = StageRecResultActive();
    RunFrame();
    if (StageRecResultActive() && !wasOver) stageScores_ = {ScoreRoundedTens(0), ScoreRoundedTens(1)};
    const Packet own{PartnerLinkTell(), station_, record_, stageScores_, destroyed_};
    // Both sides send first and receive afterwards. The other way round, each would wait for the
    // other. MSG_NOSIGNAL makes a lost partner a failed check rather than a signal that ends the
    // process.
    ASSERT_EQ(send(socket_, &own, sizeof own, MSG_NOSIGNAL), ssize_t(sizeof own));
    ASSERT_EQ(recv(socket_, &partners_, sizeof partners_, 0), ssize_t(sizeof partners_)) << "the partner has gone";
    // The bad line delays the title's message alone. The test's own fields in partners_ are read
    // as they arrive, so Meet works on a bad line too.
    if (isLineBad_) {
      TakeLate(partners_.message);
    } else {
      PartnerLinkTake(partners_.message, leads_);
    }
  }
  template <class Holds>
  bool Until(Holds holds, SDL_Scancode key = SDL_SCANCODE_UNKNOWN) {
    // Gives up after 7200 frames, two minutes at sixty a second, or as soon as a fatal check in
    // Frame has failed.
    for (int frame = 0; frame < 2 * 60 * 60 && !HasFatalFailure(); ++frame) {
      // Presses the key for one frame in thirty. When the condition holds, this call releases the
      // key before the next line returns.
      if (key != SDL_SCANCODE_UNKNOWN) Hold(key, frame % 30 == 0 && !holds());
      if (holds()) return true;
      Frame();
    }
    return false;
  }
  /// Both titles have come so far.
  bool Meet() {
    ++station_;
    // Needed even if the partner is already there: Until returns without a frame when its
    // condition holds, and the partner would never hear of this station.
    Frame();
    // The partner may already be further on, hence the >=.
    return Until([this] { return partners_.station >= station_; });
  }

  bool ReachTitleScreen() {
    if (!SampleTitle::ReachTitleScreen()) return false;
    // Tells the title which of the two players is its own, before a game begins.
    PlayerRecordsInit(own_);
    return true;
  }
  bool ComeIntoTheStage() {
    // Confirms its way through the menus until play begins, then asks for a stop in each frame
    // until the stage itself is in play.
    return Until([] { return GameStateGetStep() == kStepPlay; }, kConfirm) && Until([] {
             Task39RequestStop();
             return StageRecInPlay();
           });
  }
  void Tap(SDL_Scancode key) {
    // One frame with the key down and one with it up, so that a second tap of the same key is a
    // new press.
    for (const bool down : {true, false}) {
      Hold(key, down);
      Frame();
    }
  }
  /// What the first player destroys is gone for both.
  void Destroy();
  /// The first player ends each stage, and the last one with its event. Then they enter their names, and see the table
  /// of records.
  void PlayToTheEnd();
  /// Both tables have the same one.
  void CompareRecords();

  const bool leads_ = !std::getenv(kSocket);
  const int own_ = leads_ ? 0 : 1, other_ = 1 - own_;
  bool isLineBad_ = false;
  RecordEntry record_{};  ///< of the game, at its end
  Packet partners_;

 private:
  /// Messages come late, in any order, some twice and some never.
  void TakeLate(const PartnerMessage& message) {
    // Three messages in four go out once. The rest go out never, once or twice, so about one in
    // twelve is lost and one in twelve doubled.
    for (int copies = random_() % 4 ? 1 : random_() % 3; copies > 0; --copies) {
      // A message is underway for 1 to 20 frames. One sent in frame 5 that takes 12 arrives in
      // frame 17, after one sent in frame 8 that takes 3.
      underway_.emplace(frame_ + 1 + random_() % 20, message);
    }
    // The map is ordered by arrival, so its first entry is the next one due, and several may be
    // taken in one frame.
    for (; !underway_.empty() && underway_.begin()->first <= frame_; underway_.erase(underway_.begin())) {
      PartnerLinkTake(underway_.begin()->second, leads_);
    }
    ++frame_;
  }

  int socket_;
  pid_t partner_ = 0;
  std::array<uint32_t, 2> stageScores_{};  ///< as the last result shows them
  int32_t destroyed_ = 0;
  int station_ = 0;
  std::multimap<int, PartnerMessage> underway_;  ///< by the frames in which they arrive
  int frame_ = 0;
  // The fixed seed gives the same delays in each run.
  std::minstd_rand random_{1};
};

void TwoTitles::Destroy() {
  const auto isThere = [](const StageWorldEntry& entry) {
    return entry.kind == kDrone && entry.flags & kEntryHasMatrix && !(entry.flags & kEntryRemoved);
  };
  if (leads_) {
    StageWorldEntry* target = nullptr;
    ASSERT_TRUE(Until([&] {
      const auto found = std::ranges::find_if(StageTaskGetWork()->entries, isThere);
      if (found != StageTaskGetWork()->entries.end()) target = &*found;
      return target;
    }));
    // One hit is now enough, and the shot below starts at the target itself.
    target->remaining = 1;
    destroyed_ = target->id;
    Task22Spawn({.player = own_,
                 .kind = kShotGun,
                 .classes = kFirstPlayerShot,
                 .position = target->position,
                 .direction = {0, 0, -1}});
  }
  ASSERT_TRUE(Until([this] {
    // The second title learns the number from the packet. 0 means that nothing has been destroyed
    // yet, so it goes on waiting.
    const int32_t id = leads_ ? destroyed_ : partners_.destroyed;
    return id && StageObjStateGet(*StageTaskGetWork(), id).isGone && !StageWorldFind(id);
  }));
}

void TwoTitles::PlayToTheEnd() {
  while (!GameStateTestFlag30()) {
    ASSERT_TRUE(Until(StageRecInPlay));
    // The table ends with a key of -1, so the stage before that row is the last one.
    const bool isLast = stageTable[GameStateGetRoute() + 1].key == -1;
    if (isLast) {
      Task8StartEvent(kFleeingEvent << 16, 0);
      // Both machines start the event themselves. The frames give it time to run on both before
      // the first player ends the stage.
      for (int frame = 0; frame < 60; ++frame) Frame();
    }
    if (leads_) {
      // One more kill in the last stage wins the event, which the check after the loop relies on.
      StageTaskGetWork()->kills.byAnybody += isLast;
      StageSetFlag7();
    }
    // The route changes when the next stage begins. After the last stage it doesn't, and flag 30
    // ends the wait.
    const int32_t step = GameStateGetRoute();
    ASSERT_TRUE(Until([=] { return GameStateGetRoute() != step || GameStateTestFlag30(); }));
  }
  EXPECT_EQ(StageRecGetWord48(), 2) << "the last event was won";
  // The second player sees his ending, and the first one waits for his name.
  ASSERT_TRUE(Until([this] {
    if (leads_) Task39RequestStop();
    return GameStateGetStep() == kStepNameEntry;
  }));
  for (int frame = 0; frame < 240; ++frame) Frame();  // the letters appear
  if (!leads_) {
    // The second player picks another letter than the first. Otherwise both names could be the
    // same, and CompareRecords couldn't tell their order.
    for (const SDL_Scancode key : {SDL_SCANCODE_RIGHT, SDL_SCANCODE_RIGHT, kConfirm}) Tap(key);
  }
  ASSERT_TRUE(Until([] { return GameStateGetStep() == kStepRanking; }, kStart));
  ASSERT_TRUE(Until([] { return TaskIsAliveById(TaskId::RecordBoard); }));

  // A score that isn't in the table may have a negative rank. The first entry is taken then, and
  // the comparison shows the difference.
  record_ = SaveCopyRecordsOut().tables[1].entries[std::max(ScoreGetRank(own_), 0)];
}

void TwoTitles::CompareRecords() {
  // Both set record_ before this meeting, so afterwards partners_ holds the other machine's final
  // record.
  ASSERT_TRUE(Meet());
  EXPECT_EQ(stageScores_, partners_.stageScores) << "the players see the same result";
  EXPECT_EQ(record_.score, ScoreRoundedTensPlayer(0) + ScoreRoundedTensPlayer(1));
  EXPECT_EQ(record_.playerCount, 2);
  // The names stand in the order of the scores. With equal scores the first player comes first.
  const int better = ScoreRoundedTensPlayer(1) > ScoreRoundedTensPlayer(0);
  EXPECT_STREQ(record_.names[0], PlayerGetName(better));
  EXPECT_STREQ(record_.names[1], PlayerGetName(1 - better));
  EXPECT_STRNE(record_.names[0], record_.names[1]);
  EXPECT_EQ(std::memcmp(&record_, &partners_.record, sizeof record_), 0) << "the other machine has another one";
}

TEST_F(TwoTitles, PlayAGameTogetherAndKeepTheSameRecord) {
  constexpr uint32_t kPoints[] = {4'000'000, 3'000'000};
  // More than both players reach together, about 7'000'000, so the new record has to take the
  // second place, rank 1.
  constexpr uint32_t kOldRecord = 9'900'000;
  ASSERT_TRUE(ReachTitleScreen());
  ASSERT_TRUE(ReachStep(kStepSelect));
  // Only the first machine has the old record. If the second one shows it at the end, it came over
  // the line.
  if (leads_) {
    RecordArea records = SaveCopyRecordsOut();
    records.tables[1].entries[0] = {.names = {"OLD", "PAIR"}, .score = kOldRecord, .playerCount = 2};
    SaveCopyRecordsIn(records);
  }
  const RecordTable solo = SaveCopyRecordsOut().tables[0];
  PartnerJoin();
  ASSERT_TRUE(Meet());
  if (leads_) RecordSyncAnnounce();

  ASSERT_TRUE(ComeIntoTheStage());
  ASSERT_TRUE(Meet());
  EXPECT_TRUE(GameStateCheckTask31Gate());
  EXPECT_FALSE(GameStateCheckTask31Any());

  // The first player ends the stage, and chooses the way for both.
  ScoreAddPoints(own_, kPoints[own_]);
  ASSERT_TRUE(Meet());
  const ScoreRecord& partners = PlayerGetSubRecord(other_);
  // At least, not exactly, because Frame adds ten points per frame while a stage is in play.
  EXPECT_GE(partners.stageScore, kPoints[other_]);
  if (leads_) StageSetFlag7();
  ASSERT_TRUE(Until([] { return stageRecord.choice.isOpen; }));
  EXPECT_EQ(stageRecord.choice.isPlayers, leads_);
  Frame();
  if (leads_) Hold(SDL_SCANCODE_RIGHT);
  // The second title presses nothing and still has to see the way change.
  ASSERT_TRUE(Until([] { return stageRecord.choice.way == 1; }));
  if (leads_) Hold(SDL_SCANCODE_RIGHT, false);
  // Only the first player confirms, and the second one's route has to follow.
  ASSERT_TRUE(Until([] { return GameStateGetRoute() == 1; }, leads_ ? kConfirm : SDL_SCANCODE_UNKNOWN));
  EXPECT_EQ(GameStateGetStage(), kCanyonStage);
  EXPECT_EQ(partners.stageWins, 0u) << "only his own machine counts that";

  PlayToTheEnd();
  CompareRecords();
  const RecordArea records = SaveCopyRecordsOut();
  EXPECT_EQ(records.tables[1].entries[0].score, kOldRecord) << "the records were exchanged";
  EXPECT_EQ(ScoreGetRank(own_), 1);
  EXPECT_EQ(std::memcmp(&records.tables[0], &solo, sizeof solo), 0) << "the table of one player";

  ASSERT_TRUE(TaskIsAliveById(TaskId::RecordBoard));
  const auto look = [this] {
    RunFrames(100);
    return LookAtTask(TaskFindById(TaskId::RecordBoard)).pixels;
  };
  const auto shown = look();
  const auto countOthers = [&](int32_t table) {
    Task50Create(table);
    const auto board = look();
    // Counts the pixels that differ between the board shown after the game and a board of the
    // given table.
    return std::inner_product(shown.begin(), shown.end(), board.begin(), 0, std::plus(), std::not_equal_to());
  };
  EXPECT_LT(countOthers(1), countOthers(0)) << "the players see the table of pairs";
}

TEST_F(TwoTitles, MeetInTheMiddleOfAGameOnABadLine) {
  constexpr int32_t kIcons = 3;
  ASSERT_TRUE(ReachTitleScreen());
  // Plays with RunFrame and RunUntil, not with Frame, because the partner doesn't answer yet and
  // recv would wait for him.
  if (leads_) {  // and has come to the second stage
    ASSERT_TRUE(ReachFlight());
    StageSetFlag7();
    ASSERT_TRUE(RunUntil([] { return stageRecord.choice.isOpen; }));
    RunFrame();
    Hold(SDL_SCANCODE_RIGHT);
    ASSERT_TRUE(RunUntil([] { return GameStateGetRoute() == 1; }));
    Hold(SDL_SCANCODE_RIGHT, false);
    ASSERT_TRUE(RunUntil(StageRecInPlay));
    GameStateSetLevel(kIcons);
    StageSetFlag8(true);  // it isn't over before the other one comes
  } else {
    ASSERT_TRUE(ReachStep(kStepSelect));
  }
  // True on the machine that joins the other one's running game.
  PartnerJoin(!leads_);
  isLineBad_ = true;
  ASSERT_TRUE(Meet());
  ASSERT_TRUE(leads_ || ComeIntoTheStage());
  ASSERT_TRUE(Meet());
  ASSERT_TRUE(Until([this] { return PlayerIsPlaying(other_); }));
  for (int frame = 0; frame < 60; ++frame) Frame();
  // The second player never chose these: he takes the route, the stage and the icons of the game
  // he joins.
  EXPECT_EQ(GameStateGetRoute(), 1);
  EXPECT_EQ(GameStateGetStage(), kCanyonStage);
  EXPECT_EQ(GameStateGetLevel(), kIcons);

  Destroy();
  // The stage was held open for the meeting. Without this it couldn't end.
  if (leads_) StageSetFlag8(false);
  // 300'000 for the first player and 400'000 for the second, so that here the second one's name
  // should stand first.
  ScoreAddPoints(own_, 300'000 + 100'000 * own_);
  PlayToTheEnd();
  CompareRecords();
}

TEST_F(TwoTitles, WaitForWhoPausesAndPlayOnWithoutWhoLeaves) {
  ASSERT_TRUE(ReachTitleScreen());
  ASSERT_TRUE(ReachStep(kStepSelect));
  PartnerJoin();
  ASSERT_TRUE(Meet());
  ASSERT_TRUE(ComeIntoTheStage());
  ASSERT_TRUE(Meet());

  if (!leads_) Tap(kStart);
  ASSERT_TRUE(Meet());
  // The pause shows on the machine of the one who asked for it. Both go on running frames and
  // sending messages.
  EXPECT_EQ(PauseIsActive(), !leads_);
  if (leads_) StageSetFlag7();
  // The first player has ended the stage, but for 300 frames no result may appear while the other
  // one pauses.
  for (int frame = 0; frame < 300; ++frame) Frame();
  EXPECT_FALSE(StageRecResultActive());
  ASSERT_TRUE(Meet());
  if (!leads_) Tap(kStart);
  ASSERT_TRUE(Until([] { return GameStateGetRoute() == 1; }));
  ASSERT_TRUE(Meet());

  if (!leads_) GameStateSetFlag21();
  // The one who leaves waits for his own game to end, the one who stays for the partner to count
  // as gone.
  ASSERT_TRUE(Until([this] { return leads_ ? !PlayerIsPlaying(other_) : GameStateGetStep() == kStepNone; }));
  if (leads_) {
    ScoreAddPoints(own_, 900'000);
    PlayToTheEnd();
    EXPECT_EQ(ScoreGetTableKind(own_), kPairTableAlone);
    EXPECT_EQ(record_.score, ScoreRoundedTensPlayer(own_));
    EXPECT_STREQ(record_.names[1], "CPU");
  } else {  // he begins another game, which has nothing to do with this one
    ASSERT_TRUE(ComeIntoTheStage());
    // The score in the packet is 0 until the first title has finished its game.
    ASSERT_TRUE(Until([this] { return partners_.record.score > 0; }));
    const auto isThere = [this] {
      const RecordArea records = SaveCopyRecordsOut();
      // Any place in the table of pairs will do, as long as the entry is the same byte for byte.
      return std::ranges::any_of(records.tables[1].entries, [this](const RecordEntry& entry) {
        return std::memcmp(&entry, &partners_.record, sizeof entry) == 0;
      });
    };
    EXPECT_TRUE(Until(isThere)) << "his record comes over the line";
  }
  // Keeps the first title exchanging packets until the second one has found the record.
  ASSERT_TRUE(Meet());
}

/// Everything that a partner's machine tells may be nonsense, or meant to do harm.
class StrangePartner : public SampleTitle {
 protected:
  int32_t Any() {
    constexpr int32_t kOdd[] = {INT32_MIN, -1, 0, 1, 2, 31, 32, 33, 127, 255, INT32_MAX};
    // One value in three is drawn freely, the others come from the borders of common ranges: both
    // ends of the integers, the steps round 0, round 32, and the ends of a byte.
    return random_() % 3 == 0 ? int32_t(random_()) : kOdd[random_() % std::size(kOdd)];
  }
  float AnyFloat() {
    constexpr float kOdd[] = {NAN, INFINITY, -INFINITY, 0, 1, -1, 1e30f, -1e30f, 1e-30f, 5000};
    return kOdd[random_() % std::size(kOdd)];
  }
  Vec3 AnyVector() { return {AnyFloat(), AnyFloat(), AnyFloat()}; }
  PartnerMessage Nonsense() {
    // The values in braces are drawn from left to right, so a fixed seed gives the same messages
    // in each run. Half the answers name the question that was really asked, since others might be
    // turned away before their content matters.
    PartnerMessage message{
        .announced = announced_ | (random_() % 8 == 0 ? uint32_t(random_()) : 0),
        .mode = Any(),
        .aircraft = Any(),
        .variant = Any(),
        .flight = {.travelled = AnyVector(),
                   .step = AnyVector(),
                   .attitude = AnyVector(),
                   .anchor = AnyVector(),
                   .distance = AnyFloat(),
                   .progress = AnyFloat(),
                   .stage = Any(),
                   .icons = Any(),
                   .stamp = uint32_t(Any()),
                   .stick = AnyVector(),
                   .throttle = AnyFloat(),
                   .shield = Any(),
                   .stock = Any()},
        .progress = {.step = Any(),
                     .way = Any(),
                     .isOthersStage = random_() % 2 == 0,
                     .scene = Any(),
                     .isSceneSkipped = random_() % 2 == 0,
                     .playFrames = Any()},
        .scores = {uint32_t(Any()), uint32_t(Any()), uint32_t(Any()), uint32_t(Any()), uint32_t(Any()),
                   uint32_t(Any())},
        .event = {.kind = Any() % 10,
                  .isShown = random_() % 2 == 0,
                  .grade = EventGrade(Any()),
                  .isMissed = random_() % 2 == 0,
                  .count = Any(),
                  .clock = Any()},
        .hits = {.hits = {{{Any(), Any(), uint32_t(Any())}}}, .kills = {{{Any(), Any(), uint32_t(Any())}}}},
        .records = uint32_t(0x11 * (1 + random_() % 3) << 24 | random_() % 0x1000000),  // a byte of a table
        .question = Any(),
        .answered = random_() % 2 ? StatsExchangeGetQuestion() : Any(),
        .answer = uint32_t(Any())};
    auto* const steps = reinterpret_cast<uint8_t*>(&message.progress.steps);
    std::generate(steps, steps + sizeof message.progress.steps, random_);
    // The name may lack a closing zero, which TakePlayer has to cope with.
    std::generate(std::begin(message.name), std::end(message.name), random_);
    return message;
  }

  std::minstd_rand random_{1};
  uint32_t announced_ = 0;
};

TEST_F(StrangePartner, LeavesTheGameWhole) {
  constexpr uint32_t kPlays = kPartnerBeginsGame | kPartnerCanPlay | kPartnerPlays | kPartnerMayJoin |
                              kPartnerShowsResult | kPartnerHasChosenWay | kPartnerCanGoOn;
  // Set all the time, these bits could hold the game up for good. They are cleared in two of three
  // periods, so that it can come to its end.
  constexpr uint32_t kHoldsUp = kPartnerLoadsStage | kPartnerMayNotJoin | kPartnerGameOver;
  // A period is 300 frames. The limit of 18'000 frames is five minutes at sixty a second.
  constexpr int kChange = 300, kLongest = 5 * 60 * 60;  // frames
  ASSERT_TRUE(ReachTitleScreen());
  // Two games: first the player's own, then one in which he joins the partner's.
  for (const bool isHis : {false, true}) {
    ASSERT_TRUE(ReachStep(kStepSelect));
    PartnerJoin(isHis);
    int frame = 0;
    for (; GameStateGetStep() != kStepNone && frame < kLongest && !HasFatalFailure(); ++frame) {
      if (frame % kChange == 0) {
        // A bit survives the & in about one case of four, so a few odd bits join those that keep
        // the game going.
        announced_ = kPlays | (random_() & random_());
        if (random_() % 3 != 0) announced_ &= ~kHoldsUp;
        if (frame % (4 * kChange) == 0) Redraw();
      }
      if (frame % (3 * kChange) == 0 && StageRecInPlay()) StageSetFlag7();
      if (frame % 20 == 0) Task39RequestStop();
      Hold(kConfirm, frame % 30 == 0);
      Hold(kStart, frame % 600 == 300);
      // Every fourth period has no partner: he is gone in frames 900 to 1199 and back from 1200
      // on.
      if (frame / kChange % 4 == 3) {
        PartnerLeave();
      } else {
        PartnerLinkTake(Nonsense(), random_() % 2 == 0);
      }
      RunFrame();
      // The result isn't needed. Telling has to work on whatever state the nonsense has left
      // behind.
      PartnerLinkTell();
    }
    EXPECT_LT(frame, kLongest) << "the game doesn't end";
    for (const RecordTable& table : SaveCopyRecordsOut().tables) EXPECT_TRUE(RecordTableIsSound(table));
  }
}

}  // namespace
}  // namespace title
