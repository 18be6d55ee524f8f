/*
 * Presents a command as a control on the dashboard, either as a button or as a control for a
 * value. Present fills in what both have in common, then leaves the rest to PresentInternal and
 * finally works out the width. The command is kept by name and looked up at each use. Whoever
 * creates a presenter listens to InfoRequested to open the panel with the command's details.
 */
#include "game/devtools/dashboard/command_presenter.hpp"

#include "engine/text/ui_text.hpp"
#include "engine/ui/layout/ui_layout_element.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/devtools/console/debug_console.hpp"
#include "game/devtools/dashboard/widgets/value_control.hpp"

REGISTER_TYPE(CommandPresenterBase);
REGISTER_TYPE(GenericCommandPresenter);
REGISTER_TYPE(ValueCommandPresenter);

namespace {
constexpr float LeastLabel = 180, MostLabel = 650, AroundLabel = 90;

// Runs the command by its name alone, without an argument, and takes the text of the first result.
// If nothing is returned, the value is empty.
std::string CurrentValue(const MemberCommand& command) {
  const auto results = command.Context->ExecuteCommand(command.Name, true).ReturnValues;
  return results.empty() ? "" : results[0].ReturnValue.Text;
}
}  // namespace

// Also null for a registered command that isn't a MemberCommand.
MemberCommand* FindMemberCommand(std::string_view name) {
  return dynamic_cast<MemberCommand*>(DebugConsole::Instance->Processor.Commands.Find(name));
}

std::string_view ShortNameOf(std::string_view commandName) {
  return commandName.substr(commandName.rfind('.') + 1);  // npos + 1 is 0
}

void CommandPresenterBase::Describe(Fields& f) {
  f("label", _label, Fill::Required);
  f("info", _info, Fill::Required);
  f("icon", _icon, Fill::Required);
}

void CommandPresenterBase::OnCreated() { _info->Clicked.Add(this, &CommandPresenterBase::RequestInfo); }

void CommandPresenterBase::OnEnabled() {
  // The name is empty until Present has been called. Methods are left out as they have no present
  // value that could have changed.
  const MemberCommand* command = _command.empty() ? nullptr : FindMemberCommand(_command);
  if (command && !command->IsMethod()) PresentInternal(*command);
}

void CommandPresenterBase::RequestInfo() {
  if (const MemberCommand* command = FindMemberCommand(_command)) InfoRequested.Raise(*command);
}

void CommandPresenterBase::Present(const MemberCommand& command, const Icons& icons) {
  Object().Name = _command = command.Name;
  _label->SetText(ShortNameOf(command.Name));
  _icon->Show(icons[size_t(command.Kind())]);
  PresentInternal(command);
  UpdateLayout();
}

// If a name is too long for its label, asks for only half of its width, as if it were broken into two lines.
void CommandPresenterBase::UpdateLayout() {
  float width = std::clamp(_label->Preferred().X, LeastLabel, MostLabel);
  // With a label 200 wide, a preferred width of 500 becomes 250, and the element asks for at least
  // 250 + 90 = 340. A preferred width of 300 would be halved to 150, but is raised to 180, which
  // gives 270.
  if (width > _label->Area().Length(Axis::X)) width = std::clamp(width / 2, LeastLabel, MostLabel);
  const LayoutSize wish = WidthFor({.Min = width + AroundLabel, .Flexible = 1});
  auto& element = Object().FindOrAdd<UiLayoutElement>();
  // Only the horizontal wishes are replaced; the vertical ones stay as they were set on the
  // element.
  element.SetMin({wish.Min, element.Min().Y});
  element.SetFlexible({wish.Flexible, element.Flexible().Y});
}

void GenericCommandPresenter::Describe(Fields& f) {
  CommandPresenterBase::Describe(f);
  f("button", _button, Fill::Self);
  f("requiredParametersSelection", _requiredParametersSelection, Fill::Required);
  f("nonRequiredParametersSelection", _nonRequiredParametersSelection, Fill::Required);
}

void GenericCommandPresenter::OnCreated() {
  CommandPresenterBase::OnCreated();
  _button->Clicked.Add(this, &GenericCommandPresenter::Execute);
}

// At most one of the two markers is shown, and neither for a command without parameters. Execute
// relies on this: it reads the first marker to learn whether arguments must be entered.
void GenericCommandPresenter::PresentInternal(const MemberCommand& command) {
  const auto parameters = command.Parameters();
  const bool isRequired = std::ranges::any_of(parameters, &CommandParameter::IsRequired);
  _requiredParametersSelection->SetActive(isRequired);
  _nonRequiredParametersSelection->SetActive(!parameters.empty() && !isRequired);
}

void GenericCommandPresenter::Execute() {
  // ActiveSelf is the marker's own flag, as set by PresentInternal. Optional parameters don't open
  // the panel: the command runs by name alone.
  if (_requiredParametersSelection->ActiveSelf())
    RequestInfo();
  else
    DebugConsole::Instance->Processor.ExecuteCommand(CommandName());
}

void ValueCommandPresenter::Describe(Fields& f) {
  CommandPresenterBase::Describe(f);
  f("control", _control, Fill::Self);
}

void ValueCommandPresenter::OnCreated() {
  CommandPresenterBase::OnCreated();
  _control->Chosen.Add(this, &ValueCommandPresenter::Execute);
}

void ValueCommandPresenter::PresentInternal(const MemberCommand& command) {
  // The command must have at least one parameter, since the first is read unchecked.
  const CommandParameter parameter = command.Parameters()[0];
  const bool isMethod = command.IsMethod();
  _control->Show({isMethod ? parameter.DefaultValue : CurrentValue(command), command.ValuesOf(parameter.Option),
                  isMethod, parameter.Type.Number});
  // A method's value is an argument to run it with, not a state to display, so no choice stays
  // marked, here or after Execute.
  if (isMethod) _control->Deselect();
}

LayoutSize ValueCommandPresenter::WidthFor(LayoutSize besideItsLabel) const {
  return _control->WidthFor(besideItsLabel);
}

void ValueCommandPresenter::Execute(const std::string& value) {
  const MemberCommand* command = FindMemberCommand(CommandName());
  // Found out before the command runs, because running it may replace or remove the command that
  // the pointer refers to.
  const bool isMethod = command && command->IsMethod();
  DebugConsole::Instance->Processor.ExecuteCommand(fmt::format("{} \"{}\"", CommandName(), value));
  if (isMethod) _control->Deselect();
}
