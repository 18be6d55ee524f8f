// The base of alert sources that count something in the save. They raise Updated at most once per frame.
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
