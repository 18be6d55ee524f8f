// Counts the alerts for the badge on the menu button: those of its sources (new mail), a missing sign-in, a dungeon
// reminder.
#pragma once
#include <vector>

#include "game/ui/kit/widgets/ui_alert.hpp"

class UIMenuButtonAlert : public Component, public IAlertSource {
 public:
  int Count() const override;
  static int SignInCount();

  void OnCreated() override;
  void Describe(Fields& f) override {
    f("sources", _sources);
    f("reminderPollSeconds", _reminderPollSeconds);
  }

 private:
  Task<> PollReminders();
  void Raise() { Updated.RaiseGuarded(); }

  std::vector<Ref<IAlertSource>> _sources;
  float _reminderPollSeconds = 5;
  int _reminders = 0;
};
