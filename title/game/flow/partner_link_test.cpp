// Two titles, each in a process of its own, play a game together.
#include "title/game/flow/partner_link.h"

#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <string>

#include "title/game/flow/sample_title_test_util.h"
#include "title/game/player/player.h"
#include "title/game/saves/save_block.h"
#include "title/game/scores/record_tables.h"
#include "title/game/session/record_sync.h"
#include "title/game/stages/stage_progress.h"
#include "title/game/stages/stage_work.h"

namespace title {
namespace {

constexpr const char* kSocket = "PARTNERS_SOCKET";

class TwoTitles : public SampleTitle {
 protected:
  /// The first title starts the second one, which runs the same test.
  TwoTitles() {
    if (const char* const socket = std::getenv(kSocket)) {
      socket_ = std::atoi(socket);
      leads_ = false;
      return;
    }
    int sockets[2];
    EXPECT_EQ(socketpair(AF_UNIX, SOCK_SEQPACKET, 0, sockets), 0);
    socket_ = sockets[0];
    setenv(kSocket, std::to_string(sockets[1]).c_str(), true);
    std::string program = std::filesystem::read_symlink("/proc/self/exe"), filter = "--gtest_filter=TwoTitles.*";
    char* const arguments[] = {program.data(), filter.data(), nullptr};
    EXPECT_EQ(posix_spawn(&partner_, program.c_str(), nullptr, nullptr, arguments, environ), 0);
    close(sockets[1]);
  }
  ~TwoTitles() override {
    close(socket_);
    if (!leads_) return;
    int status = 1;
    waitpid(partner_, &status, 0);
    EXPECT_EQ(status, 0) << "the partner's title has failed";
  }

  struct Packet {
    PartnerMessage message;
    int station = 0;  ///< what the title has come to in the test
  };
  void Frame() {
    RunFrame();
    const Packet own{PartnerLinkTell(), station_};
    Packet partners;
    ASSERT_EQ(send(socket_, &own, sizeof own, MSG_NOSIGNAL), ssize_t(sizeof own));
    ASSERT_EQ(recv(socket_, &partners, sizeof partners, 0), ssize_t(sizeof partners)) << "the partner has gone";
    partnersStation_ = partners.station;
    PartnerLinkTake(partners.message, leads_);
  }
  template <class Holds>
  bool Until(Holds holds, SDL_Scancode key = SDL_SCANCODE_UNKNOWN) {
    for (int frame = 0; frame < 2 * 60 * 60 && !HasFatalFailure(); ++frame) {
      if (key != SDL_SCANCODE_UNKNOWN) Hold(key, frame % 30 == 0 && !holds());
      if (holds()) return true;
      Frame();
    }
    return false;
  }
  /// Both titles have come so far.
  bool Meet() {
    ++station_;
    Frame();
    return Until([this] { return partnersStation_ >= station_; });
  }

  bool leads_ = true;

 private:
  int socket_;
  pid_t partner_ = 0;
  int station_ = 0, partnersStation_ = 0;
};

TEST_F(TwoTitles, PlayAGameTogetherAndKeepTheSameRecord) {
  const int own = leads_ ? 0 : 1, partner = 1 - own;
  constexpr uint32_t kPoints[] = {400'000, 300'000};
  constexpr uint32_t kOldRecord = 990'000;
  ASSERT_TRUE(ReachTitleScreen());
  PlayerRecordsInit(own);
  ASSERT_TRUE(ReachStep(kStepSelect));
  if (leads_) {
    RecordArea records = SaveCopyRecordsOut();
    records.tables[1].entries[0] = {.names = {"OLD", "PAIR"}, .score = kOldRecord, .playerCount = 2};
    SaveCopyRecordsIn(records);
  }
  const RecordTable solo = SaveCopyRecordsOut().tables[0];
  PartnerJoin();
  ASSERT_TRUE(Meet());
  if (leads_) RecordSyncAnnounce();

  ASSERT_TRUE(Until([] { return GameStateGetStep() == kStepPlay; }, kConfirm));
  ASSERT_TRUE(Until([] {
    Task39RequestStop();
    return StageRecInPlay();
  }));
  ASSERT_TRUE(Meet());
  EXPECT_TRUE(GameStateCheckTask31Gate());
  EXPECT_FALSE(GameStateCheckTask31Any());

  // The first player ends the stage, and chooses the way for both.
  ScoreAddPoints(own, kPoints[own]);
  ASSERT_TRUE(Meet());
  const ScoreRecord& partners = PlayerGetSubRecord(partner);
  EXPECT_GE(partners.stageScore, kPoints[partner]);
  if (leads_) StageSetFlag7();
  ASSERT_TRUE(Until([] { return stageRecord.choice.isOpen; }));
  EXPECT_EQ(stageRecord.choice.isPlayers, leads_);
  Frame();
  if (leads_) Hold(SDL_SCANCODE_RIGHT);
  ASSERT_TRUE(Until([] { return stageRecord.choice.way == 1; }));
  if (leads_) Hold(SDL_SCANCODE_RIGHT, false);
  ASSERT_TRUE(Until([] { return GameStateGetRoute() == 1; }, leads_ ? kConfirm : SDL_SCANCODE_UNKNOWN));
  EXPECT_EQ(GameStateGetStage(), kCanyonStage);
  EXPECT_EQ(partners.stageWins, 0u) << "only his own machine counts that";

  while (!GameStateTestFlag30()) {
    ASSERT_TRUE(Until(StageRecInPlay));
    if (leads_) StageSetFlag7();
    const int32_t step = GameStateGetRoute();
    ASSERT_TRUE(Until([=] { return GameStateGetRoute() != step || GameStateTestFlag30(); }));
  }
  ASSERT_TRUE(Until([] {
    Task39RequestStop();
    return GameStateGetStep() == kStepNameEntry;
  }));
  for (int frame = 0; frame < 240; ++frame) Frame();  // the letters appear
  if (!leads_) {
    for (const SDL_Scancode key : {SDL_SCANCODE_RIGHT, SDL_SCANCODE_RIGHT, kConfirm}) {
      for (const bool down : {true, false}) {
        Hold(key, down);
        Frame();
      }
    }
  }
  ASSERT_TRUE(Until([] { return GameStateGetStep() == kStepRanking; }, kStart));
  ASSERT_TRUE(Until([] { return TaskIsAliveById(TaskId::RecordBoard); }));
  ASSERT_TRUE(Meet());

  const RecordArea records = SaveCopyRecordsOut();
  EXPECT_EQ(records.tables[1].entries[0].score, kOldRecord) << "the records were exchanged";
  const RecordEntry& entry = records.tables[1].entries[1];
  EXPECT_EQ(entry.score, ScoreRoundedTensPlayer(0) + ScoreRoundedTensPlayer(1));
  EXPECT_EQ(entry.playerCount, 2);
  EXPECT_STREQ(entry.names[0], PlayerGetName(0)) << "the better one comes first";
  EXPECT_STREQ(entry.names[1], PlayerGetName(1));
  EXPECT_STRNE(entry.names[0], entry.names[1]);
  EXPECT_EQ(std::memcmp(&records.tables[0], &solo, sizeof solo), 0) << "the table of one player";
}

}  // namespace
}  // namespace title
