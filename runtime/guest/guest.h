// All that records and objects of the title are made of.
#pragma once

#include "runtime/guest/function.h"
#include "runtime/guest/memory.h"
#include "runtime/guest/number.h"
#include "runtime/guest/pointer.h"
#include "runtime/guest/release.h"
#include "runtime/guest/static.h"
