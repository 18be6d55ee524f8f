/*
 * Owns the commands by name and creates them from declarations or from functions given at run
 * time. Every way of registering ends in the first RegisterCommand, which sets the context, stores
 * the command and then tells the listeners. InstancesTargetRegistry separately keeps references to
 * objects that methods can run on.
 */
#include "game/devtools/console/commands/commands_registry.hpp"

#include "game/core/collection_extensions.hpp"
#include "game/devtools/console/commands/member_command.hpp"
#include "game/devtools/console/debug_console_processor.hpp"

void CommandsRegistry::RegisterCommand(std::unique_ptr<ADebugCommand> command) {
  // Taken before the move, which leaves the pointer empty.
  ADebugCommand& registered = *command;
  registered.Context = &_context;
  // A command of the same name is destroyed here, so pointers to it from Find or Commands become
  // invalid.
  _commands[registered.Name] = std::move(command);
  try {
    // Listeners get a command that is already stored and has its context. If one throws, the error
    // is logged and the command stays registered.
    CommandRegistered.Raise(registered);
  } catch (const std::exception& error) { _context.Logger.LogException(error); }
}

void CommandsRegistry::RegisterCommand(MemberDescriptor function, DebugCommandAttribute attribute, Ref<Entity> target) {
  RegisterCommand(std::make_unique<MemberCommand>(std::move(function), std::move(attribute), "", target));
}

int CommandsRegistry::RegisterDeclared(std::vector<const CommandDeclaration*> declarations, TargetPlatforms current) {
  // A declaration stays if it shares a bit with the current platform or with Any.
  std::erase_if(declarations, [&](const CommandDeclaration* one) {
    return (int(one->Attribute.Platforms) & (int(current) | int(TargetPlatforms::Any))) == 0;
  });
  auto keyOf = [](const CommandDeclaration* one) {
    return std::pair(one->Member.Kind, GenerateCommandName(one->Member, one->Attribute));
  };
  std::ranges::stable_sort(declarations, {}, keyOf);  // otherwise the order would depend on the linker
  const int before = _commands.Count();
  for (auto* one : declarations) {
    // This search needs the sorting above, by the same key. Two methods that would both be called
    // "x" each find a range of 2, so both get their class in front.
    const bool clashes = std::ranges::equal_range(declarations, keyOf(one), {}, keyOf).size() > 1;
    RegisterCommand(
        std::make_unique<MemberCommand>(one->Member, one->Attribute, clashes ? one->Member.DeclaringType() : ""));
  }
  // A command that replaced another doesn't raise the count.
  return _commands.Count() - before;
}

ADebugCommand* CommandsRegistry::Find(std::string_view name) const {
  auto* found = _commands.Find(name);
  return found ? found->get() : nullptr;
}

std::vector<ADebugCommand*> CommandsRegistry::Commands() const {
  std::vector<ADebugCommand*> all;
  for (auto& [name, command] : _commands) all.push_back(command.get());
  return all;
}

void InstancesTargetRegistry::Register(Ref<Entity> target) { AddUnique(_targets, target); }

std::vector<Ref<Entity>> InstancesTargetRegistry::Get(bool (*fits)(Entity*)) const {
  // Filters a copy, so the registry itself is unchanged. Dead targets are tested first, so `fits`
  // doesn't get a null pointer.
  auto found = _targets;
  std::erase_if(found, [&](auto target) { return !target || !fits(target.Get()); });
  return found;
}
