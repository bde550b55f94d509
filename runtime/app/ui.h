// What a program's own menus stand on.
#pragma once

#include "runtime/app/imgui_drawer.h"
#include "runtime/app/key_binds.h"
#include "runtime/app/message_box.h"
#include "runtime/app/window.h"
#include "runtime/app/windowed_app_context.h"
