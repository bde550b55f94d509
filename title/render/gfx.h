// The renderer as the title calls it.
#pragma once

#include "title/render/attrib_stack.h"
#include "title/render/buffers.h"
#include "title/render/capabilities.h"
#include "title/render/client_arrays.h"
#include "title/render/command_lists.h"
#include "title/render/frame.h"
#include "title/render/framebuffers.h"
#include "title/render/immediate.h"
#include "title/render/lighting.h"
#include "title/render/matrix.h"
#include "title/render/programs.h"
#include "title/render/render_state.h"
#include "title/render/state_queries.h"
#include "title/render/vertex_format.h"
#include "title/render/view_transforms.h"
