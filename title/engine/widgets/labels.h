// What stands around a list: a caption, and a box with a text about the chosen row.
//
//   caption_.content = {.text = kTextButtonsConfirm};
//   caption_.Open();
#pragma once

#include <cstdint>
#include <span>

#include "title/engine/text/texts.h"
#include "title/engine/widgets/menu_widget.h"
#include "title/engine/widgets/screen.h"

namespace title {

constexpr int kMenuLayer = 12, kMenuTextLayer = kMenuLayer + 1;
constexpr uint32_t kMenuTextColor = 0xFFFFFFFF;

/// The kind of panel on which a menu's heading stands.
constexpr int kHeadingPanel = 10;
/// A heading is a picture. It is shown once its panel is open.
void DrawMenuHeading(const MenuWidget& panel, uint32_t picture);
/// Writes texts below each other in the middle of a panel, once it is open, and marks one of them.
void DrawMenuRows(MenuWidget& panel, std::span<const Text> texts, int32_t cursor);

class HelpLabel : public Screen {
 public:
  struct Content {
    int32_t text = kNoText;
    int layer = kMenuLayer;
    uint32_t color = kMenuTextColor;
    bool hasFrame = true;
  };
  Content content;

 protected:
  bool StepOpening() override;
  bool StepRunning() override;
  bool StepClosing() override;
  void Draw() override;

 private:
  MenuWidget frame_;
};

/// Names the buttons, as a rule.
class CaptionLabel : public Screen {
 public:
  struct Content {
    int32_t text = kNoText;
    int layer = kMenuLayer;
  };
  Content content;

 protected:
  bool StepOpening() override;
  bool StepRunning() override;
  bool StepClosing() override;
  void Draw() override;

 private:
  Sprite frame_;
};

}  // namespace title
