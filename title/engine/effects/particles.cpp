// The pool of all particles.
#include <array>
#include <bit>

#include "title/engine/effects/effect_records.h"
#include "title/engine/effects/particle_styles.h"
#include "title/engine/math/random.h"

namespace title {
namespace {

constexpr int kParticles = 40000, kBits = 64;

std::array<ParticleRecord, kParticles> particles;
// kParticles must be a multiple of kBits, as 40000 is with 625 words, or the last particles would
// have no bit.
std::array<uint64_t, kParticles / kBits> used;  ///< a bit for each particle
size_t firstWithRoom = 0;                       ///< all words of `used` before it are full
int32_t particleCount = 0;

}  // namespace

// Null when the pool is full. The record still holds what its last user left, so the caller must
// fill it.
ParticleRecord* ParticleAlloc() {
  while (firstWithRoom < used.size() && !~used[firstWithRoom]) ++firstWithRoom;
  if (firstWithRoom == used.size()) return nullptr;
  uint64_t& word = used[firstWithRoom];
  const int bit = std::countr_one(word);
  word |= uint64_t{1} << bit;
  ++particleCount;
  return &particles[firstWithRoom * kBits + size_t(bit)];
}

// Particle 130 is bit 2 of word 2. firstWithRoom moves back if needed, since ParticleAlloc looks
// no earlier.
void ParticleFree(ParticleRecord* particle) {
  const size_t index = size_t(particle - particles.data());
  used[index / kBits] &= ~(uint64_t{1} << index % kBits);
  firstWithRoom = std::min(firstWithRoom, index / kBits);
  --particleCount;
}

void ParticleFreeAll() {
  used.fill(0);
  firstWithRoom = 0;
  particleCount = 0;
}

int32_t ParticleCount() { return particleCount; }

// Half 0 takes the even words and half 1 the odd ones, so the two don't touch the same particles.
void ParticleUpdateAll(int half) {
  RandSeed(2 * EffectGetFrame() + uint32_t(half));  // so that it doesn't matter which thread does it
  for (size_t word = size_t(half); word < used.size(); word += 2) {
    for (uint64_t left = used[word]; left; left &= left - 1) {
      ParticleRecord& particle = particles[word * kBits + size_t(std::countr_zero(left))];
      if (const float step = std::exchange(particle.step, 0.f)) ParticleMove(particle, step);
    }
  }
}

}  // namespace title
