/*
 * Takes lines from files or from the standard input, runs each as a console command and reports
 * how it ended. With files, PollAsync fills _queue through Accept and RunAsync empties it; with
 * the pipe, ServePipeAsync reads and runs the lines itself. Both pass through TryAsync, which sets
 * _currentId and _deadline for one command and turns exceptions into a failed Result.
 * RunCommandAsync executes the line, awaits a result that comes later and then, where needed,
 * waits for the game to settle. DoAsync enters there, so its steps share the id and time limit of
 * the command around them.
 */
#include "game/devtools/remote/remote_commands.hpp"

#include <fmt/ranges.h>

#include <iostream>

#include "engine/core/application.hpp"
#include "engine/platform/platform_host.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/core/type_name.hpp"
#include "game/devtools/commands/finding.hpp"
#include "game/devtools/console/debug_console.hpp"
#include "game/devtools/members/command_line_text.hpp"
#include "game/devtools/remote/command_files.hpp"
#include "game/devtools/remote/real_now.hpp"
#include "game/services/facade.hpp"
#include "game/world/travel/debug_teleport_point.hpp"

using namespace CommandLineText;

namespace {
const Setting<std::string> CommandSource{"commands", "files", "where the bridge takes its lines from", "files|pipe"};

constexpr std::string_view SettleCommand = "settle", TeleportCommand = "teleport";
constexpr std::string_view NewHeroCommands[]{"menu.play",           "dungeon.start",          "dungeon.replay",
                                             "dungeon.enter-trial", "dungeon.enter-stage-of", "dungeon.fail-run",
                                             "dungeon.enter",       "dungeon.endless"};

struct Refused : std::runtime_error {  // its message is reported without the name of the exception
  using runtime_error::runtime_error;
};

void Fail(std::string_view id, std::string_view reason) { Log::Warning("[Remote] {} fail {}", id, reason); }
std::string_view Argument(std::string_view line) {
  return Trim(Trim(line.substr(ExtractCommandName(line).size())), "\"");
}

std::string Described(const std::exception& error) {
  if (dynamic_cast<const Refused*>(&error)) return error.what();
  return fmt::format("{}: {}", BareTypeName(typeid(error)), error.what());
}

// Runs a line. If the console refuses it, throws the reason, which the console only writes into the log.
ReturnValue Execute(std::string_view line) {
  std::optional<std::string> complaint;
  // Listens only until this function returns. Keeps the first complaint from the main thread;
  // other threads may log about other matters meanwhile.
  const LogListener listener([&](const LogMessage& message) {
    const bool complains = message.Kind != LogKind::Log && message.Kind != LogKind::Assert;
    if (complains && OnMainThread() && !complaint) complaint = message.Text;
  });
  auto results = DebugConsole::Instance->Processor.ExecuteCommand(line).ReturnValues;
  // A complaint alone is no failure: a command that warns but returns something still succeeds.
  // Only an empty result turns the complaint into the reason.
  if (results.empty()) throw Refused(complaint.value_or("the console rejected the command"));
  return results[0].ReturnValue;
}
}  // namespace

RemoteCommands& RemoteCommands::Create() {
  if (Instance) return *Instance;
  return Scenes::Lasting().Create("RemoteCommands").Add<RemoteCommands>();
}

void RemoteCommands::OnCreated() {
  Instance = this;
  _folder = Facade::Host->Paths.Data;
  Scenes::Loaded.Add(this, [this](Scene&, bool) { ++_sceneChanges; });
  Scenes::Unloaded.Add(this, [this](Scene&) { ++_sceneChanges; });
}

void RemoteCommands::OnFirstFrame() {
  _isPiped = Facade::Host->Settings[CommandSource] == "pipe";
  if (_isPiped) {
    ServePipeAsync().Detach();
    return;
  }
  // Must come before the log line below, which is the driver's signal to write: what lies in the
  // folder now is from before, and later it couldn't be told from new lines.
  DiscardStaleLines();
  Log::Info("[Remote] listening on {}", (_folder / CommandFiles::CommandFilePattern).native());
  PollAsync().Detach();
  RunAsync().Detach();
}

RemoteCommands::Line RemoteCommands::Split(std::string_view line) {
  line = Trim(line);
  const std::string_view id = ExtractCommandName(line);
  return {std::string(id), std::string(Trim(line.substr(id.size())))};
}

void RemoteCommands::DiscardStaleLines() {
  for (auto& text : CommandFiles::TakeStaleLines(_folder))
    if (const Line line = Split(text); !line.Id.empty())
      Fail(line.Id, "stale: written before the game started (" + line.Command + ")");
}

Task<> RemoteCommands::PollAsync() {
  for (;;) {
    for (auto& text : CommandFiles::TakeLines(_folder, _stuckFiles)) Accept(Split(text));
    co_await Wait::Seconds(PollSeconds, this, Clock::Real);
  }
}

void RemoteCommands::Accept(const Line& line) {
  if (line.Id.empty()) return;
  // The id is used up even if the command turns out to be empty: after a line `5`, a line `5
  // settle` fails as a duplicate.
  if (!_ids.insert(line.Id).second) {
    Fail(line.Id, "duplicate id: a command with this id already ran in this session");
    return;
  }
  if (line.Command.empty()) {
    Fail(line.Id, "empty command");
    return;
  }
  _queue.push_back(line);
  Log::Info("[Remote] {} queued {}", line.Id, line.Command);
}

void RemoteCommands::ExtendDeadline(double seconds) {
  // Adds to the limit instead of starting it anew: `wait 300` moves it from 180 s to 480 s after
  // the start. Between commands there is nothing to extend.
  if (Instance && Instance->_currentId) Instance->_deadline += seconds;
}

Task<> RemoteCommands::RunAsync() {
  for (;;) {
    // Lines that arrive before the console exists stay in the queue. The next one is taken only
    // when TryAsync has returned, so two lines from files never overlap.
    co_await Wait::Until(this, [&] { return DebugConsole::Instance && !_queue.empty(); });
    const Line line = std::move(_queue.front());
    _queue.pop_front();
    if (const Result result = co_await TryAsync(line); result.IsDone)
      Log::Info("[Remote] {} done {}", line.Id, result.Text);
    else
      Fail(line.Id, result.Text);
  }
}

// Whether the command presses something on the screen. A player looks at what has just appeared before he presses. So
// the bridge waits, too, before a press that is a step of another command, and before one from the pipe unless the line
// begins with `now` or follows a `wait`.
static bool IsPress(std::string_view command) {
  return std::ranges::any_of(std::initializer_list<std::string_view>{"ui.click ", "ui.tap ", "ui.pad ", "ui.key "},
                             [&](std::string_view press) { return command.starts_with(press); });
}

Task<> RemoteCommands::LookAsync() {
  constexpr double Longest = 2;  // seconds, even if new controls keep appearing
  const double end = Time::Now(Clock::Unscaled) + Longest;
  co_await Wait::Until(
      this, [end] { return !HasAnythingJustCome() || Time::Now(Clock::Unscaled) > end || Application::Quits; });
}

Task<> RemoteCommands::ServePipeAsync() {
  constexpr std::string_view AtOnce = "now ";
  constexpr double LongestFade = 3;
  co_await Wait::Until(this, [] { return bool(DebugConsole::Instance); });
  std::string command;
  bool isWait = false;
  // std::getline blocks, so the game stands still until the driver has written its next line. The
  // end of the input ends the loop and, below it, the game.
  for (int count = 1; !Application::Quits && std::getline(std::cin, command); ++count) {
    const bool atOnce = command.starts_with(AtOnce);
    // Tells whether the line before was a `wait`, and stores for the next turn whether this one
    // is. After `wait 1`, a first `ui.click` goes ahead at once and a second one looks first.
    // `wait 0` doesn't count.
    const bool isTimed = std::exchange(isWait, command.starts_with("wait ") && command != "wait 0");
    if (IsPress(command) && !isTimed) co_await LookAsync();
    Result result = co_await TryAsync({std::to_string(count), command.substr(atOnce ? AtOnce.size() : 0)});
    if (!Application::Quits) co_await Wait::NextFrame(this);
    for (const double end = RealNow() + LongestFade;
         !atOnce && !Application::Quits && IsAWindowFading() && RealNow() < end;)
      co_await Wait::NextFrame(this);
    std::ranges::replace(result.Text, '\n', '\x1f');  // each answer must be a single line
    fmt::print("{} {:.3f} {}\n", result.IsDone ? "done" : "fail", RealNow(), result.Text);
    // Output into a pipe is buffered. Without this the driver would wait for an answer that lies
    // in the buffer, and the game for the driver's next line.
    std::fflush(stdout);
  }
  Application::Quits = true;
}

Task<RemoteCommands::Result> RemoteCommands::TryAsync(Line line) {
  _currentId = line.Id;
  _deadline = RealNow() + TimeoutSeconds;
  const Finally ended{[&] { _currentId.reset(); }};
  try {
    co_return {true, co_await RunCommandAsync(line)};
  } catch (const std::exception& error) {
    Hero.Stop();
    co_return {false, Described(error)};
  }
}

// Must be called before the command runs, since it records the player, the scene changes and the
// time as they were before. For a teleport, a named point wins over parsed coordinates, being
// assigned last; if neither is found, Target stays empty and RunCommandAsync refuses the line.
Settling::Expectation RemoteCommands::Expect(std::string_view line) const {
  const std::string_view name = ExtractCommandName(line);
  Settling::Expectation expectation{Facade::Player, _sceneChanges, RealNow(), Contains(NewHeroCommands, name)};
  expectation.IsBrief = _isPiped && name != SettleCommand;
  if (name != TeleportCommand) return expectation;
  if (auto point = Finding::Point::Parse(Argument(line))) expectation.Target = point->Position;
  if (auto point = DebugTeleportPoint::Get(Argument(line))) expectation.Target = point->Tf().Position();
  return expectation;
}

Task<std::string> RemoteCommands::RunCommandAsync(Line line) {
  Log::Info("[Remote] {} start {}", line.Id, line.Command);
  const std::string name(ExtractCommandName(line.Command));
  if (!DebugConsole::Instance->Processor.Commands.Find(name))
    throw Refused("unknown command '" + name + "': 'list' prints every command");
  const auto expectation = Expect(line.Command);
  if (name == TeleportCommand && !expectation.Target)
    throw Refused(fmt::format("no teleport point '{}': 'list-tp-points' prints them", Argument(line.Command)));

  const ReturnValue value = Execute(line.Command);
  std::string text = value.Items ? fmt::format("{}", fmt::join(*value.Items, ", ")) : value.Text;
  if (value.Later) {
    // _deadline is read anew at each check, so a command can extend its own time while it runs.
    co_await Wait::Until(this, [&] { return value.Later.Done() || RealNow() > _deadline; });
    if (!value.Later.Done())
      throw Refused(fmt::format("timeout: the command did not finish in {:.0f} s", RealNow() - expectation.IssuedAt));
    if (value.Later.State() == TaskState::Cancelled) throw Refused("the command was cancelled");
    text = value.Later.Result();
  }
  if (name == SettleCommand || Application::Quits) co_return text;  // a game that quits never settles
  if (_isPiped && !expectation.NewHero && !expectation.Target) co_return text;

  try {
    const std::string summary = co_await SettleAsync(line.Id, expectation);
    co_return text.empty() ? summary : text + " | " + summary;
  } catch (const Settling::TimeoutException& timeout) { throw Refused(timeout.what()); }
}

// Failures are thrown, not returned, so they end the outer command as well unless it catches them.
// _currentId and _deadline stay as they are.
Task<std::string> RemoteCommands::DoAsync(std::string command) {
  if (IsPress(command)) co_await LookAsync();
  co_return co_await RunCommandAsync({_currentId.value_or("step"), std::move(command)});
}

Task<std::string> RemoteCommands::SettleAsync(std::string id, Settling::Expectation expectation) {
  Settling settling(id, expectation);
  const double ownDeadline = RealNow() + TimeoutSeconds;
  for (;;) {
    if (auto summary = settling.Step(_sceneChanges, _currentId ? _deadline : ownDeadline)) co_return *summary;
    co_await Wait::NextFrame(this);
  }
}

// Passes on the task of SettleAsync, which takes its arguments by value, so the local expectation
// may end here.
Task<std::string> RemoteCommands::SettleNowAsync() {
  auto expectation = Expect(SettleCommand);
  expectation.Grace = false;
  return SettleAsync(_currentId.value_or("settle"), expectation);
}
