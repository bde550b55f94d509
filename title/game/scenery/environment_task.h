// Task 55: keeps the environment that belongs to the title's mode, its stage and its scenery.
#pragma once

namespace title {

void Task55Create();

}  // namespace title
