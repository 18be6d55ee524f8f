/*
 * Switches the console's window between the log and the dashboard and stores the choice in the
 * preferences. Both toggles share a group, and UpdateTabs derives the visible objects and the
 * stored index from their state.
 */
#include "game/devtools/dashboard/console_tabs.hpp"

#include "engine/platform/platform_host.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(ConsoleTabs);

namespace {
constexpr std::string_view LastTabIndex = "ConsoleLastTabIndex";
constexpr int DefaultTab = 1;  // the dashboard; 0 is the log
}  // namespace

void ConsoleTabs::Describe(Fields& f) {
  f("group", _group, Fill::Self);
  f("console", _console, Fill::Required);
  f("dashboard", _dashboard, Fill::Required);
  f("consoleObjects", _consoleObjects);
  f("dashboardObjects", _dashboardObjects);
}

void ConsoleTabs::OnCreated() {
  const bool isDashboard = Facade::Host->Prefs.GetInt(LastTabIndex, DefaultTab) != 0;
  for (auto& tab : {_console, _dashboard}) tab->SetGroup(_group.Get());
  (isDashboard ? _dashboard : _console)->SetOn(true);
  // Added after the stored tab is restored, so that UpdateTabs can't save a half-restored state
  // over it. The call below then shows the right objects once.
  for (auto& tab : {_console, _dashboard}) tab->Changed.Add(this, [this](bool) { UpdateTabs(); });
  UpdateTabs();
}

void ConsoleTabs::UpdateTabs() {
  for (auto& object : _consoleObjects) object->SetActive(_console->IsOn());
  for (auto& object : _dashboardObjects) object->SetActive(_dashboard->IsOn());
  Facade::Host->Prefs.Set(LastTabIndex, _console->IsOn() ? 0 : 1);
}
