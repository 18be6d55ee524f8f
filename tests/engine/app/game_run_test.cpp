/*
 * Runs a whole headless game twice in one process and checks the order in which start-up
 * functions, a component and the quitting event are heard. All of them write to the static list
 * heard, which has to be cleared before each run. The component comes to life through a scene file
 * in a temporary folder, whose "$type" must match the registered name. A second test parses
 * command lines and compares the texts of the exceptions.
 */
#include "engine/app/game_run.hpp"

#include <gtest/gtest.h>

#include "engine/core/application.hpp"
#include "engine/core/random.hpp"
#include "engine/core/start_up.hpp"
#include "engine/data/types.hpp"
#include "engine/platform/files.hpp"
#include "engine/scene/scene.hpp"
#include "tests/logged.hpp"
#include "tests/support/temp_folder.hpp"

static std::vector<std::string> heard;
static void Hear(std::string what) { heard.push_back(std::move(what)); }
struct GameRunTestClock : Component {
  void OnCreated() override {
    Hear("created");
    Application::Quitting.Add(this, [](auto&) { Hear("quitting"); });
  }
  void OnFirstFrame() override { Hear("first frame, seed " + std::to_string(Random::State())); }
  void OnFrame() override {
    // With --fps 2 a frame lasts 1 / 2 = 0.5 seconds, which floating point holds exactly, so no
    // tolerance is needed.
    if (Time::Delta() != 0.5) ADD_FAILURE() << "a frame of another length";
  }
  void OnDestroyed() override { Hear("destroyed"); }
};
REGISTER_TYPE(GameRunTestClock);
// These stay registered for the whole test program, so a run started by another test would write
// to heard as well.
START_UP(ResetStatics, [] { Hear("reset"); });
START_UP(BeforeFirstScene, [] { Hear("before"); });
START_UP(AfterFirstScene, [] { Hear("after"); });

static CommandLine Parse(std::vector<const char*> arguments) {
  arguments.insert(arguments.begin(), "game");
  return CommandLine::Parse(int(arguments.size()), arguments.data());
}

TEST(GameRun, GoesInOrderAndCanBeRepeated) {
  TempFolder folder;
  std::filesystem::create_directory(folder / "scenes");
  Files::WriteFlushed(folder / "scenes/a.json", R"({"$type": "Scene", "$name": "First", "roots": [
      {"components": [{"$type": "GameRunTestClock"}]}]})");
  std::string content = folder.Path.string();
  auto options = Parse({"--headless", "--fps", "2", "--seconds", "5", "--seed", "7", "--content", content.c_str()});
  // The second round must give the same seven entries, seed included, so a run may leave nothing
  // behind that changes the next.
  for (int i = 0; i < 2; ++i) {
    heard.clear();
    double start = Time::Now(Clock::Unscaled);
    RunGame(options, "First");
    EXPECT_EQ(heard, (std::vector<std::string>{"reset", "before", "created", "after", "first frame, seed 7", "quitting",
                                               "destroyed"}));
    // Only the difference counts, as the clock need not stand at 0 when a round begins.
    EXPECT_NEAR(Time::Now(Clock::Unscaled) - start, 5, 1e-9);
    EXPECT_TRUE(Scenes::All().empty());
    TakeErrors();  // of other tests' START_UP functions
  }
  EXPECT_THROW(RunGame(options, "Nowhere"), std::runtime_error);
  TakeErrors();
}

TEST(GameRun, MistakesOnTheCommandLineAreToldInASentence) {
  auto mistake = [](std::vector<const char*> arguments) {
    try {
      Parse(std::move(arguments));
      return std::string();
    } catch (const std::runtime_error& error) { return std::string(error.what()); }
  };
  // An empty text means that Parse returned without throwing.
  EXPECT_EQ(mistake({"--frames", "600", "--set", "a=b", "--help"}), "");
  EXPECT_EQ(mistake({"--frame"}), "There is no option --frame; see --help.");
  EXPECT_EQ(mistake({"--frames"}), "After --frames comes N.");
  EXPECT_EQ(mistake({"--frames", "-1"}), "--frames -1: \"-1\" is no such number.");
  EXPECT_EQ(mistake({"--fps", "0"}), "--fps 0: A second has more than no frames.");
}
