// All commands by name, and the target objects of commands whose class isn't a component.
#pragma once
#include <memory>
#include <string>

#include "engine/core/event.hpp"
#include "engine/core/table.hpp"
#include "game/devtools/console/commands/a_debug_command.hpp"

struct CommandDeclaration;
struct DebugCommandAttribute;
struct MemberDescriptor;
enum class TargetPlatforms : uint8_t;

class CommandsRegistry {
 public:
  explicit CommandsRegistry(DebugConsoleProcessor& context) : _context(context) {}

  Event<ADebugCommand&> CommandRegistered;
  void RegisterCommand(std::unique_ptr<ADebugCommand> command);  // replaces one with the same name

  // Registers a function as a command at run time. A method runs only on `target`, if one is given.
  void RegisterCommand(MemberDescriptor function, DebugCommandAttribute attribute, Ref<Entity> target = nullptr);

  // Registers the declared commands for this platform. If two methods, two properties or two fields would get
  // the same name, the names of their classes are put in front. Returns how many commands were added.
  int RegisterDeclared(std::vector<const CommandDeclaration*> declarations, TargetPlatforms current);

  ADebugCommand* Find(std::string_view name) const;
  std::vector<ADebugCommand*> Commands() const;  // in the order of registration

 private:
  DebugConsoleProcessor& _context;
  Table<std::string, std::unique_ptr<ADebugCommand>> _commands;
};

class InstancesTargetRegistry {
 public:
  void Register(Ref<Entity> target);
  std::vector<Ref<Entity>> Get(bool (*fits)(Entity*)) const;  // only living targets, in the order of registration

 private:
  std::vector<Ref<Entity>> _targets;
};
