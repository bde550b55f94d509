// The title's records are made of the types of guest memory, by their own names.
#pragma once

#include "runtime/guest/guest.h"

namespace title {
using namespace guest;
}
