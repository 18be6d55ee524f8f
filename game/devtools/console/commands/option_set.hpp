// The named options of a command, and their parser: "--count=3", "-c:3", "-verbose", "-verbose-". "--count 3" only
// works if the option is required.
#pragma once
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <vector>

enum class OptionValueType : uint8_t { None, Optional, Required };  // None: a flag

// The values that are offered for an option.
struct AvailableValuesHint {
  std::vector<std::string> StaticValues;
  std::vector<std::string> DynamicValueProviderCommands;  // command lines that return more values, run each time
};

struct CommandOption {
  std::vector<std::string> Names;
  OptionValueType ValueType = OptionValueType::None;
  std::string Description;
  std::optional<AvailableValuesHint> Hint;
  bool TakesTheRest = false;

  std::string Prototype() const;  // "count|c="
  const std::string& ShortestName() const;
  bool IsCalled(std::string_view name) const;
};

struct OptionException : std::runtime_error {
  using runtime_error::runtime_error;
};

struct ParsedOptions {
  std::vector<std::optional<std::string>> Values;  // in the order of the options; a flag that is set has its name
  std::vector<std::string> Unplaced;
};
ParsedOptions ParseOptions(std::span<const CommandOption> options, std::span<const std::string> arguments);
