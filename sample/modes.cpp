/*
 * Connects modes of the game's flow to the code that starts them. A step named "modes" goes
 * through a table of pairs, finds each function in the image by its name and stores it as what the
 * mode calls on entry.
 */
#include "sample/sample.h"
#include "title/tasks/mode_controller.h"
#include "title/tasks/mode_record.h"

namespace sample {
namespace {

const std::pair<title::FlowMode, const char*> kStates[] = {
    {title::kFlowStart, "ModeStateRelay1"},
    {title::kFlowLoad, "ModeStateTask2"},
    {title::kFlowDemo, "ModeStateTask16"},
    {title::kFlowTitle, "ModeState5"},
    {title::kFlowPlay, "ModeState7"},
    {title::kFlowLoaded, "ModeStateRelay5"},
    {title::kFlowSpecialStart, "ModeStateRelay1"},
    {title::kFlowError, "ModeState10"},
    {title::kFlowPressStart, "ModeState13"},
    {title::kFlowSequence, "ModeStateOpcr"},
    {title::kFlowPanel, "ModeStatePanel"},
    {title::kFlowGameOver, "ModeStatePanelPlain"},
};

const Step kModes{"modes", [](Folder&) {
                    for (const auto& [mode, state] : kStates) {
                      // Only enter is set. Modes that kStates doesn't list keep theirs.
                      title::modeTable[mode].enter = guest::Fn<void()>::At(guest::ImageFunction::AddressOfName(state));
                    }
                  }};

}  // namespace
}  // namespace sample
