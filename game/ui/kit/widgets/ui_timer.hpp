// Shows a countdown to a time of the game's clock, and then another object in its place, such as "The last chance".
#pragma once
#include "engine/core/date_time.hpp"
#include "engine/scene/component.hpp"

class IDateTimeProvider;
class UiText;

class UITimer : public Component {
 public:
  Task<bool> Initialize(DateTime utcFireTime);  // false if another countdown replaced it, or the timer was destroyed

  void Construct(Ref<IDateTimeProvider> dateTimeProvider) { _dateTimeProvider = dateTimeProvider; }
  void Describe(Fields& f) override;

 private:
  Ref<UiText> _timerLabel;
  Ref<SceneObject> _timerHolder, _lastChanceHolder;
  Ref<IDateTimeProvider> _dateTimeProvider;
  CancelSource _canceller;
};
