// The dungeon's door in the village, as its real scene has it. The scenario the-door shows how it is played.
#include "engine/particles/particle_system.hpp"
#include "game/combat/health/health.hpp"
#include "game/dungeons/door/dungeon_door_locker.hpp"
#include "game/dungeons/door/dungeon_interactable.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/save/schema/storage.hpp"
#include "tests/game/support/hero_test.hpp"

namespace {
// Loads the door's scene beside the active one, as often as a test wants to come back to it.
class DungeonDoorTest : public HeroTest {
 protected:
  // A later visit unloads the scene of the one before, so what the door still knows can only come
  // from the save. The exchange is false the first time, when there is nothing to unload yet.
  // References from an earlier visit must not be used after this.
  DungeonInteractable& Visit() {
    if (std::exchange(_visited, true)) Finish(Assets::UnloadScene(_scene));
    _scene = Assets::LoadScene("Village-DungeonDoor", SceneMode::Added);
    Finish(_scene.Wait());
    Step(0.5);
    return *Find<DungeonInteractable>();
  }
  // Searches the door's scene alone and takes inactive objects too, since beaten guards are
  // switched off. Gives null if there is none.
  template <class T> Ref<T> Find() {
    constexpr bool AlsoInactive = true;
    for (const auto& root : _scene.Result()->Roots())
      if (const auto found = root->template FindBelow<T>(AlsoInactive)) return found;
    return nullptr;
  }

 private:
  AssetHandle<Scene> _scene;
  bool _visited = false;
};

TEST_F(DungeonDoorTest, ItsGuardIsBeatenOnceByEachHero) {
  Spawn("PopupOverlay");
  DungeonInteractable& door = Visit();
  EXPECT_TRUE(door.IsGuarded());
  EXPECT_TRUE(Find<ParticleSystem>()->IsEmitting());  // the particles of a locked door
  // The guarded door turns the hero away and takes no further touch for about two seconds, but
  // stays locked.
  door.Interact(door, Hero().Interactor());
  EXPECT_FALSE(door.CanInteract());
  Step(2.1);
  EXPECT_TRUE(door.CanInteract());
  EXPECT_FALSE(door.IsUnlocked());

  const auto guards = Find<DungeonDoorLocker_Enemies>()->Guards();
  ASSERT_EQ(guards.size(), 3u);
  for (const auto& guard : guards) {
    // Checked before each death, so neither the first nor the second of the three may open the
    // door.
    EXPECT_FALSE(door.IsUnlocked());
    guard->Kill();
  }
  EXPECT_TRUE(door.IsUnlocked());

  EXPECT_TRUE(Visit().IsUnlocked());
  EXPECT_FALSE(Find<DungeonDoorLocker_Enemies>()->Object().ActiveSelf());
  EXPECT_FALSE(Find<ParticleSystem>()->IsEmitting());
  // The victory belongs to the hero who won it, so another character finds the door locked again.
  Facade::Storage->SelectCharacter(*Facade::Storage->CharacterStorage[1]);
  EXPECT_FALSE(Visit().IsUnlocked());
}
}  // namespace
