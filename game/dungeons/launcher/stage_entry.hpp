// Enters one stage: frees memory, has the stage built, and brings the hero to its entrance.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "engine/math/pose.hpp"

class DungeonGenerator;
class DungeonLevelStageSettings;

// Throws Cancelled at the next step once the token is cancelled, for example when the gameplay scene is unloaded.
class StageEntry : public Shared {
 public:
  StageEntry(Ref<DungeonLevelStageSettings> stage, CancelToken token) : _stage(stage), _token(token) {}
  Task<> Run(AssetRef<Template> player);

  static Pose AtEntranceDoor(const Transform& spawnPoint);  // where the hero arrives by the nearest entrance door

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
