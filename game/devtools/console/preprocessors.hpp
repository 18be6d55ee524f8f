// Expands a line before its command is run.
#pragma once
#include <string>
#include <string_view>

#include "engine/core/table.hpp"

class DebugConsoleProcessor;

using DefinesRegistry = Table<std::string, std::string>;  // the text of each define, by its name without the "#"

class CommandInputPreprocessors {
 public:
  explicit CommandInputPreprocessors(DebugConsoleProcessor& context) : _context(context) {}

  std::string Preprocess(std::string_view line);  // applies the next four functions, in this order

  std::string NestedCommands(std::string_view line);           // puts the result of `get` into 'set {get}'
  static std::string BracketsToString(std::string_view line);  // makes '(1, 2)' a single value in 'move (1, 2)'
  std::string NamedParameters(std::string_view line) const;    // turns 'give sword' into 'give --item="sword"'
  std::string Defines(std::string_view line);                  // replaces '#name' with its text; keeps unknown names

 private:
  DebugConsoleProcessor& _context;
  bool _nestedCall = false;
  std::vector<std::string> _expanding;  // the defines whose texts are being expanded
};
