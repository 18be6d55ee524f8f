// Makes a function, method or variable a command of the console, with one line in its .cpp file:
//
//   DEBUG_COMMAND(&Gates::ShowOpened);                                         // "show-opened", on all active gates
//   DEBUG_COMMAND(&Give, {.Description = "Give an item", .Options = {{"item"}, {"count", "1"}}});
//   DEBUG_PROPERTY(&Health::Value, &Health::SetValue, {.Name = "health"});     // reads, or writes what is given
//
// In builds without the console these lines do nothing.
#pragma once
#if DEVTOOLS
#include "game/devtools/members/member_descriptor.hpp"

#define DEBUG_COMMAND(member, ...) \
  DEBUG_DECLARED(__COUNTER__, DescribeMember(#member, member) __VA_OPT__(, ) __VA_ARGS__)
#define DEBUG_PROPERTY(get, set, ...) \
  DEBUG_DECLARED(__COUNTER__, DescribeProperty(#get, get, set) __VA_OPT__(, ) __VA_ARGS__)
#define DEBUG_DECLARED(number, ...) DEBUG_DECLARED_AS(number, __VA_ARGS__)
#define DEBUG_DECLARED_AS(number, ...) static const CommandDeclaration declaredCommand##number(__VA_ARGS__)
#else
#define DEBUG_COMMAND(...) static_assert(true)
#define DEBUG_PROPERTY(...) static_assert(true)
#endif
