// One command with its help, and a control for each of its arguments.
#pragma once
#include "game/devtools/console/commands/member_command.hpp"
#include "game/devtools/dashboard/widgets/control_kind.hpp"

class UiButton;
class UiCanvas;
class UiImage;
class UiText;
class ValueControl;

class ArgumentPresenter : public Component {
 public:
  void Present(const MemberCommand& command, const CommandParameter& parameter);
  std::string Argument() const;  // the argument's text in the command line; empty if it is left out
  void Describe(Fields& f) override;

 private:
  Ref<UiText> _label;
  Ref<ValueControl> _control;
  std::string _name;
};

class CommandInfoPanel : public Component {
 public:
  void Show(const MemberCommand& command);
  void Hide();

  void OnCreated() override;
  void OnDisabled() override { Hide(); }  // otherwise the blocker would remain when the console is closed
  void Describe(Fields& f) override;

 private:
  void ShowPage(bool isHelp);
  void FitInto(Vec2 room);                           // a small console may have less room than the panel's design
  SceneObject& CreateBlocker(const UiCanvas& root);  // which hides the panel on a click outside of it
  void CreateArgumentPresenters(const MemberCommand& command);
  void Execute();

  Color _blockerColor;
  Vec2 _designedSize;
  Ref<UiButton> _hide, _execute, _info, _closeInfo;
  Ref<SceneObject> _mainPanel, _infoPanel, _blocker;
  Ref<Transform> _argumentsContent;
  Ref<UiText> _helpLabel, _nameLabel;
  ControlTemplates _templates;
  std::vector<Ref<ArgumentPresenter>> _presenters;
  std::string _command;
};
