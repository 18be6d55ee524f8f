/*
 * Turns tagged text into records, keeps them in order of arrival and maintains the filtered view
 * of them. The view holds pointers into _allLogs, which stay valid because the deque only grows at
 * its end until Clear empties both. Add tests just the new record, while Filter builds the view
 * again from all records. Add, Filter and Clear raise their events last, so listeners see the
 * finished state.
 */
#include "game/devtools/console/log/logs_container.hpp"

#include <fmt/chrono.h>

#include "engine/core/enum_names.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/devtools/members/command_line_text.hpp"

LogRecord LogRecord::From(LogKind type, std::string_view text, ::StackTrace stack) {
  constexpr std::string_view Opening = "[console:", Closing = "] ";
  LogRecord log{.MessageType = type, .StackTrace = std::move(stack)};
  // "[console:Input] help" has its closing at 14, so the tag is the 5 characters from 9 on, and 16
  // characters are removed. Text without a complete tag stays whole and counts as an AppMessage.
  if (const size_t end = text.find(Closing); text.starts_with(Opening) && end != text.npos) {
    const std::string tag = CommandLineText::Lower(text.substr(Opening.size(), end - Opening.size()));
    for (auto& [value, name] : EnumNames::Of<ConsoleLogType>().All())
      if (tag == CommandLineText::Lower(name) || tag == std::to_string(value))
        log.ConsoleLogtype = ConsoleLogType(value);
    text.remove_prefix(end + Closing.size());
  }
  log.Message = text;
  return log;
}

std::string LogRecord::DisplayString(std::string_view search) const {
  std::string shown;
  std::string_view rest = Message;
  // An empty search would be found at 0 again and again without shortening the rest, so it ends
  // the loop at once.
  for (size_t at; !search.empty() && (at = rest.find(search)) != rest.npos; rest.remove_prefix(at + search.size()))
    shown += fmt::format("{}<mark=#ffff00aa>{}</mark>", rest.substr(0, at), search);
  return shown.append(rest);
}

std::string LogRecord::TimeString() const {
  return fmt::format("[{:%I:%M:%S}]", fmt::localtime(std::chrono::system_clock::to_time_t(ReceivedTime)));
}

void LogsContainer::ShowIfItMatches(LogRecord& log) {
  const bool isGames = log.ConsoleLogtype == ConsoleLogType::AppMessage;
  if (isGames && _filterTypes && !Contains(*_filterTypes, log.MessageType)) return;
  if (!log.Message.contains(_searchString)) return;
  // The index is the record's place in _filteredLogs, by which the list finds its neighbours. It
  // means nothing for a record that is filtered out.
  log.FilteredIndex = int(_filteredLogs.size());
  _filteredLogs.push_back(&log);
}

void LogsContainer::Add(LogRecord log) {
  log.WholeIndex = int(_allLogs.size());
  LogRecord& added = _allLogs.emplace_back(std::move(log));
  ShowIfItMatches(added);
  if (added.ConsoleLogtype == ConsoleLogType::AppMessage) ++_messagesCount[added.MessageType];
  Added.Raise(added);
}

void LogsContainer::Filter(std::string search, Types types) {
  if (search.empty() && _searchString.empty() && types == _filterTypes) return;
  _searchString = std::move(search);
  _filterTypes = std::move(types);
  _filteredLogs.clear();
  for (auto& log : _allLogs) ShowIfItMatches(log);
  Filtered.Raise();
}

void LogsContainer::Clear() {
  _filteredLogs.clear();
  _allLogs.clear();
  _messagesCount.clear();
  Cleared.Raise();
}

void LogsContainer::Expand(bool expand) {
  for (auto& log : _allLogs) log.IsExpanded = expand;
}

int LogsContainer::GetMessagesCountFor(LogKind type) const {
  auto found = _messagesCount.find(type);
  return found == _messagesCount.end() ? 0 : found->second;
}
