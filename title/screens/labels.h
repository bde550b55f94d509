// What stands around a list: a caption, and a box with a text about the chosen row.
#pragma once

#include <cstdint>

#include "title/screens/screen.h"
#include "title/ui2d/menu_widget.h"

namespace title {

constexpr int kMenuLayer = 12, kMenuTextLayer = kMenuLayer + 1;
constexpr uint32_t kMenuTextColor = 0xFFFFFFFF;

struct LabelText {
  const char* text = nullptr;
  int layer = kMenuLayer;
  uint32_t color = kMenuTextColor;
  bool isShown = true;
  bool hasFrame = true;  ///< only of the help
};

class HelpLabel : public Screen {
 public:
  LabelText label;

  /// Closes it without its closing animation.
  void Dismiss();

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
  ~CaptionLabel() override { SpriteAnimDestroy(frame_); }

  LabelText label;

 protected:
  bool StepOpening() override;
  bool StepRunning() override;
  bool StepClosing() override;
  void Draw() override;

 private:
  Ptr<SpriteAnim> frame_ = nullptr;
};

}  // namespace title
