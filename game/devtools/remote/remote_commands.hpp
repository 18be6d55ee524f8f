// The bridge for automated play: it runs the lines of command files, one after the other, and says in the log how each
// went and in what state the game came to rest.
#pragma once
#include <deque>
#include <filesystem>
#include <set>
#include <string>

#include "engine/scene/scene_object.hpp"
#include "game/devtools/remote/remote_hero.hpp"
#include "game/devtools/remote/settling.hpp"

// A driver puts "remote-command-*.cmd" or "remote-commands.txt" into the data folder, once the bridge has said that it
// listens. A line is an id, a blank and a line of the console. It ends in "[Remote] id done …" or "[Remote] id fail …".
//
// With `--set commands=pipe` it takes bare lines from the standard input instead, and answers each with "done SECONDS
// …" or "fail SECONDS …" on the standard output. No frame passes between an answer and the next line, and nothing is
// waited for but what the line itself has begun: that is how scenarios are played.
class RemoteCommands : public Component {
 public:
  static constexpr double PollSeconds = 1, TimeoutSeconds = 180;  // of real time

  static inline Ref<RemoteCommands> Instance;
  static RemoteCommands& Create();  // the one that is there, if any

  RemoteHero Hero{*this};

  static void ExtendDeadline(double seconds);      // of the command that runs, if one does
  Task<std::string> SettleNowAsync();              // the summary; throws if the game doesn't come to rest
  Task<std::string> DoAsync(std::string command);  // as a step of another one
  bool UsesWindows = false;                        // and closes them itself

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
