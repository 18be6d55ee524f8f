// What is done to a line before a command gets it.
#pragma once
#include <string>
#include <string_view>

#include "engine/core/table.hpp"

class DebugConsoleProcessor;

using DefinesRegistry = Table<std::string, std::string>;  // what "#name" stands for, by the bare name

class CommandInputPreprocessors {
 public:
  explicit CommandInputPreprocessors(DebugConsoleProcessor& context) : _context(context) {}

  std::string Preprocess(std::string_view line);  // the four below, in their order

  std::string NestedCommands(std::string_view line);           // 'set {get}': the result in place of the braces
  static std::string BracketsToString(std::string_view line);  // 'move (1, 2)': the group is one value
  std::string NamedParameters(std::string_view line) const;    // 'give sword': 'give --item="sword"'
  std::string Defines(std::string_view line);                  // '#name': its text; one that is none stays as it is

 private:
  DebugConsoleProcessor& _context;
  bool _nestedCall = false;
  std::vector<std::string> _expanding;  // the defines whose texts are being looked at
};
