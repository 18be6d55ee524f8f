// The console writes into the engine's log like everybody, behind a tag by which it knows its lines again.
#pragma once
#include <exception>
#include <string_view>
#include <vector>

class Entity;

enum class ConsoleLogType : uint8_t { AppMessage, Input, Output };

class EngineLogger {
 public:
  explicit EngineLogger(ConsoleLogType type) : _consoleLogType(type) {}

  std::vector<bool> SilenceStack;  // it writes nothing while the last is true
  bool IsSilenced() const { return !SilenceStack.empty() && SilenceStack.back(); }

  void LogInfo(std::string_view message, const Entity* context = nullptr) const;
  void LogWarning(std::string_view message) const;
  void LogError(std::string_view message) const;
  void LogException(const std::exception& error) const;

 private:
  std::string Tagged(std::string_view message) const;
  ConsoleLogType _consoleLogType;
};
