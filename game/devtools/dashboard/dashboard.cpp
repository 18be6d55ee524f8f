/*
 * Builds the dashboard from the registered commands and manages the floating button that opens the
 * console. A newly registered command just sets a flag, and OnFrame rebuilds the groups once the
 * content is visible. CreateGroups sorts the commands into categories with a filter toggle for
 * each, and the toggle that is turned on has Show fill the content. Categories hold names of
 * commands, not pointers, so a command that is replaced meanwhile does no harm. A second task
 * watches the size of the screen.
 */
#include "game/devtools/dashboard/dashboard.hpp"

#include "engine/camera/screen.hpp"
#include "engine/platform/platform_host.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/core/transform_extensions.hpp"
#include "game/devtools/console/debug_console.hpp"
#include "game/devtools/dashboard/command_info_panel.hpp"
#include "game/devtools/dashboard/dashboard_group.hpp"
#include "game/devtools/dashboard/widgets/floating_rect_transform.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(Dashboard);

namespace {
constexpr std::string_view PositionX = "FloatingButtonPositionX", PositionY = "FloatingButtonPositionY";
const Setting<std::string> ShowButtonOn{"console-button", "phones", "where a button on the screen opens the console",
                                        "phones|any"};

// Cuts at the last dot: "hero.stats.gold" belongs to "hero.stats", and a name without a dot to
// "other".
std::string GroupOf(const std::string& command) {
  const size_t stop = command.rfind('.');
  return stop == command.npos ? "other" : command.substr(0, stop);
}
}  // namespace

void Dashboard::Describe(Fields& f) {
  f("content", _content, Fill::Required);
  f("groupTemplate", _groupTemplate, Fill::Required);
  f("categoriesFilterContent", _categoriesFilterContent, Fill::Required);
  f("categoryGroup", _categoryGroup, Fill::Required);
  f("categoryFilterTemplate", _categoryFilterTemplate, Fill::Required);
  f("floatingOpenButton", _floatingOpenButton, Fill::Required);
  f("infoPanel", _infoPanel, Fill::Required);
}

void Dashboard::OnFirstFrame() {
  WireFloatingButton();
  Start().Detach();
  DeviseOrientationObserver().Detach();
}

void Dashboard::WireFloatingButton() {
  Preferences& prefs = Facade::Host->Prefs;
  _floatingOpenButton->Clicked.Add(this, [] { DebugConsole::Instance->Open(); });
  _floatingOpenButton->DragEnd.Add(this, [this, &prefs] {
    // The place is saved as shares, not pixels, so it still fits after the screen's size has
    // changed. Without a saved place, both shares are 0.5.
    const Vec2 place = _floatingOpenButton->Share();
    prefs.Set(PositionX, place.X);
    prefs.Set(PositionY, place.Y);
  });
  DebugConsole::Instance->IsOpenedChanged.Add(this, &Dashboard::ShowFloatingButton);
  ShowFloatingButton();
  _floatingOpenButton->Place({prefs.GetFloat(PositionX, 0.5f), prefs.GetFloat(PositionY, 0.5f)});
}

// Called at the start and whenever the console opens or closes, as the button is hidden while the
// console is open.
void Dashboard::ShowFloatingButton() {
  const bool isOffered = Facade::Host->Device.IsPhone() || Facade::Host->Settings[ShowButtonOn] == "any";
  _floatingOpenButton->Object().SetActive(isOffered && !DebugConsole::Instance->IsOpened());
}

Task<> Dashboard::Start() {
  co_await Wait::Seconds(1, this);
  DebugConsole::Instance->Processor.Commands.CommandRegistered.Add(this, [this](auto&) { _updateDelayed = true; });
  // Covers the commands registered before the listener was added. However many are registered
  // before the next visible frame, the groups are rebuilt once.
  _updateDelayed = true;
}

// The controls read values of the game, so they aren't made before the dashboard is visible.
void Dashboard::OnFrame() {
  // The flag stays set while the dashboard is hidden, so the rebuild is postponed, not lost.
  if (!_updateDelayed || !_content->Object().ActiveInTree()) return;
  _updateDelayed = false;
  CreateGroups();
}

Task<> Dashboard::DeviseOrientationObserver() {
  for (Vec2 size = Screen::Size();;) {
    // Unscaled time keeps the check running while the game is paused or slowed down.
    co_await Wait::Seconds(0.2, this, Clock::Unscaled);
    // The exchange stores the new size and returns the previous one, so the rest of the loop runs
    // once for each change that is noticed.
    if (std::exchange(size, Screen::Size()) == Screen::Size()) continue;
    _floatingOpenButton->Place(_floatingOpenButton->Share());  // keeps the button on the screen
    for (auto line : {"console.refresh-size", "console.refresh-scale"})
      DebugConsole::Instance->Processor.ExecuteCommand(line, true);
  }
}

void Dashboard::CreateGroups() {
  // The map orders the categories by title; the commands within each are sorted below by their
  // short names, as all of them share the same prefix or have none.
  std::map<std::string, std::vector<std::string>> groups;
  for (const ADebugCommand* command : DebugConsole::Instance->Processor.Commands.Commands())
    if (auto* member = dynamic_cast<const MemberCommand*>(command); member && member->IsOnDashboard())
      groups[GroupOf(command->Name)].push_back(command->Name);

  _categories.clear();
  for (auto& [title, commands] : groups) {
    std::ranges::sort(commands, {}, &ShortNameOf);
    _categories.push_back({title, std::move(commands)});
  }

  // The old toggles go before new ones are made. Their handlers refer to _categories by index,
  // which would no longer fit the new list.
  TransformExtensions::DestroyAllChild(*_categoriesFilterContent);
  UiToggle& all = AddToggle("All");
  all.Changed.Add(this, [this](bool isOn) {
    if (isOn) Show(_categories, true);
  });
  for (size_t i = 0; i < _categories.size(); ++i)
    AddToggle(_categories[i].Title).Changed.Add(this, [this, i](bool isOn) {
      // A span of one category, shown without a header since the chosen toggle already names it.
      if (isOn) Show(std::span(_categories).subspan(i, 1), false);
    });
  // Comes last, when its handler is in place, because the content is filled only by the toggles'
  // handlers.
  all.SetOn(true);
}

// The label and the object get the title, and the shared group ties the toggle to the other
// filters.
UiToggle& Dashboard::AddToggle(const std::string& title) {
  auto& toggle = *Clone(_categoryFilterTemplate->Root(), Place::Under(*_categoriesFilterContent)).Find<UiToggle>();
  toggle.Object().Name = title;
  toggle.FindBelow<UiText>()->SetText(title);
  toggle.SetGroup(_categoryGroup.Get());
  return toggle;
}

void Dashboard::Show(std::span<const Category> categories, bool withHeaders) {
  TransformExtensions::DestroyAllChild(*_content);
  for (auto& category : categories) {
    auto& group = *Clone(_groupTemplate->Root(), Place::Under(*_content)).Find<DashboardGroup>();
    group.Initialize(category.Title, category.Commands, withHeaders);
    // The group passes on the requests of its presenters, so the one panel serves all commands.
    group.InfoRequested.Add(this, [this](const MemberCommand& command) { _infoPanel->Show(command); });
  }
}
