/*
 * Starts and ends one game for a test and drives it frame by frame. StartGame puts a platform host
 * with offline settings into the World, builds the project context on that host and begins the
 * run; EndGame takes them down in the opposite order. Waiting goes through StepUntil, which moves
 * the game on by Step until a condition holds.
 */
#include "tests/game/support/game_test.hpp"

#include "engine/app/game_run.hpp"
#include "engine/camera/screen.hpp"
#include "engine/core/random.hpp"
#include "engine/input/input.hpp"
#include "engine/platform/platform_host.hpp"
#include "engine/render/render_port.hpp"
#include "engine/ui/ui_events.hpp"
#include "game/analytics/firebase_analytics_provider.hpp"
#include "game/app/startup/project_context.hpp"
#include "game/services/services_initializer_interface.hpp"
#include "tests/support/scripted_clients.hpp"
#include "tests/support/temp_folder.hpp"

// Members are destroyed last to first, so the context goes before the host that it was built on,
// and the folder goes last.
struct GameTest::World {
  TempFolder Data;
  std::optional<PlatformHost> Host;
  std::optional<ProjectContext> Context;
};

// Prints problems of the content once. The content check fails because of them, so that not every test has to.
static void TellOfBadContent() {
  static bool hasTold = false;
  const auto problems = TakeErrors();
  if (std::exchange(hasTold, true)) return;
  for (auto& problem : problems) fmt::print(stderr, "[ CONTENT  ] {}\n", problem);
}

GameTest::GameTest() : _world(std::make_unique<World>()) {}
GameTest::~GameTest() {
  EndGame();
  Input::Update();  // disconnects the devices of the test's own members, so that the next test doesn't use them
}

const std::filesystem::path& GameTest::DataFolder() const { return _world->Data.Path; }

void GameTest::StartGame(Start start) {
  PlatformSettings settings;
  settings.Set("data", DataFolder().string());
  settings.Set("profile", "test");
  settings.Set("client-ads", "local");
  settings.Set("network", "none");
  settings.Set("time-servers", "device");
  PlatformHost& host = _world->Host.emplace(std::move(settings));
  host.Analytics = std::make_unique<RecordedAnalytics>();
  // PrepareHost runs after the defaults are set and before the context gets the host, so an
  // override can still replace them. SentEvents throws std::bad_cast if Analytics then isn't a
  // RecordedAnalytics.
  PrepareHost(host);

  using enum ProjectContext::Start;
  _world->Context.emplace(host, start == Start::ForBoot ? ByBoot : AtOnce);
  Random::Seed(1);
  FrameLoop::SetRepeatable(true);
  Screen::SetSize({1280, 720});
  BeginRun("content");
  TellOfBadContent();
  Scenes::Create("Test", true);
  TakeWarnings();              // drops the clock's warnings
  UiEvents::SecondsToSee = 0;  // new widgets take presses at once
}

void GameTest::EndGame() {
  // A test may end the game itself; TearDown and the destructor then find no host and leave here.
  if (!_world->Host) return;
  EndRun();
  _world->Context.reset();
  _world->Host.reset();
  Render::SetQuality({});
  FrameLoop::Step(0);  // frees destroyed objects
}

void GameTest::Step(double seconds) {
  // 0.1 s gives 6 frames, and 0.001 s rounds to 0 but still steps one.
  for (int frames = std::max(1, RoundToInt(seconds / Frame)); frames > 0; --frames) FrameLoop::Step(Frame);
}

bool GameTest::StepUntil(FunctionRef<bool()> happened, double limit) {
  // The condition is checked before the first step, so no frame passes if it already holds. A
  // limit of 10 s allows 600 steps and a last check after them.
  for (int frames = RoundToInt(limit / Frame); !happened(); --frames) {
    if (frames <= 0) return false;
    Step();
  }
  return true;
}

SceneObject& GameTest::Spawn(std::string_view address, Vec3 position, Quat rotation) {
  return Clone(Load<Template>(address)->Root(), Place::At(position, rotation));
}

void GameTest::StartServices() { Finish(Facade::ServicesInitializer->InitializeAsync(), 120); }

const std::vector<Recorded>& GameTest::SentEvents() {
  FirebaseAnalyticsProvider::Initialize();
  return dynamic_cast<RecordedAnalytics&>(*_world->Host->Analytics).Events;
}
