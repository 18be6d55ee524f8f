// The named options of a command, and the reading of them: "--count=3", "--count 3", "-c:3", "-verbose", "-verbose-".
#pragma once
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <vector>

enum class OptionValueType : uint8_t { None, Optional, Required };  // none: a flag

// What is offered for an option.
struct AvailableValuesHint {
  std::vector<std::string> StaticValues;
  std::vector<std::string> DynamicValueProviderCommands;  // lines that give lists; run whenever the values are wanted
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
  std::vector<std::optional<std::string>> Values;  // by the options' places; a flag that is on has its name
  std::vector<std::string> Unplaced;
};
ParsedOptions ParseOptions(std::span<const CommandOption> options, std::span<const std::string> arguments);
