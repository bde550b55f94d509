// The panels of menus, by the title's numbers: see title/engine/widgets/menu_widget.h. All lie in one layout.
//
//   const Panels kPanels{{23, [] { return Animations{Node("n_award_cell", 300, 200), Pane(640, 360, 700, 400)}; }}};
#pragma once

#include "sample/sample.h"
#include "sample/screens/screen_parts.h"

namespace sample {

using Panels = Parts<std::function<Animations()>>;

/// A dark sheet with a bright upper and lower edge, around this place.
Animation Pane(float x, float y, float width, float height);
/// Darkens what lies behind a panel.
Animation Dimmer();
/// A pane with room for so many rows of text, each as high as a line of the menus' font and 2 pixels. The first one is
/// at `n_text_lt`, and their middle at `n_row_left`.
Animations ListPane(int rows, float y = 380);

}  // namespace sample
