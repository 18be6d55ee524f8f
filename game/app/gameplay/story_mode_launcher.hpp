// The mode of the open world: where the hero appears in it, and what must be loaded for that.
#pragma once
#include "game/app/gameplay/game_mode_launcher.hpp"

class ReviveFountainPoint;

// He comes back to where he left for a dungeon; else to his fountain, or to the default one if that can't be found;
// a hero without any begins at the default spawn point.
class StoryModeLauncher : public IGameModeLauncher {
 public:
  Ref<ReviveFountainPoint> DefaultFountain;  // set by each gameplay scene

  bool SpawnedAtFountain() const override { return _spawnedAtFountain; }
  Task<Ptr<WorldStreamer::SceneHandler>> SpawnPlayer(AssetRef<Template> player, CancelToken token) override;
  Task<> Enter();  // from another mode

  Event<> ReturnedFromDungeon;  // he stands before its door again

  static void RefillPotion();  // only the one that he has at hand
  static Task<> ForceUpdatePhysics();

 private:
  class Spawn;
  bool _spawnedAtFountain = false;
};
