// Keeps a button locked for the first seconds, and counts them down.
#pragma once
#include <optional>

#include "engine/scene/component.hpp"

class UILocalizedLabel;
class UiButton;

class LockButtonTimer : public Component {
 public:
  void Initialize(std::optional<int> seconds = {});  // only the first call counts; its first frame makes one

  void OnFirstFrame() override { Initialize(); }
  void Describe(Fields& f) override;

 private:
  Task<> CountDown();

  Ref<UiButton> _button;
  Ref<UILocalizedLabel> _label;
  int _durationInSeconds = 5;  // of the game's time; it shows 0 for a second too
  bool _initialized = false;
};
