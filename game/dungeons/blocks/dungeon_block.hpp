// A placed block of a stage: where it is joined to others, what it was placed for, and its scene, which is only loaded
// while the hero is near.
#pragma once
#include <set>
#include <vector>

#include "engine/assets/asset_ref.hpp"
#include "engine/scene/scene_object.hpp"
#include "game/dungeons/logic/rooms/room_cast.hpp"

class Collider;
class Connector;
class DungeonBlockCollider;
class DungeonEnemyGroupSettings;
class DungeonGenerationSettings;
class DungeonLevelStageSettings;
struct DungeonMapBlockCache;

class DungeonBlock : public Component {
 public:
  static constexpr double UnloadDelay = 15;  // seconds of the game after the last wake-up

  // Set by the generator before the block wakes.
  ::Guid Guid = ::Guid::New();  // its identity in the stage, and the seed of all that is rolled in it
  bool IsCap = false;           // it only closes an opening
  Ref<DungeonLevelStageSettings> DungeonLevelStage;  // none: a stray copy inside some block's scene, which does nothing
  Ref<::DungeonGenerationSettings> DungeonGenerationSettings;
  std::vector<Ref<DungeonBlock>> ChildBlocks;  // those that hang from its connectors
  std::set<::Guid> CommanderSlots;             // of the whole stage
  void SetEnemyGroup(Ref<DungeonEnemyGroupSettings> group) { _enemyGroup = group; }

  RoomCast Cast;  // of the enemies that its scene has placed so far

  static const std::vector<Ref<DungeonBlock>>& Instances();  // all that live, in the order of their making

  const std::vector<Ref<Connector>>& Connectors() const { return _connectors; }
  const std::vector<Ref<DungeonBlockCollider>>& Colliders() const { return _colliders; }
  const std::vector<Ref<DungeonBlockCollider>>& SilentColliders() const { return _silentColliders; }
  const AssetRef<Scene>& WaterScene() const { return _waterScene; }
  bool HasWaterScene() const { return _waterScene.IsSet(); }

  Ref<DungeonEnemyGroupSettings> EnemyGroup() const;  // the stage's base group if it was given none
  bool IsBaseFamily() const;
  DungeonMapBlockCache& Cache() const;  // what the hero knows of it

  static inline Event<DungeonBlock&> HeroEntered;  // each time that he comes into one of its boxes

  // Its scene is wanted, from now on for 15 s. One block loads at a time.
  void WakeUpScene();
  static bool IsLoading();
  static Task<> WaitForLoading();
  Ptr<Scene> LoadedScene() const;  // none unless it is prepared and awake

  void OnCreated() override;
  void OnDestroyed() override;
  void Describe(Fields& f) override;

 private:
  void OnBoxEntered(Collider& other);
  bool IsStray();

  // dungeon_block_loading.cpp
  static Task<> ProcessLoadingQueue();
  Task<> LoadSceneAsync();
  Task<> UnloadSceneDelayed();
  void ReleaseScenes();

  std::vector<Ref<Connector>> _connectors;
  std::vector<Ref<DungeonBlockCollider>> _colliders, _silentColliders;  // these are among the others
  AssetRef<Scene> _scene, _waterScene;
  Ref<DungeonEnemyGroupSettings> _enemyGroup;

  AssetHandle<Scene> _sceneLoadingRequest, _waterLoadingRequest;  // once they are loaded
  double _unloadAt = 0;
  bool _acquired = false;  // queued, loading or loaded
  bool _loadInFlight = false;
  bool _strayReported = false;
};
