// All records of the log since the console was last cleared, and those of them that pass the filter.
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
  static LogRecord From(LogKind type, std::string_view text, StackTrace stack = {});  // removes the console's tag

  ConsoleLogType ConsoleLogtype = ConsoleLogType::AppMessage;
  LogKind MessageType = LogKind::Log;
  std::string Message;
  ::StackTrace StackTrace;
  std::chrono::system_clock::time_point ReceivedTime = std::chrono::system_clock::now();
  int WholeIndex = 0, FilteredIndex = 0;
  bool IsExpanded = false;  // whether its stack trace is shown

  std::string DisplayString(std::string_view search) const;  // with the searched text highlighted
  std::string TimeString() const;                            // "[03:04:05]", on a 12-hour clock
};

class LogsContainer {
 public:
  using Types = std::optional<std::vector<LogKind>>;  // nullopt: all types. Not applied to the console's own lines

  Event<const LogRecord&> Added;
  Event<> Cleared, Filtered;

  void Add(LogRecord log);
  void Filter(std::string search, Types types);
  void Clear();
  void Expand(bool expand);  // changes all records, even those that are filtered out

  const std::deque<LogRecord>& AllLogs() const { return _allLogs; }
  const std::vector<LogRecord*>& FilteredLogs() const { return _filteredLogs; }
  const std::string& SearchString() const { return _searchString; }
  const Types& FilterTypes() const { return _filterTypes; }
  int GetMessagesCountFor(LogKind type) const;  // counts the game's own messages, even those that are filtered out

 private:
  void ShowIfItMatches(LogRecord& log);

  std::deque<LogRecord> _allLogs;
  std::vector<LogRecord*> _filteredLogs;
  std::map<LogKind, int> _messagesCount;
  std::string _searchString;
  Types _filterTypes;
};
