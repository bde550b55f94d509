// The title's main and its run loop.
#pragma once

namespace title {

int TitleMain();

}  // namespace title
