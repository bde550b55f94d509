#include "sample/stages/flocks.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <set>

#include "sample/writers/mesh_builder.h"

namespace sample {
namespace {

using title::Vec3;

/// Where scouts are, from whom they follow: metres to the right, up, and behind him.
using Formation = std::vector<Vec3>;

/// Row behind row, each with one more.
Formation MakeTriangle(int rows, float between) {
  Formation places;
  for (int row = 1; row <= rows; ++row) {
    for (int i = 0; i <= row; ++i) {
      places.push_back({between * (float(i) - float(row) / 2), 0.3f * between * float(row), between * float(row)});
    }
  }
  return places;
}

/// Two lines that part.
Formation MakeArrow(int length, float between) {
  Formation places;
  for (int i = 1; i <= length; ++i) {
    for (const float side : {-1.f, 1.f}) {
      places.push_back({side * between * float(i), 0.25f * between * float(i), 0.8f * between * float(i)});
    }
  }
  return places;
}

/// Rings around him, each with more than the one inside it.
Formation MakeRings(int rings, int more, float between) {
  Formation places;
  for (int ring = 1; ring <= rings; ++ring) {
    const int count = ring * more;
    const float radius = float(ring) * between;
    for (int i = 0; i < count; ++i) {
      const float angle = kCircle * float(i) / float(count);
      places.push_back({radius * std::cos(angle), radius * std::sin(angle), 0.5f * radius});
    }
  }
  return places;
}

/// Two tails that wind around each other.
Formation MakeTails(int length, float between) {
  Formation places;
  for (int i = 1; i <= length; ++i) {
    const float angle = kCircle * float(i) / 10, radius = 1.6f * between;
    for (const float side : {-1.f, 1.f}) {
      places.push_back({side * radius * std::cos(angle), side * radius * std::sin(angle), between * float(i)});
    }
  }
  return places;
}

const Formation& FormationOf(int flock) {
  static const Formation formations[] = {MakeTriangle(6, 20), MakeRings(2, 7, 30), MakeArrow(10, 18),
                                         MakeTails(10, 18)};
  return formations[size_t(flock) % std::size(formations)];
}

/// Scouts don't follow those who stay with the player, or who come from behind to do so.
bool CanLead(const Appearance& enemy) {
  static const std::set<Way> kStay{kStands, kFlees, kLeads, kWithdraws, kFallsBack, kWatches, kSweeps, kSails};
  return !enemy.pair && !kStay.contains(enemy.way) && enemy.enemy != kHunter && enemy.enemy != kRam;
}

/// As `from` has it: the place in metres from another one.
Vec3 PlaceFrom(const Vec3& from, const Vec3& metres) {
  constexpr float kFocalLength = 700;  // pixels
  const float depth = from.z + std::copysign(metres.z, from.z);
  return {(from.x * from.z + metres.x * kFocalLength) / depth, (from.y * from.z + metres.y * kFocalLength) / depth,
          depth};
}

}  // namespace

std::vector<Wave> WithFlocks(std::vector<Wave> waves, Sky sky) {
  constexpr int kFirstNumber = 100;  // pairs have lower ones, beams higher ones
  constexpr float kBlastReach = 60;  // metres, of size 1; in canyons ten times as far
  const float scale = sky == Sky::Narrow ? 0.5f : 1, blastScale = sky == Sky::Narrow ? 0.2f : 1.1f;
  int flock = 0;
  for (Wave& wave : waves) {
    const auto leader = std::ranges::find_if(wave.enemies, CanLead);
    if (leader == wave.enemies.end()) continue;
    const Formation& formation = FormationOf(flock);
    float size = 0;
    for (const Vec3& place : formation) size = std::max(size, Length(place));
    leader->leads = kFirstNumber + flock++;
    leader->acts.insert(leader->acts.begin(),
                        {0, title::kOpItemValue, std::bit_cast<uint32_t>(blastScale * size / kBlastReach)});
    const Appearance first = *leader;
    for (const Vec3& place : formation) {
      wave.enemies.push_back({.enemy = kScout,
                              .from = PlaceFrom(first.from, place * scale),
                              .way = first.way,
                              .delay = first.delay,
                              .flags = title::kPlacementStays,
                              .follows = first.leads});
    }
  }
  return waves;
}

}  // namespace sample
