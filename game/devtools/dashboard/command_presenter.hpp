// The controls that stand for commands on the dashboard.
#pragma once
#include <array>
#include <string>

#include "engine/ui/ui_image.hpp"
#include "game/devtools/console/commands/member_command.hpp"

class UiButton;
class UiText;
class ValueControl;

// Call it each time the command is used, and don't keep the pointer: the command may be replaced.
MemberCommand* FindMemberCommand(std::string_view name);
std::string_view ShortNameOf(std::string_view commandName);  // returns "gold" for "hero.gold"

class CommandPresenterBase : public Component {
 public:
  using Icons = std::array<Ptr<Sprite>, 3>;  // indexed by MemberDescriptor::Kinds
  Event<const MemberCommand&> InfoRequested;

  void Present(const MemberCommand& command, const Icons& icons);

  void OnCreated() override;
  void OnEnabled() override;  // updates the value, which may have changed
  void Describe(Fields& f) override;

 protected:
  virtual void PresentInternal(const MemberCommand& command) = 0;
  virtual LayoutSize WidthFor(LayoutSize besideItsLabel) const { return besideItsLabel; }
  void RequestInfo();
  const std::string& CommandName() const { return _command; }

 private:
  void UpdateLayout();
  Ref<UiText> _label;
  Ref<UiButton> _info;
  Ref<UiImage> _icon;
  std::string _command;
};

// Runs a command that needs no arguments, or opens a panel to enter them.
class GenericCommandPresenter : public CommandPresenterBase {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void PresentInternal(const MemberCommand& command) override;
  void Execute();
  Ref<SceneObject> _requiredParametersSelection, _nonRequiredParametersSelection;
  Ref<UiButton> _button;
};

// Runs a command with the chosen value as its argument. For fields and properties, it shows the present value.
class ValueCommandPresenter : public CommandPresenterBase {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void PresentInternal(const MemberCommand& command) override;
  LayoutSize WidthFor(LayoutSize besideItsLabel) const override;
  void Execute(const std::string& value);
  Ref<ValueControl> _control;
};
