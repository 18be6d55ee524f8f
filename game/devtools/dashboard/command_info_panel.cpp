/*
 * Shows a panel in which the arguments of one command are entered, and then runs it. Show puts the
 * panel above the rest of the console with a blocker right beneath it, and makes a presenter for
 * each parameter. Execute joins the presenters' texts to the command's name, passes the line to
 * the console and hides the panel. The command is remembered by name and looked up again when its
 * help is wanted.
 */
#include "game/devtools/dashboard/command_info_panel.hpp"

#include "engine/text/ui_text.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/core/transform_extensions.hpp"
#include "game/devtools/console/debug_console.hpp"
#include "game/devtools/dashboard/command_presenter.hpp"
#include "game/devtools/dashboard/widgets/value_control.hpp"

REGISTER_TYPE(ArgumentPresenter);
REGISTER_TYPE(CommandInfoPanel);

void ArgumentPresenter::Describe(Fields& f) {
  f("label", _label, Fill::Required);
  f("control", _control, Fill::Self);
}

// If the possible values of a required argument are known, one of them is preselected.
void ArgumentPresenter::Present(const MemberCommand& command, const CommandParameter& parameter) {
  Object().Name = _name = parameter.Option.Names[0];
  _label->SetText(_name);
  const auto values = command.ValuesOf(parameter.Option);
  // An empty list of values counts as known, so values[0] below is read only when there is one.
  // With the values "low" and "high" and a default of "", a required argument starts as "low"; a
  // default of "high" would be kept.
  const bool isKnown = parameter.Type.IsBool || values.empty() || Contains(values, parameter.DefaultValue);
  _control->Show({parameter.IsRequired && !isKnown ? values[0] : parameter.DefaultValue, values, !parameter.IsRequired,
                  parameter.Type.Number});
}

// The space at the end separates it from the next argument, so Execute can simply append the
// texts. An argument "amount" with the value 5 gives --amount="5" and a space.
std::string ArgumentPresenter::Argument() const {
  const auto value = _control->Value();
  return value ? fmt::format("--{}=\"{}\" ", _name, *value) : "";
}

void CommandInfoPanel::Describe(Fields& f) {
  f("blockerColor", _blockerColor);
  f("hide", _hide, Fill::Required);
  f("execute", _execute, Fill::Required);
  f("info", _info, Fill::Required);
  f("closeInfo", _closeInfo, Fill::Required);
  f("mainPanel", _mainPanel, Fill::Required);
  f("infoPanel", _infoPanel, Fill::Required);
  f("argumentsContent", _argumentsContent, Fill::Required);
  f("helpLabel", _helpLabel, Fill::Required);
  f("nameLabel", _nameLabel, Fill::Required);
  f("presenters", _templates);
}

void CommandInfoPanel::OnCreated() {
  _hide->Clicked.Add(this, &CommandInfoPanel::Hide);
  _info->Clicked.Add(this, [this] { ShowPage(true); });
  _closeInfo->Clicked.Add(this, [this] { ShowPage(false); });
  _execute->Clicked.Add(this, &CommandInfoPanel::Execute);
  // Taken before FitInto first changes the size. FitInto starts from this size each time, so a
  // panel once shrunk for a small console grows back when there is room.
  _designedSize = static_cast<UiRect&>(Tf()).Size();
  Hide();
}

void CommandInfoPanel::ShowPage(bool isHelp) {
  // If the command has been removed since the panel was opened, the help page still opens, with
  // the text it had before.
  const MemberCommand* command = isHelp ? FindMemberCommand(_command) : nullptr;
  if (command) _helpLabel->SetText(command->GetHelp());
  _mainPanel->SetActive(!isHelp);
  _infoPanel->SetActive(isHelp);
}

void CommandInfoPanel::FitInto(Vec2 room) {
  static_cast<UiRect&>(Tf()).SetSize({std::min(_designedSize.X, room.X), std::min(_designedSize.Y, room.Y)});
}

void CommandInfoPanel::Show(const MemberCommand& command) {
  // Removes the blocker of a command that is still shown; otherwise the new one would replace the
  // only reference to it.
  Hide();
  ShowPage(false);
  FitInto(static_cast<const UiRect&>(*Tf().Parent()).Size());
  const UiCanvas& root = UiCanvas::Of(*Tf().Parent())->Root();
  auto& canvas = Object().FindOrAdd<UiCanvas>();
  canvas.SetSortsItself(true);
  canvas.SetSortingLayer(root.SortingLayer());
  // Must be set before CreateBlocker, which places the blocker one below this order: with a root
  // at 0, the panel is at 100 and the blocker at 99.
  canvas.SetOrder(root.Order() + 100);
  _command = command.Name;
  _blocker = &CreateBlocker(root);
  Object().SetActive(true);
  CreateArgumentPresenters(command);

  // "hero.gold" appears as a small grey "hero." followed by "gold" in full size.
  const std::string_view shortName = ShortNameOf(_command);
  _nameLabel->SetText(fmt::format("<color=#AAA><size=60%>{}</size></color>{}",
                                  _command.substr(0, _command.size() - shortName.size()), shortName));
}

void CommandInfoPanel::Hide() {
  if (_blocker) _blocker->Destroy();
  // Hide may be called again when nothing is shown, for instance by OnDisabled, and then has no
  // blocker to destroy.
  _blocker = nullptr;
  Object().SetActive(false);
}

SceneObject& CommandInfoPanel::CreateBlocker(const UiCanvas& root) {
  SceneObject& blocker = Object().InScene()->Create<UiRect>("Blocker", &root.Tf());
  static_cast<UiRect&>(blocker.Tf()).Fill();
  auto& canvas = blocker.Add<UiCanvas>();
  canvas.SetSortsItself(true);
  canvas.SetSortingLayer(root.SortingLayer());
  canvas.SetOrder(Find<UiCanvas>()->Order() - 1);
  blocker.Add<UiImage>().SetTint(_blockerColor);
  blocker.Add<UiButton>().Clicked.Add(this, &CommandInfoPanel::Hide);
  return blocker;
}

void CommandInfoPanel::CreateArgumentPresenters(const MemberCommand& command) {
  // The references are dropped before the objects they point to are destroyed.
  _presenters.clear();
  TransformExtensions::DestroyAllChild(*_argumentsContent);
  for (const CommandParameter& parameter : command.Parameters()) {
    auto& presenter = _templates.Create<ArgumentPresenter>(ControlFor(command, parameter), *_argumentsContent);
    presenter.Present(command, parameter);
    _presenters.push_back(&presenter);
  }
}

void CommandInfoPanel::Execute() {
  std::string line = _command + " ";
  for (auto& presenter : _presenters) line += presenter->Argument();
  DebugConsole::Instance->Processor.ExecuteCommand(line);
  Hide();
}
