// The settings that a sound of a bank has, and that a request to play it carries.
#pragma once

#include <array>
#include <cstdint>
#include <string_view>

namespace title {

/// A value that several have a say in: whoever comes next adds his `offset`, scaled by the `gain` of those before.
/// What sounds in the end is `offset`.
struct Parameter {
  float offset = 0;
  float gain = 1;

  void Add(float value);
  void Merge(const Parameter& next);
};

/// The course of a sound's loudness. Times in ms.
struct EnvelopeShape {
  float delay = 0, attack = 0, hold = 0, decay = 0, release = 0;
  float sustain = 1;  ///< level after the decay
};

struct SoundSettings {
  static constexpr uint32_t kSpeakers = 8;
  static constexpr uint32_t kSends = 2;

  Parameter volume;      ///< 1: as recorded
  Parameter pitch;       ///< cents
  Parameter startDelay;  ///< ms
  EnvelopeShape envelope;
  // What is cut off the spectrum from below and from above: parts of the scale from 24 to 24,000 Hz (24 x 1000^x).
  Parameter lowCut, highCut;
  std::array<Parameter, kSpeakers> speakers;  ///< front left and right, surround left and right, center, low frequency,
                                              ///< back left and right
  std::array<Parameter, kSends> sends;        ///< to reverb and echo
  Parameter panAmount, panAngle, panFocus;    ///< a direction, on top of the speakers' levels; the angle in degrees

  std::string_view limitName;  ///< sounds with this name are limited together; empty: without a limit
  uint32_t limit = 0xFFFF;     ///< how many of them sound at once
  bool sparesEqual = false;    ///< doesn't displace a sound of the same priority
  int32_t priority = 0;        ///< the lower gives way
  float priorityDelay = 0;     ///< ms, after which `priorityStep` is added, once
  uint8_t priorityStep = 0;
  uint8_t chance = 100;  ///< in percent, that it plays at all

  /// Only what lies between two frequencies is heard. Twice zero: all of it.
  void SetBand(float lowest, float highest);
};

}  // namespace title
