/*
 * Holds the network that requests go to, with a stand-by that refuses each of them at once and
 * leaves the Overlapped record untouched.
 */
#include "runtime/console/network.h"

#include "runtime/console/error.h"

namespace console {
namespace {

struct Nobody final : Network {
  uint32_t ReadFriends(uint64_t, std::vector<uint64_t>*, Overlapped*) override { return kErrorNotLoggedOn; }
  uint32_t ReadPlayers(std::span<const uint64_t>, Leaderboard*, Overlapped*) override { return kErrorNotLoggedOn; }
  uint32_t ReadAround(uint64_t, uint32_t, Leaderboard*, Overlapped*) override { return kErrorNotLoggedOn; }
  uint32_t ReadFrom(uint32_t, uint32_t, Leaderboard*, Overlapped*) override { return kErrorNotLoggedOn; }
  uint32_t StepSession(SessionStep, const LeaderboardRow&, Overlapped*) override { return kErrorNotLoggedOn; }
  void Cancel(Overlapped*) override {}
};
Nobody nobody;
// Never null, so callers needn't check. It isn't owned: a connected network must live until
// another, or null, takes its place.
Network* connected = &nobody;

}  // namespace

void ConnectNetwork(Network* network) { connected = network ? network : &nobody; }
Network& GetNetwork() { return *connected; }

}  // namespace console
