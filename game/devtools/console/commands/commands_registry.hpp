// All commands by their names, and the objects on which those run that belong to no component.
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
  void RegisterCommand(std::unique_ptr<ADebugCommand> command);  // in the place of one with its name

  // A function with options of its own, which may be known only now. A method runs on its target alone.
  void RegisterCommand(MemberDescriptor function, DebugCommandAttribute attribute, Ref<Entity> target = nullptr);

  // Those for this platform. Two of one kind that come to the same name get their classes' names before it. Returns how
  // many commands there are.
  int RegisterDeclared(std::vector<const CommandDeclaration*> declarations, TargetPlatforms current);

  ADebugCommand* Find(std::string_view name) const;
  std::vector<ADebugCommand*> Commands() const;  // in the order of their coming

 private:
  DebugConsoleProcessor& _context;
  Table<std::string, std::unique_ptr<ADebugCommand>> _commands;
};

class InstancesTargetRegistry {
 public:
  void Register(Ref<Entity> target);
  std::vector<Ref<Entity>> Get(bool (*fits)(Entity*)) const;  // those that live, in the order of their coming

 private:
  std::vector<Ref<Entity>> _targets;
};
