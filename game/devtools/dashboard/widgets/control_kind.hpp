// Chooses the control for a command on the dashboard, and for an argument on the command's panel.
#pragma once
#include "engine/assets/template.hpp"

struct CommandParameter;
class MemberCommand;

enum class ControlKind : uint8_t { Button, Toggle, Switch, Dropdown, Input };

ControlKind ControlFor(const MemberCommand& command);
ControlKind ControlFor(const MemberCommand& command, const CommandParameter& parameter);

// The templates of the controls: there is one set for commands and one for arguments.
struct ControlTemplates {
  Ptr<Template> Button, Toggle, Switch, Dropdown, Input;

  template <class T> T& Create(ControlKind kind, Transform& parent) const {
    const Ptr<Template>* const all[]{&Button, &Toggle, &Switch, &Dropdown, &Input};
    return *Clone((*all[size_t(kind)])->Root(), Place::Under(parent)).template Find<T>();
  }
  void Describe(Fields& f) {
    f("button", Button);
    f("toggle", Toggle);
    f("switch", Switch);
    f("dropdown", Dropdown);
    f("input", Input);
  }
};
