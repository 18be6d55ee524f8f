// The console on the screen, which the backquote key opens. It is created with the first scene, and stays.
#pragma once
#include <memory>
#include <mutex>
#include <vector>

#include "engine/scene/scene_object.hpp"
#include "game/devtools/console/debug_console_processor.hpp"
#include "game/devtools/console/log/logs_container.hpp"

class SuggestionPopUp;
class UiInputField;
class UITheme;
class UiText;

class DebugConsole : public Component {
 public:
  static constexpr int FrameOrder = -10000;
  static constexpr std::string_view PrefsHistoryKey = "CommandLineHistory-save",
                                    PrefsDefinesKey = "DefinesRegistry-save",
                                    PrefsThemeKey = "Qor.DevTools.Console.LastTheme.Index";

  static inline Ref<DebugConsole> Instance;
  static DebugConsole& Create();  // returns the existing one, if any

  DebugConsoleProcessor Processor{this};  // with the commands declared for this platform
  LogsContainer Logs;
  Event<> IsOpenedChanged;

  bool IsOpened() const { return _content->ActiveInTree(); }
  void Open();
  void Close();
  void Clear() { Logs.Clear(); }

  Event<const UITheme*> ThemeChanged;
  const UITheme* CurrentTheme() const { return _currentTheme.Get(); }
  void SetTheme(const std::string& name);  // remembered for the next start
  std::vector<std::string> ListThemeNames() const;

  void OnCreated() override;
  void OnFirstFrame() override;
  void OnFrame() override;
  void OnDestroyed() override { _listener.reset(); }

 private:
  enum class Context : uint8_t { commands, history };  // where suggestions come from; the names are shown as titles

  void Wire();
  void HandleInput();
  void HandleLogs();
  void Toggle();
  void Submit();
  void OnTextChanged(const std::string& text);
  void DisplaySuggestions(bool forced);
  void Load();
  void LoadThemes();
  void Save() const;

  Ref<SceneObject> _content;
  Ref<UiInputField> _input;
  Ref<UiText> _hint;
  Ref<SuggestionPopUp> _suggestions;
  Context _context = Context::commands;
  std::vector<Ptr<UITheme>> _themes;
  Ptr<UITheme> _currentTheme;

  std::mutex _logsLock;  // the log calls its listeners on any thread
  std::vector<LogRecord> _received;
  std::unique_ptr<LogListener> _listener;
};
