// A message that the player confirms, or a question with two answers. Its size follows the text.
//
//   question_.Ask(StrGetById(kTextWantsToQuit), kNo);
//   question_.Open();
//   ...
//   if (question_.GetResult() == kYes) ...
#pragma once

#include "title/engine/widgets/message_box.h"
#include "title/engine/widgets/screen.h"

namespace title {

class LabeledScreen : public Screen {
 public:
  enum Answer { kNoAnswer = -1, kYes = 0, kNo = 1 };
  enum class Size { OfText, Small, Medium, Large };

  // Before each opening.
  void Show(const char* text, Size size = Size::OfText);
  void Ask(const char* text, Answer preselected, Size size = Size::OfText);

  /// Once the box is closed: the answer, or `kYes` to a message. Until then, and if nobody answered, `kNoAnswer`.
  Answer GetResult() const { return hasDecided_ && !IsOpen() ? Answer(box_.answer) : kNoAnswer; }

 protected:
  bool StepOpening() override;
  bool StepRunning() override;
  bool StepClosing() override;
  void Draw() override { MessageBoxDraw(box_); }

 private:
  int ChooseSize() const;

  MessageBox box_;
  Size size_ = Size::OfText;
  bool hasDecided_ = false;
};

}  // namespace title
