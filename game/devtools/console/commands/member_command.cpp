/*
 * Turns a described member and its declaration into a console command, from its name and options
 * to the calls on its targets. The constructor lists the options in the order of the parameters
 * and, if the member needs a target and no instance is given, adds one for target names at the
 * end. OnParsed receives the parsed values in that same order, converts them to arguments, picks
 * the targets and invokes the member on them. Option, value, parameter and argument with the same
 * index belong together, so a change to the order in one place has to be made in the others.
 */
#include "game/devtools/console/commands/member_command.hpp"

#include "game/core/collection_extensions.hpp"
#include "game/devtools/console/debug_console_processor.hpp"
#include "game/devtools/members/command_line_text.hpp"

using namespace CommandLineText;

namespace {
// Declared values win: a bool or an enum that lists its own gets no generated ones. The commands
// that provide values at run time are kept either way.
AvailableValuesHint HintFor(const ParameterDescriptor& parameter, const OptionDeclaration& declared) {
  AvailableValuesHint hint{declared.AvailableValues, declared.DynamicValuesProviderCommandNames};
  if (!hint.StaticValues.empty()) return hint;
  if (parameter.IsBool) hint.StaticValues = {"true", "false"};
  if (parameter.Names)
    for (auto& enumerator : parameter.Names().All()) hint.StaticValues.emplace_back(enumerator.Name);
  return hint;
}

CommandOption OptionFor(const ParameterDescriptor& parameter, const OptionDeclaration& declared) {
  CommandOption option{{declared.Name}, OptionValueType::Required, declared.Description, HintFor(parameter, declared)};
  option.Names.insert(option.Names.end(), declared.AlternativeNames.begin(), declared.AlternativeNames.end());
  option.TakesTheRest = declared.TakesTheRest;
  // The order of these two checks matters: a default makes the value optional, and the default
  // "false" of a bool then narrows that to a flag without a value. A bool with the default "true"
  // stays optional, so "-name=false" can still turn it off.
  if (declared.Default) option.ValueType = OptionValueType::Optional;
  if (parameter.IsBool && declared.Default == "false") option.ValueType = OptionValueType::None;
  return option;
}

std::vector<CommandOption> OptionsOf(const MemberDescriptor& member, const DebugCommandAttribute& attribute,
                                     bool hasInstance) {
  std::vector<CommandOption> options;
  // Anything but a method has a single option, whose value may be left out; ArgumentsFrom then
  // leaves the argument empty.
  if (member.Kind != MemberDescriptor::Kinds::Method) {
    const auto declared = attribute.Options.empty() ? OptionDeclaration() : attribute.Options[0];
    options.push_back({declared.AlternativeNames, OptionValueType::Optional, declared.Description,
                       HintFor(member.Parameters[0], declared)});
    if (options[0].Names.empty()) options[0].Names = {"value", "v"};
  } else if (attribute.Options.size() != member.Parameters.size()) {
    throw std::logic_error(
        fmt::format("the command {} must name its {} options", member.Spelling, member.Parameters.size()));
  } else {
    for (size_t i = 0; i < member.Parameters.size(); ++i)
      options.push_back(OptionFor(member.Parameters[i], attribute.Options[i]));
  }
  // Has to stay the last option, because GetInstances reads its value at the index just past the
  // parameters.
  if (member.IsTarget && !hasInstance)
    options.push_back(
        {{"targets", "t"},
         OptionValueType::Optional,
         "Provide targets for instances command. This has highest priority over any `InstanceTargetType`"});
  return options;
}

// Puts a dash before an upper-case letter and in place of an underscore, but not after another
// dash: "SetGodMode" becomes "-Set-God-Mode", then "set-god-mode" once trimmed and lowered.
// Capitals in a row are split, so "ShowFPS" gives "show-f-p-s".
std::string WithDashes(std::string_view memberName) {
  std::string name;
  for (char c : memberName) {
    const bool isDash = c == '_' || c == '-';
    if ((isDash || std::isupper(uint8_t(c))) && !name.ends_with('-')) name += '-';
    if (!isDash) name += c;
  }
  return Lower(Trim(name, "-"));
}

}  // namespace

std::string GenerateCommandName(const MemberDescriptor& member, const DebugCommandAttribute& attribute,
                                std::string_view prefix) {
  std::string name;
  for (std::string_view one : {prefix, std::string_view(attribute.Prefix)})
    if (!one.empty()) name += fmt::format("{}.", one);
  // A declared name is taken as it is, with no dashes added and its case kept.
  return name + (attribute.Name.empty() ? WithDashes(member.Name()) : attribute.Name);
}

// The base class is initialized before the fields, so the name and options are built before
// `member` and `attribute` are moved from.
MemberCommand::MemberCommand(MemberDescriptor member, DebugCommandAttribute attribute, std::string_view prefix,
                             Ref<Entity> instance)
    : ADebugCommand(GenerateCommandName(member, attribute, prefix), attribute.Description,
                    OptionsOf(member, attribute, bool(instance))),
      _member(std::move(member)),
      _attribute(std::move(attribute)),
      _instance(instance) {}

std::span<const CommandParameter> MemberCommand::Parameters() const {
  // Starting at the size of the cache means that the first call fills it and later calls add
  // nothing. The entries refer to elements of `_member.Parameters` and Options(), which must stay
  // in place.
  for (size_t i = _parametersCache.size(); i < _member.Parameters.size(); ++i) {
    const ParameterDescriptor& type = _member.Parameters[i];
    const auto fallback = IsMethod() ? _attribute.Options[i].Default : std::nullopt;
    _parametersCache.push_back(
        {type, Options()[i], fallback.value_or(type.Zero ? type.Zero() : std::string()), !fallback.has_value()});
  }
  return _parametersCache;
}

std::vector<std::any> MemberCommand::ArgumentsFrom(Values values) const {
  std::vector<std::any> arguments(_member.Parameters.size());
  // Collects the names of all unset parameters, so that one error reports them together. A bool
  // without a default isn't among them: it becomes false.
  std::string missing;
  for (size_t i = 0; i < arguments.size(); ++i) {
    const ParameterDescriptor& parameter = _member.Parameters[i];
    // The value of a flag that is set is its own name, so it means true and must not be converted.
    if (values[i])
      arguments[i] = Options()[i].ValueType == OptionValueType::None ? true : parameter.Convert(Unquote(*values[i]));
    else if (_member.Kind != MemberDescriptor::Kinds::Method)
      continue;
    else if (auto& fallback = _attribute.Options[i].Default)
      arguments[i] = parameter.Convert(*fallback);
    else if (parameter.IsBool)
      arguments[i] = false;
    else
      missing += _attribute.Options[i].Name + "\n";
  }
  if (!missing.empty()) throw std::invalid_argument("There are some parameters not set\n" + missing);
  return arguments;
}

std::vector<Ref<Entity>> MemberCommand::GetInstances(Values values) const {
  using enum InstanceTargetType;
  if (!_member.IsTarget) return {Ref<Entity>()};
  // Has to come before the targets value is read, since a command made with an instance has no
  // such option. An instance that has an id but no longer tests true gives an empty list, which
  // OnParsed reports as an error.
  if (_instance.Id()) return _instance ? std::vector{_instance} : std::vector<Ref<Entity>>();

  const auto& given = values[_member.Parameters.size()];
  const auto names = GetComponents(given ? Unquote(*given) : "");
  // Names typed by the user replace the declared rule with AllActive, so with "-t=Door" even a
  // command declared as FirstActive runs on all active objects of that name.
  const InstanceTargetType rule = !_member.IsOfComponent ? Registry : names.empty() ? _attribute.Target : AllActive;
  if (rule == Registry) return Context->InstanceTargets.Get(_member.IsTarget);

  std::vector<Ref<Entity>> targets;
  for (auto component : Scenes::FindAll<Component>(rule == AllIncludingInactive || rule == FirstIncludingInactive))
    if (_member.IsTarget(component.Get()) && (names.empty() || Contains(names, component->Object().Name)))
      targets.push_back(component);
  // The size check keeps an empty list empty; a bare resize(1) would add an empty reference to it.
  if ((rule == FirstActive || rule == FirstIncludingInactive) && targets.size() > 1) targets.resize(1);
  return targets;
}

ExecutionResult MemberCommand::OnParsed(Values values) {
  // Arguments are converted once, before the first call, so a bad or missing value stops the
  // command before it has changed any target.
  auto arguments = ArgumentsFrom(values);
  const auto targets = GetInstances(values);
  if (targets.empty())
    throw std::runtime_error(
        "There are no provided targets tor NonStatic method. For more information see InstanceTargetType "
        "documentation");

  ExecutionResult result{.GivesValues = _member.GivesValue};
  // The try is inside the loop, so a target that throws is logged and adds no result, while the
  // rest still run.
  for (auto target : targets) try {
      if (target || !_member.IsTarget) result.ReturnValues.push_back({target, _member.Invoke(target.Get(), arguments)});
    } catch (const std::exception& error) { Context->Logger.LogException(error); }
  return result;
}
