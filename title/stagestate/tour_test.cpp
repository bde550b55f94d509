// TOUR="frame:K frame:K+ ..." PICS="a b c" STAGES...
#include <cstdio>
#include <fstream>
#include <map>
#include <sstream>

#include "title/families/result_figures.h"
#include "title/transform/image_bank.h"
#include "title/gametasks/message_cues.h"
#include "title/stagestate/stage_progress.h"
#include "title/tasks/sample_title_test_util.h"

namespace title {
namespace {

// Runs the sample game by a list of timed keys from the environment, prints changes of its state
// and saves pictures on the way.
class Tour : public SampleTitle {
 public:
  void Save(const std::string& name) {
    const Picture picture = Look();
    std::ofstream file(name, std::ios::binary);
    // The header gives a fixed size, so the picture has to have exactly 1280 by 720 pixels.
    file << "P6\n1280 720\n255\n";
    for (const uint32_t pixel : picture.pixels) {
      // Red, green and blue are written in this order and the top byte is dropped: 0xFF102030
      // becomes 10 20 30.
      const char bytes[] = {char(pixel >> 16), char(pixel >> 8), char(pixel)};
      file.write(bytes, 3);
    }
  }
};

TEST_F(Tour, Runs) {
  const std::string out = std::getenv("OUT") ? std::getenv("OUT") : "/tmp/d6/tour";
  const int last = std::getenv("LAST") ? atoi(std::getenv("LAST")) : 20000;
  std::map<int, std::vector<std::string>> events;
  std::istringstream keys(std::getenv("TOUR") ? std::getenv("TOUR") : "");
  // In "120:L+", atoi stops at the colon and gives frame 120, and the rest is the event "L+".
  // Several events of one frame keep their order.
  for (std::string word; keys >> word;) events[atoi(word.c_str())].push_back(word.substr(word.find(':') + 1));
  const std::map<std::string, SDL_Scancode> codes{{"Z", kConfirm}, {"X", kBack}, {"S", kStart},
                                                  {"L", SDL_SCANCODE_LEFT}, {"R", SDL_SCANCODE_RIGHT},
                                                  {"U", SDL_SCANCODE_UP}, {"D", SDL_SCANCODE_DOWN}};
  if (std::getenv("IDLE")) ASSERT_TRUE(ReachTitleScreen());
  else ASSERT_TRUE(ReachStep(FlowStep(std::getenv("START") ? atoi(std::getenv("START")) : 8)));
  for (const auto* list : {&resultDigits[0], &smallResultDigits[0], &gradeImages[0]}) std::printf("%x %d\n", unsigned(list[1]), ImageGetEntry(list[1]) != nullptr);
  { int last = 0; for (int i = 0; i < 0x800; ++i) if (ImageGetEntry(0x20000 + i)) last = i; std::printf("last %x\n", last); }
  // No real state is expected to be -1 throughout, so the first frame prints a line as well.
  int stage = -1, step = -1, phase = -1, result = -1, cue = -1, flow = -1;
  const int every = std::getenv("EVERY") ? atoi(std::getenv("EVERY")) : 0;
  const int from = std::getenv("FROM") ? atoi(std::getenv("FROM")) : 0;
  for (int frame = 0; frame < last; ++frame) {
    // Refilled before every frame so that losses don't end the run. DIE comes after it, or its
    // stock of 1 would be overwritten at once.
    if (!std::getenv("MORTAL") && !std::getenv("IDLE")) PlayerCurrent().stock = 3;
    if (std::getenv("DIE") && frame == atoi(std::getenv("DIE"))) { PlayerCurrent().stock = 1; PlayerCurrent().mode = PlayerMode::IsLost; }
    if (stage != stageRecord.stage || step != GameStateGetRoute() || phase != int(stageRecord.phase) ||
        result != int(stageRecord.result) || cue != MsgCueGetCurrent() || flow != GameStateGetStep()) {
      stage = stageRecord.stage, step = GameStateGetRoute(), phase = int(stageRecord.phase),
      result = int(stageRecord.result), cue = MsgCueGetCurrent(), flow = GameStateGetStep();
      std::printf("%6d flow %d step %d stage %d phase %d result %d cue %x chart %d\n", frame, flow, step, stage, phase, result,
                  unsigned(cue), int(stageRecord.chart));
    }
    if (const auto found = events.find(frame); found != events.end()) {
      for (const std::string& event : found->second) {
        if (event == "P") {
          // Adding 1000000 gives the names equal length, so they sort by frame: frame 42 becomes
          // 1000042.ppm.
          Save(out + std::to_string(1000000 + frame) + ".ppm");
          continue;
        }
        // A letter that isn't in the table throws here and fails the test.
        const SDL_Scancode key = codes.at(event.substr(0, 1));
        // "L+" holds the key down, "L" with another second character lets it go, and "L" alone is
        // a short press.
        if (event.size() > 1) Hold(key, event[1] == '+');
        else Press(key);
      }
    }
    if (every && frame >= from && frame % every == 0) Save(out + std::to_string(1000000 + frame) + ".ppm");
    else RunFrame();
    // A game that is over ends the run early. With IDLE it goes on to the last frame.
    if (!std::getenv("IDLE") && GameStateGetStep() == kStepNone) break;
  }
}

}  // namespace
}  // namespace title
