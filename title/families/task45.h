// Objects of task 45, with the files that they are made from.
#pragma once

namespace title {

/// Does nothing while the task lives.
void Task45Create();
void Task45FilesLoad();
bool Task45FilesBusy();
void Task45FilesRelease();

}  // namespace title
