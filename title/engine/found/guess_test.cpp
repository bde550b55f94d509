/*
 * Asks for the same guesses in three frames and checks that the log has one line for each
 * combination of text, kind and answer.
 */
#include "title/engine/found/guess.h"

#include <gmock/gmock.h>

#include <algorithm>

#include "runtime/app/log.h"

namespace title {
namespace {

TEST(Guess, IsInTheLogOnceForEachAnswer) {
  for (int frame = 0; frame < 3; ++frame) {
    EXPECT_EQ(Guess("the unit", 0.5f), 0.5f);
    for (int kind = 0; kind < 2; ++kind) Guess("the shape of kind", kind == 1, kind);
  }
  rex::ShutdownLogging();  // writes it all
  std::vector<std::string> guesses;
  // Cuts off what stands before the tag. A line without it would make substr throw.
  for (const std::string& line : rex::RecentLogLines()) guesses.push_back(line.substr(line.find("[found]")));
  using testing::HasSubstr;
  EXPECT_THAT(guesses, testing::ElementsAre(HasSubstr("the unit: 0.5"), HasSubstr("the shape of kind 0: false"),
                                            HasSubstr("the shape of kind 1: true")));
}

}  // namespace
}  // namespace title
