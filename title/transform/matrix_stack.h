// The stack of matrices whose top places all that is drawn.
#pragma once

#include "title/vector.h"

namespace title {

/// The top of the stack.
Matrix MatrixStore();

}  // namespace title
