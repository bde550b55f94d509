// The title's threads. They run on stacks in guest memory.
#pragma once

#include <cstdint>
#include <functional>

#include "runtime/console/handle.h"

namespace console {

/// The thread's exit code is what `run` returns. 0 when there is no room for its stack.
Handle CreateThread(std::function<uint32_t()> run, bool suspended = false, uint32_t stackSize = 0,
                    uint32_t* id = nullptr);

inline constexpr Handle kCurrentThread = 0xFFFFFFFE;  ///< names the calling thread wherever a thread is asked for
uint32_t GetCurrentThreadId();                        ///< never 0

inline constexpr uint32_t kStillActive = 259;
bool GetExitCodeThread(Handle thread, uint32_t* code);

/// A thread runs while its count is 0; both return the count before, or 0xFFFFFFFF. A thread that suspends itself stops
/// here; one that another thread suspends stops at its next wait or sleep.
uint32_t SuspendThread(Handle thread);
uint32_t ResumeThread(Handle thread);

/// Levels from -2 (lowest) to 2 (highest), -15 (idle) and 15 (time critical).
inline constexpr int32_t kPriorityError = 0x7FFFFFFF;
bool SetThreadPriority(Handle thread, int32_t priority);
int32_t GetThreadPriority(Handle thread);

/// Returns the hardware thread (0 to 5) that it was placed on before, or 0xFFFFFFFF.
uint32_t XSetThreadProcessor(Handle thread, uint32_t hardwareThread);

void Sleep(uint32_t milliseconds);

}  // namespace console
