// The console's network, as far as titles use it for rankings. Nobody is connected to one, unless somebody makes it.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "runtime/console/overlapped.h"

namespace console {

struct LeaderboardRow {
  uint64_t xuid = 0;
  uint32_t rank = 0;  ///< from 1; 0: none
  int64_t rating = 0;
  std::string name;
  uint32_t column = 0;  ///< the title's own
};
struct Leaderboard {
  uint32_t total = 0;
  std::vector<LeaderboardRow> rows;
};

/// Scores are written in a session of the player's own, in this order.
enum class SessionStep { Create, Join, Start, Write, End, Leave, Delete };

class Network {
 public:
  virtual ~Network() = default;
  // Each starts a request, and returns kErrorIoPending or the error.
  virtual uint32_t ReadFriends(uint64_t player, std::vector<uint64_t>* friends, Overlapped* overlapped) = 0;
  virtual uint32_t ReadPlayers(std::span<const uint64_t> players, Leaderboard* board, Overlapped* overlapped) = 0;
  virtual uint32_t ReadAround(uint64_t player, uint32_t rows, Leaderboard* board, Overlapped* overlapped) = 0;
  virtual uint32_t ReadFrom(uint32_t rank, uint32_t rows, Leaderboard* board, Overlapped* overlapped) = 0;
  virtual uint32_t StepSession(SessionStep step, const LeaderboardRow& score, Overlapped* overlapped) = 0;
  /// The record's request has ended when this returns.
  virtual void Cancel(Overlapped* overlapped) = 0;
};

/// It answers from now on; null: nobody does.
void ConnectNetwork(Network* network);
/// One whose requests all fail with kErrorNotLoggedOn, unless there is another.
Network& GetNetwork();

}  // namespace console
