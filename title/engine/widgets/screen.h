// Screens of menus, and processes that take some time. Each is a global or a part of another one, and can be opened
// again and again: from then on it gets a step in every frame until its work is done. Those that show something are
// updated and drawn while they run.
//
//   class Notice : public Screen {
//     bool StepRunning() override { return PadFindDecide() >= 0; }
//     void Draw() override { TextPrintById(kNotice); }
//   };
//   notice.Open();
//   ...
//   if (!notice.IsRunning()) ...
#pragma once

namespace title {

class Screen {
 public:
  Screen() = default;
  virtual ~Screen();
  Screen(const Screen&) = delete;

  /// Those of higher layers, 0 to 2, lie on top. From a step of another screen it is opened as that one's child. False
  /// when it is still open, or there are too many; then it has to be asked again in a later frame.
  bool Open(int layer = 1);
  bool OpenChild(Screen* parent);
  /// Together with its children, in the next frame. False when it isn't open. An update can neither open nor close.
  bool Close();

  bool IsOpen() const;
  /// Until it is closed. It can't be opened again before the next frame.
  bool IsRunning() const { return IsOpen() && phase_ != Phase::Ended; }

 protected:
  // Each is called in every frame until it says that it is done; then the next one has its first turn at once.
  virtual bool StepOpening() { return true; }
  virtual bool StepRunning() { return false; }
  virtual bool StepClosing() { return true; }

  virtual void Update() {}
  virtual void Draw() {}

 private:
  friend class ScreenManager;
  enum class Phase { Opening, Running, Closing, Closed, Ended };

  void Step();

  int layer_ = 1;
  Screen* parent_ = nullptr;
  Phase phase_ = Phase::Ended;
  bool closes_ = false;
};

}  // namespace title
