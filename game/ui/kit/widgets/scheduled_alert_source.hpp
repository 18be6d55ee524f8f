// The base of badge sources that count something in the save: however much changes, they tell once in a frame.
#pragma once
#include "game/core/observable_property.hpp"
#include "game/ui/kit/scheduler.hpp"
#include "game/ui/kit/widgets/ui_alert.hpp"

class ScheduledAlertSource : public Component, public IAlertSource {
 public:
  void UpdateUI() { Updated.RaiseGuarded(); }
  void SomethingChanged() { Scheduler::Schedule(this, &ScheduledAlertSource::UpdateUI); }

  void OnFirstFrame() final {
    Subscribe();
    UpdateUI();
  }

 protected:
  virtual void Subscribe() = 0;
  template <class... A> void Watch(Event<A...>& change) {
    change.Add(this, [this](auto&&...) { SomethingChanged(); });
  }
};
