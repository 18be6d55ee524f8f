/*
 * Shows the console and connects its widgets, keys and logs with the processor that runs the
 * lines. OnCreated prepares everything once, and after that OnFrame first handles the keys and
 * then moves received log messages into Logs. A submitted line goes to the processor, while a
 * changed text updates the hint and the suggestions. `_context` decides whether suggestions come
 * from the commands or the history, and falls back to commands when the pop-up hides. History and
 * defines are stored when the application quits, the theme index as soon as it changes.
 */
#include "game/devtools/console/debug_console.hpp"

#include "engine/core/application.hpp"
#include "engine/core/json_writer.hpp"
#include "engine/data/json_node.hpp"
#include "engine/input/input.hpp"
#include "engine/platform/platform_host.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_input_field.hpp"
#include "game/core/transform_extensions.hpp"
#include "game/devtools/console/size/canvas_scaler.hpp"
#include "game/devtools/console/suggestions/suggestion_pop_up.hpp"
#include "game/devtools/console/theme/ui_theme.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/services/facade.hpp"

DEBUG_COMMAND(&DebugConsole::Clear, {.Prefix = "console", .Description = "Clear console logs"});
DEBUG_COMMAND(&DebugConsole::Open, {.Prefix = "console", .DisplayOptions = CommandDisplayOptions::Console});
DEBUG_COMMAND(&DebugConsole::Close, {.Prefix = "console", .DisplayOptions = CommandDisplayOptions::Console});
// The provider is found by its generated name, which comes from the prefix and the method name
// ListThemeNames. Renaming that method without changing the text here leaves the option without
// suggestions.
DEBUG_COMMAND(&DebugConsole::SetTheme,
              {.Prefix = "console",
               .Description = "Set console theme at runtime. Pass index or name of wanted UITheme listed in "
                              "DebugConsole Themes list",
               .Options = {{.Name = "name",
                            .AlternativeNames = {"n"},
                            .DynamicValuesProviderCommandNames = {"console.list-theme-names"}}}});
DEBUG_COMMAND(&DebugConsole::ListThemeNames, {.Prefix = "console", .DisplayOptions = CommandDisplayOptions::Console});

namespace {
// A list that can't be read is dropped: it is only a convenience for developers.
void ReadList(std::string_view key, std::string_view member, FunctionRef<void(JsonNode)> each) try {
  // The try covers the callback too. After a runtime_error the entries already passed to `each`
  // stay, and the rest are skipped.
  JsonDocument(Facade::Host->Prefs.GetText(key, "{}")).Root()[member].Items(each);
} catch (const std::runtime_error& error) { Log::Warning("[DebugConsole] {} is dropped: {}", key, error.what()); }

// Registers the declared commands for the kind of device the game runs on, and logs how many were
// registered and how long it took.
void RegisterCommands(DebugConsoleProcessor& processor) {
  const auto start = std::chrono::steady_clock::now();
  const auto& declared = CommandDeclaration::All();
  const auto platform = Facade::Host->Device.IsPhone() ? TargetPlatforms::Mobile : TargetPlatforms::PC;
  const int count = processor.Commands.RegisterDeclared(declared, platform);
  const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - start;
  processor.Logger.LogInfo(
      fmt::format("Commands declared by attributes: {} from the build list ({} members) in {:.3f} s", count,
                  declared.size(), taken.count()));
}
}  // namespace

DebugConsole& DebugConsole::Create() {
  if (Instance) return *Instance;
  SceneObject& object = Clone(Assets::Load<Template>("DebugConsole").WaitNow()->Root());
  object.SurviveSceneLoads();
  return object.Add<DebugConsole>();
}

void DebugConsole::OnCreated() {
  // A second console removes itself. It is disabled first because its frame methods use widgets
  // that only Wire sets, and Wire isn't reached here.
  if (Instance) {
    SetEnabled(false);
    Object().Destroy();
    return;
  }
  Instance = this;
  // Runs on the thread that logs, so it only stores the message under the lock; HandleLogs passes
  // it on during a frame. It is set up before the steps below so that their messages are received
  // too.
  _listener = std::make_unique<LogListener>([this](const LogMessage& message) {
    std::lock_guard guard(_logsLock);
    _received.push_back(LogRecord::From(message.Kind, message.Text, message.Stack));
  });
  RegisterCommands(Processor);
  LoadThemes();
  // Has to run before Close, which already uses the panel found here.
  Wire();
  Close();
  Load();
  Application::Quitting.Add(this, &DebugConsole::Save);
}

void DebugConsole::Wire() {
  // Finds a widget by its name in the template, so a name changed there has to be changed here as
  // well.
  auto part = [&](std::string_view name) -> SceneObject& {
    return TransformExtensions::FindDeepChildD(Tf(), name)->Object();
  };
  _content = &part("panel");
  _input = part("input").Find<UiInputField>();
  _hint = part("hint").Find<UiText>();
  _suggestions = &part("suggestions").Add<SuggestionPopUp>();

  // Enter first goes to the selected suggestion; the line is run only if there was none to choose.
  _input->Submitted.Add(this, [this](const std::string&) {
    if (!_suggestions->TryChooseCurrent()) Submit();
  });
  _input->Changed.Add(this, &DebugConsole::OnTextChanged);
  part("submit").Find<UiButton>()->Clicked.Add(this, &DebugConsole::Submit);
  part("clear").Find<UiButton>()->Clicked.Add(this, &DebugConsole::Clear);
  // Toggle rather than Close, since it also clears the input.
  part("close").Find<UiButton>()->Clicked.Add(this, &DebugConsole::Toggle);
  _suggestions->Chosen.Add(this, [this](const Suggestion& chosen) {
    _input->SetText(chosen.FullText);
    _input->Focus();
  });
  _suggestions->Hided.Add(this, [this] { _context = Context::commands; });
}

void DebugConsole::Open() {
  _content->SetActive(true);
  // Silent, so that this line doesn't end up in the user's history or in the logs.
  Processor.ExecuteCommand("console.refresh-size", true);
  IsOpenedChanged.RaiseGuarded();
}

void DebugConsole::Close() {
  _content->SetActive(false);
  IsOpenedChanged.RaiseGuarded();
}

void DebugConsole::Toggle() {
  if (IsOpened())
    Close();
  else
    Open();
  // Asks again instead of assuming success, because IsOpened also depends on the parents of the
  // panel being active.
  if (IsOpened()) {
    _input->Focus();
    _context = Context::commands;
  }
  _input->SetText("");
}

void DebugConsole::Submit() {
  // A copy, because the command may change the input field while it runs. An empty line is neither
  // run nor recorded.
  const std::string line = _input->Text();
  if (!line.empty()) Processor.ExecuteCommand(line);
  _input->SetText("");
  // The command may have closed the console, and then the field must not take the focus.
  if (IsOpened()) _input->Focus();
}

void DebugConsole::OnTextChanged(const std::string& text) {
  // Text equal to the current history entry comes from moving through the history in HandleInput,
  // so the position is kept. Any other text is an edit and starts over.
  if (Processor.CommandsHistory.Current() != text) Processor.CommandsHistory.Reset();
  _hint->SetText(InlineHint(Processor.Commands, text));
  DisplaySuggestions(false);
}

void DebugConsole::DisplaySuggestions(bool forced) {
  const std::string& text = _input->Text();
  // An empty field shows suggestions only on request, when `forced` is set by one of the Ctrl
  // shortcuts.
  if (text.empty() && !forced) {
    _suggestions->Deselect();
    _suggestions->Hide();
    return;
  }
  _suggestions->SetTitle(EnumName(_context));
  _suggestions->SetSuggestions(_context == Context::commands ? SuggestCommands(Processor.Commands, text)
                                                             : SuggestFromHistory(Processor.CommandsHistory, text));
  if (_suggestions->Suggestions().empty())
    _suggestions->Hide();
  else
    _suggestions->Show();
}

// Sets the scale even though the console's panel is still hidden: it also applies to parts outside of the panel.
void DebugConsole::OnFirstFrame() { FindBelow<UICanvasScaler>(true)->RefreshConsoleScale(); }

void DebugConsole::OnFrame() {
  HandleInput();
  HandleLogs();
}

void DebugConsole::HandleInput() {
  auto pressed = [](Key key) { return Input::PressedThisUpdate(key); };
  // With the console open, Ctrl and backquote switch between commands and history and show the
  // list, and Ctrl and period show it without switching. With the console closed, Ctrl makes no
  // difference and backquote opens it.
  if (Input::IsPressed(Key::Ctrl) && IsOpened()) {
    if (pressed(Key::Backquote)) _context = _context == Context::commands ? Context::history : Context::commands;
    if (pressed(Key::Backquote) || pressed(Key::Period)) DisplaySuggestions(true);
  } else if (pressed(Key::Backquote)) {
    Toggle();
  }
  if (!IsOpened()) return;

  // The arrows have two uses: without the pop-up they walk through the history, with it they move
  // the selection. At an end of the history no line is returned and the text stays.
  if (!_suggestions->IsShown()) {
    std::optional<std::string> line;
    if (pressed(Key::UpArrow)) line = Processor.CommandsHistory.TryMoveUp();
    if (!line && pressed(Key::DownArrow)) line = Processor.CommandsHistory.TryMoveDown();
    if (line) _input->SetText(*line);
    return;
  }
  if (pressed(Key::UpArrow)) _suggestions->MoveUp();
  if (pressed(Key::DownArrow)) _suggestions->MoveDown();
  if (pressed(Key::Tab)) {
    if (!_suggestions->Selected()) _suggestions->MoveDown();  // selects the first suggestion, as the help says
    _suggestions->TryChooseCurrent();
  }
  // Leaves the history suggestions: if there is text, suggestions of commands take their place,
  // otherwise the pop-up hides.
  if (pressed(Key::Escape)) {
    _context = Context::commands;
    DisplaySuggestions(false);
    _input->Focus();
  }
}

void DebugConsole::HandleLogs() {
  std::unique_lock guard(_logsLock);
  if (_received.empty()) return;
  if (!Processor.ShowLogs) {
    _received.erase(_received.begin());
    return;
  }
  // Takes the whole batch and releases the lock before filling Logs. If Add logged something while
  // the lock was held, the listener would try to lock the same mutex on this thread and hang.
  auto received = std::exchange(_received, {});
  guard.unlock();
  for (auto& log : received) Logs.Add(std::move(log));
}

void DebugConsole::LoadThemes() {
  _themes = Assets::LoadAll<UITheme>("console-themes").Result();
  // The stored number is an index into `_themes`, so it is checked against the present list, which
  // may have become shorter. If it doesn't fit, no theme is set.
  const int last = Facade::Host->Prefs.GetInt(PrefsThemeKey);
  if (last >= 0 && last < int(_themes.size())) _currentTheme = _themes[size_t(last)];
}

std::vector<std::string> DebugConsole::ListThemeNames() const {
  std::vector<std::string> names;
  for (auto& theme : _themes) names.push_back(theme->AssetName());
  return names;
}

// Names are compared exactly, including case. The exceptions reach the user as logged errors when
// the method is run by ExecuteCommand.
void DebugConsole::SetTheme(const std::string& name) {
  if (_themes.empty()) throw std::logic_error("Provide at least one item in DebugConsole Themes list");
  if (name.empty()) throw std::invalid_argument("Provide name of wanted UITheme listed in DebugConsole Themes list");
  const auto theme = std::ranges::find(_themes, name, [](auto& known) { return known->AssetName(); });
  if (theme == _themes.end())
    throw std::invalid_argument(fmt::format(
        R"(Theme "{0}" not found. Provide at least one item with name "{0}" in DebugConsole Themes list)", name));
  // Choosing the current theme again neither raises the event nor writes the setting.
  if (*theme == _currentTheme) return;
  _currentTheme = *theme;
  ThemeChanged.RaiseGuarded(_currentTheme.Get());
  // Stores the position, not the name: the third theme is stored as 2, and LoadThemes picks
  // `_themes[2]` at the next start.
  Facade::Host->Prefs.Set(PrefsThemeKey, int(theme - _themes.begin()));
}

void DebugConsole::Load() {
  // Reads what Save writes, so the keys and member names must match in both. A pair without a key
  // is skipped, and one without a value gets an empty text.
  ReadList(PrefsHistoryKey, "_list",
           [&](JsonNode line) { Processor.CommandsHistory.Record(std::string(line.Text().value_or(""))); });
  ReadList(PrefsDefinesKey, "Pairs", [&](JsonNode pair) {
    if (auto key = pair["Key"].Text()) Processor.Defines[*key] = pair["Value"].Text().value_or("");
  });
}

void DebugConsole::Save() const {
  JsonWriter history, defines;
  // Gives {"_list":["help","list"]} for a history of two lines, and below
  // {"Pairs":[{"Key":"rich","Value":"hero.gold 5000"}]} for one define.
  history.BeginObject().Name("_list").BeginList();
  for (auto& line : Processor.CommandsHistory.Commands()) history.Value(line);
  Facade::Host->Prefs.Set(PrefsHistoryKey, std::string(history.EndList().EndObject().Text()));

  defines.BeginObject().Name("Pairs").BeginList();
  for (auto& [key, value] : Processor.Defines)
    defines.BeginObject().Name("Key").Value(key).Name("Value").Value(value).EndObject();
  Facade::Host->Prefs.Set(PrefsDefinesKey, std::string(defines.EndList().EndObject().Text()));
  Facade::Host->Prefs.Save();
}
