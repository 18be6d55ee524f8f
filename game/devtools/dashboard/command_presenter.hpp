// The controls that stand for commands on the dashboard.
#pragma once
#include <array>
#include <string>

#include "engine/ui/ui_image.hpp"
#include "game/devtools/console/commands/member_command.hpp"

class UiButton;
class UiText;
class ValueControl;

// By its name: one that is registered later may take a command's place.
MemberCommand* FindMemberCommand(std::string_view name);
std::string_view ShortNameOf(std::string_view commandName);  // "gold" of "hero.gold"

class CommandPresenterBase : public Component {
 public:
  using Icons = std::array<Ptr<Sprite>, 3>;  // by MemberDescriptor::Kinds
  Event<const MemberCommand&> InfoRequested;

  void Present(const MemberCommand& command, const Icons& icons);

  void OnCreated() override;
  void OnEnabled() override;  // the value may have changed meanwhile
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

// Runs a command without arguments, or asks for those that it needs.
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

// Runs a command with the value that is chosen. Of fields and properties it shows the present one.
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
