// The result of running a command line.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core/task.hpp"

struct ReturnValue {
  std::string Text;                               // empty for a command that returns nothing
  std::optional<std::vector<std::string>> Items;  // only for a list; Text has them in brackets
  Task<std::string> Later;                        // only for a routine: the text that it will return, if any
};

struct SingleExecutionResult {
  Ref<Entity> Target;  // null for a command that needs no object
  ::ReturnValue ReturnValue;
};

struct ExecutionResult {
  std::vector<SingleExecutionResult> ReturnValues;  // empty if the command wasn't run, or failed on all its targets
  bool GivesValues = false;
};
