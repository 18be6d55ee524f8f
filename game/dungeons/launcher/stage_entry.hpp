// The way into one stage: makes room, has the stage built, and brings the hero to its entrance.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "engine/math/pose.hpp"

class DungeonGenerator;
class DungeonLevelStageSettings;

// Throws Cancelled at the next step once the token is, as when the gameplay scene goes.
class StageEntry : public Shared {
 public:
  StageEntry(Ref<DungeonLevelStageSettings> stage, CancelToken token) : _stage(stage), _token(token) {}
  Task<> Run(AssetRef<Template> player);

  static Pose AtEntranceDoor(const Transform& spawnPoint);  // the nearest door of its scene

 private:
  void StopIfCancelled() const;
  Task<> MakeRoom();
  Task<Ref<DungeonGenerator>> LoadGenerator();
  Task<> BuildStage(Ref<DungeonGenerator> generator);
  Task<> CreateHero(AssetRef<Template> player);
  Task<> WakeHero();

  Ref<DungeonLevelStageSettings> _stage;
  CancelToken _token;
};
