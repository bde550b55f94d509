// How much of a frame the title's thread works on tasks. Nothing is rasterised: the device takes every call and issues
// none.
#pragma once

#include <string>

namespace bench {

/// `const FrameShare kShots{"200 shots", 5, [] { for (int i = 0; i < 200; ++i) Task22Spawn(...); }};`
class FrameShare {
 public:
  /// `create` makes the tasks while the sample game is played. What its frames take longer from then on may be up to
  /// `bound` percent of 16.67 ms; beyond that the run fails. 0: the share is only shown. `prepare` takes away first
  /// what would count with it.
  FrameShare(const std::string& name, double bound, void (*create)(), void (*prepare)() = nullptr);
};

}  // namespace bench
