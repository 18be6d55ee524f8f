// A command that calls a function, or reads or writes a value, once or on each of its targets.
#pragma once
#include "game/devtools/console/commands/a_debug_command.hpp"
#include "game/devtools/members/member_descriptor.hpp"

// Returns the declared name or, by default, "set-god-mode" for "SetGodMode", with `prefix` and the declaration's own
// prefix in front.
std::string GenerateCommandName(const MemberDescriptor& member, const DebugCommandAttribute& attribute,
                                std::string_view prefix = {});

struct CommandParameter {
  const ParameterDescriptor& Type;
  const CommandOption& Option;  // the option that sets this parameter
  std::string DefaultValue;     // as text; if none is declared, the zero of its type or empty
  bool IsRequired;
};

class MemberCommand : public ADebugCommand {
 public:
  // With an instance, the command runs on that object alone. Throws if the declaration of a method doesn't name every
  // parameter.
  MemberCommand(MemberDescriptor member, DebugCommandAttribute attribute, std::string_view prefix = {},
                Ref<Entity> instance = nullptr);

  bool IsSuggested() const override { return int(_attribute.DisplayOptions) & int(CommandDisplayOptions::Console); }
  bool IsOnDashboard() const { return int(_attribute.DisplayOptions) & int(CommandDisplayOptions::Dashboard); }

  MemberDescriptor::Kinds Kind() const { return _member.Kind; }
  bool IsMethod() const { return Kind() == MemberDescriptor::Kinds::Method; }
  std::span<const CommandParameter> Parameters() const;

 private:
  ExecutionResult OnParsed(Values values) override;
  std::vector<std::any> ArgumentsFrom(Values values) const;
  std::vector<Ref<Entity>> GetInstances(Values values) const;

  MemberDescriptor _member;
  DebugCommandAttribute _attribute;
  Ref<Entity> _instance;
  mutable std::vector<CommandParameter> _parametersCache;  // filled by Parameters()
};
