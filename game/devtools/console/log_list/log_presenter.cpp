/*
 * Binds a reusable row to one log record and shows its text, time, icon, colours and stack trace.
 * Present sets the record; until then UpdateTheme and ShowStackTrace do nothing. The expanded
 * state belongs to the record, and _isExpanded only remembers what the row last showed.
 * ShowStackTrace compares the two each frame, so a change made by LogsContainer::Expand reaches
 * the row without an event.
 */
#include "game/devtools/console/log_list/log_presenter.hpp"

#include "game/devtools/console/debug_console.hpp"
#include "game/devtools/console/theme/ui_theme.hpp"

REGISTER_TYPE(UILogPresenter);

namespace {
std::string ColorNameOf(const LogRecord& log) {
  if (log.ConsoleLogtype == ConsoleLogType::Input) return "Input";
  // Indexed by the value of LogKind, so the order must match that enum. An output record of value
  // 2 gets "Output_Warnings".
  constexpr std::string_view kinds[]{"Errors", "Assert", "Warnings", "Log", "Exceptions"};
  const bool isOutput = log.ConsoleLogtype == ConsoleLogType::Output;
  return fmt::format("{}_{}", isOutput ? "Output" : "Message", kinds[int(log.MessageType)]);
}
}  // namespace

void UILogPresenter::Describe(Fields& f) {
  f("button", _button, Fill::Self);
  f("message", _message, Fill::Required);
  f("stacktrace", _stacktrace, Fill::Required);
  f("receivedTime", _receivedTime, Fill::Required);
  f("icon", _icon, Fill::Required);
  f("iconLog", _iconLog);
  f("iconWarning", _iconWarning);
  f("iconError", _iconError);
  f("iconInput", _iconInput);
  f("iconOutput", _iconOutput);
}

void UILogPresenter::OnCreated() {
  _button->Clicked.Add(this, &UILogPresenter::OnClick);
  _stacktrace->SetTags(false);  // so that "vector<b>" makes nothing bold
}

void UILogPresenter::Present(LogRecord& log, std::string_view search) {
  _log = &log;
  _message->SetText(log.DisplayString(search));
  _receivedTime->SetText(log.TimeString());
  _icon->Show(IconNow());
  UpdateTheme(DebugConsole::Instance->CurrentTheme());
  _isExpanded = !log.IsExpanded;  // makes ShowStackTrace replace the stack trace of the previous record
  ShowStackTrace();
}

const Ptr<Sprite>& UILogPresenter::IconNow() const {
  if (_log->ConsoleLogtype == ConsoleLogType::Input) return _iconInput;
  if (_log->ConsoleLogtype == ConsoleLogType::Output) return _iconOutput;
  const LogLevel level = LevelOf(_log->MessageType);
  return level == LogLevel::Errors ? _iconError : level == LogLevel::Warnings ? _iconWarning : _iconLog;
}

void UILogPresenter::UpdateTheme(const UITheme* theme) {
  if (!_log) return;
  const Color color = theme ? theme->ColorOf(ColorNameOf(*_log)) : Color::White;
  _icon->SetTint(color);
  _receivedTime->SetTint(color);
  _message->SetTint(color);
  _stacktrace->SetTint(theme ? theme->ColorOf("Stacktrace") : Color::White);
}

void UILogPresenter::ShowStackTrace() {
  // The exchange stores the record's state and returns the row's former one; if they are equal,
  // the text is already right and isn't built again.
  if (!_log || std::exchange(_isExpanded, _log->IsExpanded) == _log->IsExpanded) return;
  std::string stack = _isExpanded ? _log->StackTrace.ToString() : "";
  if (stack.ends_with('\n')) stack.pop_back();
  _stacktrace->SetText(stack);
  // An expanded record without a stack trace also leaves the field hidden.
  _stacktrace->Object().SetActive(!_stacktrace->Text().empty());
}

void UILogPresenter::OnClick() {
  _log->IsExpanded = !_log->IsExpanded;
  ShowStackTrace();
  // The row's new height is needed at once, as UILogsList::CloseGaps measures the row to move
  // those below it.
  UiCanvas::RebuildNow(Area());
}

void UILogPresenter::OnEnabled() {
  if (!DebugConsole::Instance) return;
  DebugConsole::Instance->ThemeChanged.Add(this, &UILogPresenter::UpdateTheme);
  // The row doesn't hear of theme changes while it is disabled, so it catches up here.
  UpdateTheme(DebugConsole::Instance->CurrentTheme());
}

void UILogPresenter::OnDisabled() {
  if (DebugConsole::Instance) DebugConsole::Instance->ThemeChanged.Remove(this, &UILogPresenter::UpdateTheme);
}
