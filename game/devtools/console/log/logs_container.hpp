// Everything that the log has said since the console was last cleared, and the part of it that is being looked at.
#pragma once
#include <deque>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/event.hpp"
#include "engine/core/log.hpp"
#include "game/devtools/console/log/engine_logger.hpp"

struct LogRecord {
  static LogRecord From(LogKind type, std::string_view text, StackTrace stack = {});  // takes the console's tag off

  ConsoleLogType ConsoleLogtype = ConsoleLogType::AppMessage;
  LogKind MessageType = LogKind::Log;
  std::string Message;
  ::StackTrace StackTrace;
  std::chrono::system_clock::time_point ReceivedTime = std::chrono::system_clock::now();
  int WholeIndex = 0, FilteredIndex = 0;
  bool IsExpanded = false;  // its stack is shown below it

  std::string DisplayString(std::string_view search) const;  // with what was searched for marked
  std::string TimeString() const;                            // "[03:04:05]", on a clock of twelve hours
};

class LogsContainer {
 public:
  using Types = std::optional<std::vector<LogKind>>;  // none: all. The console's own lines pass any

  Event<const LogRecord&> Added;
  Event<> Cleared, Filtered;

  void Add(LogRecord log);
  void Filter(std::string search, Types types);
  void Clear();
  void Expand(bool expand);  // all of them, shown or not

  const std::deque<LogRecord>& AllLogs() const { return _allLogs; }
  const std::vector<LogRecord*>& FilteredLogs() const { return _filteredLogs; }
  const std::string& SearchString() const { return _searchString; }
  const Types& FilterTypes() const { return _filterTypes; }
  int GetMessagesCountFor(LogKind type) const;  // of the game's own messages, shown or not

 private:
  void ShowIfItMatches(LogRecord& log);

  std::deque<LogRecord> _allLogs;
  std::vector<LogRecord*> _filteredLogs;
  std::map<LogKind, int> _messagesCount;
  std::string _searchString;
  Types _filterTypes;
};
