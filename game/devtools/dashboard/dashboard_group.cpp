/*
 * Fills one group of the dashboard with a presenter for each of its commands and folds it in and
 * out. Initialize sets up the header and looks up the commands by name, and AddPresenter picks the
 * template that suits each. Requests for details are passed up from the presenters to whoever made
 * the group.
 */
#include "game/devtools/dashboard/dashboard_group.hpp"

#include "engine/text/ui_text.hpp"
#include "engine/ui/layout/ui_layout_element.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/devtools/console/debug_console.hpp"
#include "game/devtools/dashboard/dashboard_layout.hpp"

REGISTER_TYPE(DashboardGroup);

void DashboardGroup::Describe(Fields& f) {
  f("toggle", _toggle, Fill::Child);
  f("layout", _layout, Fill::Self);
  f("title", _title, Fill::Required);
  f("header", _header, Fill::Required);
  f("element", _element, Fill::Self);
  f("presenters", _presenters);
  f("methodIcon", _methodIcon);
  f("fieldIcon", _fieldIcon);
  f("propertyIcon", _propertyIcon);
}

void DashboardGroup::OnCreated() { _toggle->Changed.Add(this, &DashboardGroup::Unfold); }

// A layout that is disabled still lists the controls that it had when it was enabled.
void DashboardGroup::Unfold(bool open) {
  // A copy, as the layout's list may change during the loop. Disabling the layout before the
  // controls are hidden lets it keep listing them for the next unfolding.
  const std::vector<Ref<UiRect>> controls(_layout->Items().begin(), _layout->Items().end());
  _layout->SetEnabled(open);
  for (auto& control : controls) control->Object().SetActive(open);
}

void DashboardGroup::Initialize(const std::string& title, std::span<const std::string> commands, bool showHeader) {
  _header->SetActive(showHeader);
  _element->SetMin({-1, showHeader ? 80.f : 5.f});
  Vec4 padding = _layout->Padding();
  padding.W = showHeader ? 95 : 15;
  _layout->SetPadding(padding);
  Object().Name = title;
  _title->SetText(title);

  // Held until the end of the method, because presenting a field or property runs its command to
  // read the value.
  const auto silence = DebugConsole::Instance->Processor.Silence();
  for (auto& name : commands)
    if (const MemberCommand* command = FindMemberCommand(name)) AddPresenter(*command);
}

void DashboardGroup::AddPresenter(const MemberCommand& command) {
  auto& presenter = _presenters.Create<CommandPresenterBase>(ControlFor(command), Tf());
  // The order must follow the numbers of command.Kind(), by which Present picks the icon.
  presenter.Present(command, {_methodIcon, _propertyIcon, _fieldIcon});
  presenter.InfoRequested.Add(this, [this](const MemberCommand& about) { InfoRequested.Raise(about); });
}
