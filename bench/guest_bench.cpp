/*
 * Sets guest types against plain ones in two ways: a call through guest::Fn beside one through a
 * pointer, and a loop over records of guest numbers beside the same loop over the host's. Move is
 * one template for both kinds of record, so the number types are the difference.
 */
#include <cstdint>

#include "bench/ratio.h"
#include "runtime/guest/guest.h"

namespace {

using bench::Ratio;

[[gnu::noinline]] int Step(int count) { return count + 1; }

// Volatile, so the pointer is read anew for each call and the compiler can't call Step directly.
int (*volatile plainStep)(int) = Step;

const Ratio kCall{"Call of a record's function, to a plain pointer's", 3,
                  [step = guest::Fn<int(int)>(Step)] { return step(1); }, [] { return plainStep(1); }};

/// What the records of the game are full of: flags to test, counters to step, positions to move.
template <class Flags, class Count, class Number>
struct Body {
  Flags flags;
  Count timer;
  Number position[3], speed[3];
};
using GuestBody = Body<guest::u32, guest::s32, guest::f32>;
using PlainBody = Body<uint32_t, int32_t, float>;

constexpr size_t kBodies = 1000;
const guest::Static<GuestBody[kBodies]> guestBodies;
// Starts as zeros, and Move leaves it so: no body is skipped and no timer counts down.
PlainBody plainBodies[kBodies];

template <class Bodies>
void Move(Bodies& bodies) {
  for (auto& body : bodies) {
    if (body.flags & 1) continue;
    if (body.timer > 0) --body.timer;
    for (int axis = 0; axis < 3; ++axis) body.position[axis] += body.speed[axis];
  }
}

const Ratio kNumbers{"Loop over records with guest numbers, to plain ones", 0, [] { Move(guestBodies); },
                     [] { Move(plainBodies); }};

}  // namespace
