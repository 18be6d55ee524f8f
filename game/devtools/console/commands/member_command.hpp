// A command that calls a method, or reads and writes a value, on each of its targets.
#pragma once
#include "game/devtools/console/commands/a_debug_command.hpp"
#include "game/devtools/members/member_descriptor.hpp"

// "SetGodMode" becomes "set-god-mode", behind `prefix` and that of the declaration.
std::string GenerateCommandName(const MemberDescriptor& member, const DebugCommandAttribute& attribute,
                                std::string_view prefix = {});

struct CommandParameter {
  const ParameterDescriptor& Type;
  const CommandOption& Option;  // that carries it
  std::string DefaultValue;     // or the zero of its type
  bool IsRequired;
};

class MemberCommand : public ADebugCommand {
 public:
  // With an instance it runs on that alone. Throws if the declaration doesn't name every parameter.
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
  mutable std::vector<CommandParameter> _parametersCache;  // filled when somebody asks for them
};
