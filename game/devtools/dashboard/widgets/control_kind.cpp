/*
 * Picks a control from the number of parameters, their type, and how many values are known for
 * them. The result is also an index into the array in ControlTemplates::Create, so the order of
 * the enum and of that array must stay the same.
 */
#include "game/devtools/dashboard/widgets/control_kind.hpp"

#include "game/devtools/console/commands/member_command.hpp"

namespace {
constexpr size_t MostSwitches = 4;  // more values are shown in a dropdown

ControlKind ByValues(const MemberCommand& command, const CommandParameter& parameter) {
  const size_t count = command.ValuesOf(parameter.Option).size();
  // No known values give a text field, 1 to 4 give switches, and 5 or more a dropdown.
  return count == 0 ? ControlKind::Input : count <= MostSwitches ? ControlKind::Switch : ControlKind::Dropdown;
}
}  // namespace

ControlKind ControlFor(const MemberCommand& command) {
  const auto parameters = command.Parameters();
  if (parameters.size() != 1) return ControlKind::Button;
  const bool isOptional = command.IsMethod() && !parameters[0].IsRequired, isBool = parameters[0].Type.IsBool;
  if (isBool && !command.IsMethod()) return ControlKind::Toggle;
  if (isOptional) return isBool ? ControlKind::Button : ControlKind::Input;
  return ByValues(command, parameters[0]);
}

ControlKind ControlFor(const MemberCommand& command, const CommandParameter& parameter) {
  if (!parameter.Type.IsBool) return ByValues(command, parameter);
  // A toggle is either on or off and so can't leave an optional argument out, while a switch can
  // have nothing chosen.
  return parameter.IsRequired ? ControlKind::Toggle : ControlKind::Switch;
}
