/*
 * Puts a tag with the name of the logger's type before each message and hands it to the engine's
 * log, unless the logger is silenced. LogRecord::From later cuts this tag off and reads the type
 * back from it.
 */
#include "game/devtools/console/log/engine_logger.hpp"

#include "engine/core/enum_names.hpp"
#include "engine/core/log.hpp"
#include "game/devtools/remote/slow_frames.hpp"

std::string EngineLogger::Tagged(std::string_view message) const {
  return fmt::format("[console:{0}] {1}", EnumName(_consoleLogType), message);
}

void EngineLogger::LogInfo(std::string_view message, const Entity* context) const {
  if (!IsSilenced()) Log::Info(context, "{}", Tagged(message));
}

void EngineLogger::LogWarning(std::string_view message) const {
  if (!IsSilenced()) Log::Warning("{}", Tagged(message));
}

void EngineLogger::LogError(std::string_view message) const {
  if (!IsSilenced()) Log::Error("{}", Tagged(message));
}

void EngineLogger::LogException(const std::exception& error) const {
  const DriversWork work;  // the first stack trace is slow: it reads the program's debug information
  // Only the text of what() goes into the new exception, so the log doesn't get the original type.
  if (!IsSilenced()) Log::Exception(std::runtime_error(Tagged(error.what())));
}
