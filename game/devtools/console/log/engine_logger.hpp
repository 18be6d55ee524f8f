// Writes the console's lines into the engine's log, after a tag by which the console recognises them.
#pragma once
#include <exception>
#include <string_view>
#include <vector>

class Entity;

enum class ConsoleLogType : uint8_t { AppMessage, Input, Output };

class EngineLogger {
 public:
  explicit EngineLogger(ConsoleLogType type) : _consoleLogType(type) {}

  std::vector<bool> SilenceStack;  // nothing is logged while the last entry is true
  bool IsSilenced() const { return !SilenceStack.empty() && SilenceStack.back(); }

  void LogInfo(std::string_view message, const Entity* context = nullptr) const;
  void LogWarning(std::string_view message) const;
  void LogError(std::string_view message) const;
  void LogException(const std::exception& error) const;

 private:
  std::string Tagged(std::string_view message) const;
  ConsoleLogType _consoleLogType;
};
