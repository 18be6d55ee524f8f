// A placed block of a stage, usually a room. It has its doorways, the settings with which it was placed, and its scene,
// which is only loaded while the hero is near.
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
  static constexpr double UnloadDelay = 15;  // seconds of game time after the last WakeUpScene or fight

  // Set by the generator before the block wakes. Only ChildBlocks is filled afterwards.
  ::Guid Guid = ::Guid::New();                       // its id in the stage, and the seed of DungeonRolls in it
  bool IsCap = false;                                // whether it only closes an opening
  Ref<DungeonLevelStageSettings> DungeonLevelStage;  // null: a stray copy inside some block's scene, which does nothing
  Ref<::DungeonGenerationSettings> DungeonGenerationSettings;
  std::vector<Ref<DungeonBlock>> ChildBlocks;  // the blocks that the generator attached to this one
  std::set<::Guid> CommanderSlots;             // all slots of the stage that have a commander
  void SetEnemyGroup(Ref<DungeonEnemyGroupSettings> group) { _enemyGroup = group; }

  RoomCast Cast;  // counts those enemies of its scene whose number is limited

  static const std::vector<Ref<DungeonBlock>>& Instances();  // all that exist, in the order of their creation

  const std::vector<Ref<Connector>>& Connectors() const { return _connectors; }
  const std::vector<Ref<DungeonBlockCollider>>& Colliders() const { return _colliders; }
  const std::vector<Ref<DungeonBlockCollider>>& SilentColliders() const { return _silentColliders; }
  const AssetRef<Scene>& WaterScene() const { return _waterScene; }
  bool HasWaterScene() const { return _waterScene.IsSet(); }

  Ref<DungeonEnemyGroupSettings> EnemyGroup() const;  // by default the stage's base group
  bool IsBaseFamily() const;
  DungeonMapBlockCache& Cache() const;  // whether the map shows this block, and the states of its objects

  static inline Event<DungeonBlock&> HeroEntered;  // raised when the hero enters a box that isn't silent

  // Loads its scene, or keeps it loaded, for 15 s from now. It stays longer if its enemies fight near the hero: until
  // 15 s after the fight. Only one block loads at a time.
  void WakeUpScene();
  static bool IsLoading();
  static Task<> WaitForLoading();
  Ptr<Scene> LoadedScene() const;  // null unless the scene is loaded and active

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
  std::vector<Ref<DungeonBlockCollider>> _colliders, _silentColliders;  // _colliders also has the silent ones
  AssetRef<Scene> _scene, _waterScene;
  Ref<DungeonEnemyGroupSettings> _enemyGroup;

  AssetHandle<Scene> _sceneLoadingRequest, _waterLoadingRequest;  // set once they are loaded
  double _unloadAt = 0;
  bool _acquired = false;  // queued, loading or loaded
  bool _loadInFlight = false;
  bool _strayReported = false;
};
