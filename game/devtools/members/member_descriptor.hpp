// Describes a function or variable of the game that is a command, and the details that its declaration adds.
#pragma once
#include <any>
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "engine/core/task_groups.hpp"
#include "game/devtools/members/converters.hpp"
#include "game/devtools/members/execution_result.hpp"

enum class InstanceTargetType : uint8_t {
  AllActive,
  AllIncludingInactive,
  FirstActive,
  FirstIncludingInactive,
  Registry
};
enum class CommandDisplayOptions : int8_t { None = 0, Console = 1, Dashboard = 2, All = -1 };
enum class TargetPlatforms : uint8_t { Any = 1, PC = 2, Mobile = 4 };

struct OptionDeclaration {  // one for each parameter, in their order
  std::string Name;
  std::optional<std::string> Default;  // as it would be typed; a bool whose default is "false" is a flag
  std::string Description;
  std::vector<std::string> AlternativeNames;
  std::vector<std::string> AvailableValues;                    // by default those of an enumeration or a bool
  std::vector<std::string> DynamicValuesProviderCommandNames;  // command lines that return more values
  bool TakesTheRest = false;                                   // gets all words up to the next "-name" as one text
};

struct DebugCommandAttribute {
  std::string Prefix;  // put in front of the name, with a "." in between
  std::string Name;    // by default that of the member, in the form set-god-mode
  std::string Description;
  std::vector<OptionDeclaration> Options;
  InstanceTargetType Target = InstanceTargetType::AllActive;
  CommandDisplayOptions DisplayOptions = CommandDisplayOptions::All;
  TargetPlatforms Platforms = TargetPlatforms::Any;  // on other platforms the command doesn't exist
};

enum class NumberKind : uint8_t { None, Whole, Fractional };

struct ParameterDescriptor {
  bool IsBool = false;
  std::any (*Convert)(std::string_view text) = nullptr;
  const EnumNames& (*Names)() = nullptr;  // null if the type is no enumeration
  NumberKind Number = NumberKind::None;
  std::string (*Zero)() = nullptr;  // returns the type's zero value as text; null if ParameterOf defines none
};

struct MemberDescriptor {
  enum class Kinds : uint8_t { Method, Property, Field };
  Kinds Kind = Kinds::Method;
  std::string_view Spelling;  // "&Gates::Open"
  bool GivesValue = true, IsOfComponent = false;
  bool (*IsTarget)(Entity* object) = nullptr;  // null if the member needs no object
  std::vector<ParameterDescriptor> Parameters;

  // Properties and fields have one parameter: if it is given, they are set to it, otherwise their value is returned.
  std::function<ReturnValue(Entity* target, std::span<std::any> arguments)> Invoke;

  std::string_view Name() const;
  std::string_view DeclaringType() const;
};

// Declares a command. DEBUG_COMMAND creates these as static constants.
struct CommandDeclaration {
  explicit CommandDeclaration(MemberDescriptor member, DebugCommandAttribute attribute = {});
  MemberDescriptor Member;
  DebugCommandAttribute Attribute;

  static std::vector<const CommandDeclaration*>& All();
};

namespace Detail {
template <class T> ParameterDescriptor ParameterOf() {
  ParameterDescriptor parameter{std::is_same_v<T, bool>,
                                [](auto text) { return std::any(ConvertFromString<T>(text)); }};
  if constexpr (std::is_enum_v<T>) parameter.Names = &EnumNames::Of<T>;
  if constexpr (std::is_integral_v<T> && !std::is_same_v<T, bool>) parameter.Number = NumberKind::Whole;
  if constexpr (std::is_floating_point_v<T> || std::is_same_v<T, Decimal>) parameter.Number = NumberKind::Fractional;
  if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T> || std::is_same_v<T, Vec2> || std::is_same_v<T, Vec3>)
    parameter.Zero = [] { return ConvertToString(T()); };
  return parameter;
}

Task<std::string> WithoutText(Task<> task);
ReturnValue ListValue(std::vector<std::string> items);

template <class T> ReturnValue ToReturnValue(const T& value) {
  if constexpr (std::is_same_v<T, Task<std::string>>) {
    return {.Later = value};
  } else if constexpr (requires { value.Detach(); }) {
    return {.Later = WithoutText(WithoutResult(value))};
  } else if constexpr (std::ranges::range<T> && !std::is_same_v<T, std::string>) {
    std::vector<std::string> items;
    for (auto& item : value) items.push_back(ConvertToString(item));
    return ListValue(std::move(items));
  } else {
    return {.Text = ConvertToString(value)};
  }
}

// `Owner` is void for members that need no object. The functions that the templates below get (`call`, `get`, `set`)
// always take a pointer to the owner first, which may be unused.
template <class Owner> MemberDescriptor MemberOf(MemberDescriptor::Kinds kind, std::string_view spelling) {
  MemberDescriptor member{.Kind = kind, .Spelling = spelling, .IsOfComponent = std::is_base_of_v<Component, Owner>};
  if constexpr (!std::is_void_v<Owner>) member.IsTarget = [](Entity* object) { return As<Owner>(object) != nullptr; };
  return member;
}

template <class Owner, class R, class... A, class F> MemberDescriptor MethodOf(std::string_view spelling, F call) {
  auto member = MemberOf<Owner>(MemberDescriptor::Kinds::Method, spelling);
  member.GivesValue = !std::is_void_v<R>;
  member.Parameters = {ParameterOf<std::decay_t<A>>()...};
  member.Invoke = [call](Entity* target, std::span<std::any> arguments) {
    return [&]<size_t... I>(std::index_sequence<I...>) {
      auto run = [&]() -> R { return call(As<Owner>(target), std::any_cast<std::decay_t<A>>(arguments[I])...); };
      if constexpr (std::is_void_v<R>) {
        run();
        return ReturnValue();
      } else {
        return ToReturnValue(run());
      }
    }
    (std::index_sequence_for<A...>());
  };
  return member;
}

template <class Owner, class T, class Get, class Set>
MemberDescriptor ValueMember(MemberDescriptor::Kinds kind, std::string_view spelling, Get get, Set set) {
  auto member = MemberOf<Owner>(kind, spelling);
  member.Parameters = {ParameterOf<T>()};
  member.Invoke = [get, set](Entity* target, std::span<std::any> arguments) {
    if (!arguments[0].has_value()) return ToReturnValue(get(As<Owner>(target)));
    set(As<Owner>(target), std::any_cast<T>(arguments[0]));
    return ReturnValue();
  };
  return member;
}
}  // namespace Detail

template <class R, class... A> MemberDescriptor DescribeMember(std::string_view spelling, R (*function)(A...)) {
  return Detail::MethodOf<void, R, A...>(spelling, [=](void*, auto... a) -> R { return function(a...); });
}
template <class R, class C, class... A>
MemberDescriptor DescribeMember(std::string_view spelling, R (C::*method)(A...)) {
  return Detail::MethodOf<C, R, A...>(spelling, std::mem_fn(method));
}
template <class R, class C, class... A>
MemberDescriptor DescribeMember(std::string_view spelling, R (C::*method)(A...) const) {
  return Detail::MethodOf<C, R, A...>(spelling, std::mem_fn(method));
}
template <class T>
requires std::is_object_v<T> MemberDescriptor DescribeMember(std::string_view spelling, T* variable) {
  return Detail::ValueMember<void, T>(
      MemberDescriptor::Kinds::Field, spelling, [=](void*) { return *variable; }, [=](void*, T to) { *variable = to; });
}
template <class T, class C>
requires std::is_object_v<T> MemberDescriptor DescribeMember(std::string_view spelling, T C::*field) {
  return Detail::ValueMember<C, T>(MemberDescriptor::Kinds::Field, spelling, std::mem_fn(field),
                                   [=](C* object, T to) { object->*field = to; });
}

template <class T, class C, class Set>
MemberDescriptor DescribeProperty(std::string_view spelling, T (C::*get)() const, Set set) {
  return Detail::ValueMember<C, std::decay_t<T>>(MemberDescriptor::Kinds::Property, spelling, std::mem_fn(get),
                                                 std::mem_fn(set));
}
template <class T, class Set> MemberDescriptor DescribeProperty(std::string_view spelling, T (*get)(), Set set) {
  return Detail::ValueMember<void, T>(
      MemberDescriptor::Kinds::Property, spelling, [=](void*) { return get(); }, [=](void*, T to) { set(to); });
}
