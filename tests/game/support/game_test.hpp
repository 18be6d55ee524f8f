// The base of the game's tests: fresh statics, the real content and services, an empty save, an empty scene.
#pragma once
#include <gtest/gtest.h>

#include <memory>
#include <string_view>

#include "engine/core/function_ref.hpp"
#include "engine/scene/clone.hpp"
#include "engine/scene/scene.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "tests/logged.hpp"

struct Recorded;

// There is no network, and the time is the device's. Physics steps with the frames. No save is read or written, and the
// gates of the start-up stay shut, unless the test calls StartServices or boots the game (WholeGameTest). A fixture
// with a SetUp of its own has to call GameTest::SetUp first, unless it starts the game itself.
class GameTest : public testing::Test {
 public:
  static constexpr double Frame = 1. / 60;

  static void Step(double seconds = Frame);                                // steps whole frames, at least one
  static bool StepUntil(FunctionRef<bool()> happened, double limit = 10);  // whether it happens within `limit` seconds
  template <class T> static T Finish(Task<T> task, double limit = 10) {    // rethrows the task's exception
    EXPECT_TRUE(StepUntil([&] { return task.Done(); }, limit)) << "a task doesn't end";
    return task.Result();
  }

  static SceneObject& Create(std::string name) { return Scenes::Active().Create(std::move(name)); }
  static SceneObject& Spawn(std::string_view address, Vec3 position = {}, Quat rotation = {});  // copies a template
  template <class T> static Ptr<T> Load(std::string_view address) { return Assets::Load<T>(address).WaitNow(); }

  static CharacterStorage& HeroSave() { return Facade::Storage->CurrentCharacterStorage(); }
  static SharedStorage& SharedSave() { return *Facade::Storage->SharedStorage; }
  static void StartServices();  // loads the saves and starts the online services

  const std::vector<Recorded>& SentEvents();  // to analytics; the type is in tests/support/scripted_clients.hpp

 protected:
  GameTest();
  ~GameTest() override;
  void SetUp() override { StartGame(); }
  void TearDown() override { EndGame(); }

  // For tests of the start itself. The data folder lasts to the end of the test, so the next game finds its saves.
  enum class Start { WithServices, ForBoot };
  void StartGame(Start start = Start::WithServices);
  void EndGame();
  virtual void PrepareHost(PlatformHost&) {}  // override it to give the host clients of your own
  const std::filesystem::path& DataFolder() const;

 private:
  struct World;
  std::unique_ptr<World> _world;
};
