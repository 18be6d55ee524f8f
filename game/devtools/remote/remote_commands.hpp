// The bridge for automated play: it runs the lines of command files, one after the other, and logs the result of each
// and the state of the game afterwards.
#pragma once
#include <deque>
#include <filesystem>
#include <set>
#include <string>

#include "engine/scene/scene_object.hpp"
#include "game/devtools/remote/remote_hero.hpp"
#include "game/devtools/remote/settling.hpp"

// Once the bridge has logged that it is listening, a driver (a program outside the game) puts "remote-command-*.cmd" or
// "remote-commands.txt" into the data folder. Each line is an id, a blank and a command line of the console. When it
// has ended, the bridge logs "[Remote] id done …" or "[Remote] id fail …".
//
// With `--set commands=pipe` the bridge reads lines without ids from the standard input instead, and answers each with
// "done SECONDS …" or "fail SECONDS …" (since the start of the game) on the standard output. No frame passes between an
// answer and the next line. The bridge doesn't wait until the game is at rest, but only for what the line itself has
// started and, before a press, while things have just appeared on the screen. Scenarios are played in this way.
class RemoteCommands : public Component {
 public:
  static constexpr double PollSeconds = 1, TimeoutSeconds = 180;  // by Clock::Real

  static inline Ref<RemoteCommands> Instance;
  static RemoteCommands& Create();  // returns the existing one, if any

  RemoteHero Hero{*this};

  static void ExtendDeadline(double seconds);      // gives the running command, if any, more time
  Task<std::string> SettleNowAsync();              // returns a summary; throws if the game doesn't come to rest
  Task<std::string> DoAsync(std::string command);  // runs a command as a step of another one
  bool UsesWindows = false;                        // while set, close-windows.auto doesn't close any windows

  void OnCreated() override;
  void OnFirstFrame() override;
  void OnDestroyed() override { Hero.Stop(); }

 private:
  struct Line {
    std::string Id, Command;
  };
  struct Result {
    bool IsDone;
    std::string Text;
  };
  static Line Split(std::string_view line);
  void DiscardStaleLines();
  Task<> PollAsync();
  void Accept(const Line& line);

  Task<> RunAsync();
  Task<> LookAsync();
  Task<> ServePipeAsync();
  Task<Result> TryAsync(Line line);
  Task<std::string> RunCommandAsync(Line line);
  Settling::Expectation Expect(std::string_view line) const;
  Task<std::string> SettleAsync(std::string id, Settling::Expectation expectation);

  std::deque<Line> _queue;
  std::set<std::string> _ids;
  std::filesystem::path _folder;
  std::set<std::filesystem::path> _stuckFiles;
  std::optional<std::string> _currentId;
  double _deadline = 0;
  int _sceneChanges = 0;
  bool _isPiped = false;
};
