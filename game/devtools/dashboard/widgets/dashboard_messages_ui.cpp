/*
 * Keeps the strip in step with the console's log. Both log events lead to UpdateUI, which reads
 * the counts and the last record afresh from the container, so nothing is counted here and a
 * missed update is made good by the next one. DebugConsole::Instance must exist before this
 * component is created.
 */
#include "game/devtools/dashboard/widgets/dashboard_messages_ui.hpp"

#include "engine/text/ui_text.hpp"
#include "game/devtools/console/debug_console.hpp"
#include "game/devtools/console/theme/ui_theme.hpp"
#include "game/ui/kit/scheduler.hpp"

REGISTER_TYPE(DashboardMessagesUI);

void DashboardMessagesUI::Describe(Fields& f) {
  f("lastMessageTypeIcon", _lastMessageTypeIcon, Fill::Required);
  f("lastMessage", _lastMessage, Fill::Required);
  f("infoCount", _infoCount, Fill::Required);
  f("warningCount", _warningCount, Fill::Required);
  f("errorCount", _errorCount, Fill::Required);
  f("logIcon", _logIcon);
  f("warningIcon", _warningIcon);
  f("errorIcon", _errorIcon);
}

void DashboardMessagesUI::OnCreated() {
  LogsContainer& logs = DebugConsole::Instance->Logs;
  // The record isn't passed on, because UpdateUI looks up the latest one itself when the scheduled
  // call runs.
  logs.Added.Add(this, [this](const LogRecord&) { Scheduler::Schedule(this, &DashboardMessagesUI::UpdateUI); });
  logs.Cleared.Add(this, &DashboardMessagesUI::UpdateUI);
  // Shows what was logged before this component began to listen.
  UpdateUI();
}

void DashboardMessagesUI::UpdateUI() {
  auto count = [](std::initializer_list<LogKind> kinds) {
    int sum = 0;
    for (LogKind kind : kinds) sum += DebugConsole::Instance->Logs.GetMessagesCountFor(kind);
    return std::to_string(sum);
  };
  _infoCount->SetText(count({LogKind::Log}));
  _warningCount->SetText(count({LogKind::Warning}));
  // Exceptions and failed asserts count as errors: 2 errors and 1 exception show "3".
  _errorCount->SetText(count({LogKind::Error, LogKind::Exception, LogKind::Assert}));
  ShowLast();
}

void DashboardMessagesUI::ShowLast() {
  const auto& logs = DebugConsole::Instance->Logs.AllLogs();
  // The icon is hidden and the text emptied first, so a cleared log leaves no old message behind.
  _lastMessageTypeIcon->SetEnabled(!logs.empty());
  _lastMessage->SetText("");
  if (logs.empty()) return;

  const LogRecord& last = logs.back();
  const LogLevel level = LevelOf(last.MessageType);
  // Each std::pair holds a plain character pointer, not an array, so names of different lengths
  // still give one type for all three branches.
  const auto& [icon, name] = level == LogLevel::Errors     ? std::pair(_errorIcon, "Message_Errors")
                             : level == LogLevel::Warnings ? std::pair(_warningIcon, "Message_Warnings")
                                                           : std::pair(_logIcon, "Message_Log");
  const UITheme* theme = DebugConsole::Instance->CurrentTheme();
  const Color color = theme ? theme->ColorOf(name) : Color::White;
  _lastMessageTypeIcon->Show(icon);
  _lastMessageTypeIcon->SetTint(color);
  _lastMessage->SetTint(color);
  // Keeps only the first line, such as "Load failed" of "Load failed\nat start". Without a line
  // break, find returns npos and substr takes the whole message.
  _lastMessage->SetText(last.TimeString() + last.Message.substr(0, last.Message.find('\n')));
}
