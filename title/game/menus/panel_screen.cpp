#include "title/game/menus/panel_screen.h"

#include "title/engine/widgets/screen.h"

namespace title {
namespace {

/// Has nothing to say: the title goes on at once.
class PanelScreen : public Screen {
  bool StepRunning() override { return true; }
};
PanelScreen panelScreen;

}  // namespace

void PanelScreenOpen(bool) { panelScreen.Open(); }
void PanelScreenClose() { panelScreen.Close(); }
bool PanelScreenIsOpen() { return panelScreen.IsOpen(); }
bool PanelScreenGetChoice() { return false; }

}  // namespace title
