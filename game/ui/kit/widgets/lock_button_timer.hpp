// Disables a button for the first few seconds, and shows the countdown.
#pragma once
#include <optional>

#include "engine/scene/component.hpp"

class UILocalizedLabel;
class UiButton;

class LockButtonTimer : public Component {
 public:
  void Initialize(std::optional<int> seconds = {});  // later calls do nothing; OnFirstFrame calls it too

  void OnFirstFrame() override { Initialize(); }
  void Describe(Fields& f) override;

 private:
  Task<> CountDown();

  Ref<UiButton> _button;
  Ref<UILocalizedLabel> _label;
  int _durationInSeconds = 5;  // in the game's time; the 0 is shown for a second, too
  bool _initialized = false;
};
