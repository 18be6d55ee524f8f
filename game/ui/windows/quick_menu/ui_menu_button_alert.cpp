/*
 * Adds up the badge's count from the linked sources, the sign-in state and a stored dungeon
 * reminder, and raises Updated when one of them changes. Sources and sign-in report their own
 * changes, but the reminder depends on time, so a loop polls it.
 */
#include "game/ui/windows/quick_menu/ui_menu_button_alert.hpp"

#include "engine/data/types.hpp"
#include "game/platform/cloud/cloud_auth.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/quick_menu/quick_menu_waiting.hpp"

REGISTER_TYPE(UIMenuButtonAlert);

int UIMenuButtonAlert::SignInCount() { return Facade::CloudAuth && !Facade::CloudAuth->IsSignedIn() ? 1 : 0; }

int UIMenuButtonAlert::Count() const {
  int count = SignInCount() + _reminders;
  for (auto source : _sources)
    if (source) count += source->Count();
  return count;
}

void UIMenuButtonAlert::OnCreated() {
  for (auto source : _sources)
    if (source) source->Updated.Add(this, &UIMenuButtonAlert::Raise);
  if (Facade::CloudAuth) Facade::CloudAuth->IsSignedInChanged.Add(this, [this](ICloudAuth&) { Raise(); });
  PollReminders().Detach();
}

Task<> UIMenuButtonAlert::PollReminders() {
  while (true) {
    const int reminders = QuickMenuWaiting::ReminderCount();
    // The new value is stored before the event is raised, so a listener that calls Count() at once
    // gets the new total.
    if (std::exchange(_reminders, reminders) != reminders) Raise();
    co_await Wait::Seconds(_reminderPollSeconds, this, Clock::Unscaled);
  }
}
