// What running a line has given.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core/task.hpp"

struct ReturnValue {
  std::string Text;                               // empty for a command that gives nothing
  std::optional<std::vector<std::string>> Items;  // of a list; its text is them in brackets
  Task<std::string> Later;                        // of a routine
};

struct SingleExecutionResult {
  Ref<Entity> Target;  // none for what needs no object
  ::ReturnValue ReturnValue;
};

// Empty when the line was refused, or has failed on all its targets.
struct ExecutionResult {
  std::vector<SingleExecutionResult> ReturnValues;
  bool GivesValues = false;
};
