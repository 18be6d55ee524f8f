// The mode of the open world: where the hero appears in it, and what must be loaded for that.
#pragma once
#include "game/app/gameplay/game_mode_launcher.hpp"

class ReviveFountainPoint;

// After a dungeon the hero returns to where he entered it, unless the game was restarted meanwhile. Otherwise he
// appears at his fountain, or at the default one if his can't be found. A new hero, who has no fountain yet, begins at
// the default spawn point.
class StoryModeLauncher : public IGameModeLauncher {
 public:
  Ref<ReviveFountainPoint> DefaultFountain;  // set by each gameplay scene

  bool SpawnedAtFountain() const override { return _spawnedAtFountain; }
  Task<Ptr<WorldStreamer::SceneHandler>> SpawnPlayer(AssetRef<Template> player, CancelToken token) override;
  Task<> Enter();  // switches to this mode from another one

  Event<> ReturnedFromDungeon;  // the hero stands in front of the dungeon's door again

  static void RefillPotion();  // refills the equipped potion, and empties all others
  static Task<> ForceUpdatePhysics();

 private:
  class Spawn;
  bool _spawnedAtFountain = false;
};
