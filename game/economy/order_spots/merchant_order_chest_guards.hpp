// The guards around an order's chest, and the camp or the clutter at it. The chest can be opened when they are dead.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "game/dungeons/logic/rooms/guarded_chests.hpp"
#include "game/economy/order_spots/merchant_order_guards_data.hpp"
#include "game/world/gates/gates_interaction_validator_base.hpp"

class AsyncObjectSpawner;
class Health;
class LootChest;
template <class T> class IObservableProperty;

// All that is rolled here follows from the order and the spot, so that the hero finds the same kinds of guards in the
// same places when he comes back.
class MerchantOrderChestGuards : public GatesInteractionValidatorBase {
 public:
  struct Spot {
    std::string LocationName, OrderGuid;
    ::Guid SpotGuid;
    bool CampAllowed = false;
    bool Persistent = true;  // once cleared, it stays cleared
  };
  static inline bool CampsEverywhere = false;  // for developers

  // Rolls whether the chest is guarded, and places the guards.
  static void Guard(LootChest& chest, const Spot& spot);
  static std::string ClearedKey(std::string_view orderGuid, const ::Guid& spotGuid);

  // For developers. Camps and clutter are rolled anew with each call, and have no chest.
  static void SpawnCamp(std::string location);
  static void SpawnClutter(std::string location);
  static int KillGuards();

  GatesValidationState State() const override {
    return IsLocked() ? GatesValidationState::Locking : GatesValidationState::Unlocked;
  }

 private:
  using Location = MerchantOrderGuardsData::Location;
  struct Plan {
    bool Guarded = false, Camp = false, Clutter = false;
  };
  struct GuardAtPost {
    Ref<Health> Guard;
    Vec3 Post;
    bool IsCounted = false;  // its death has been counted
  };

  static Plan Roll(const Spot& spot, const MerchantOrderGuardSettings& settings);
  static void Create(Transform* parent, Scene& scene, Vec3 position, const Location& location, LootChest* chest,
                     const Spot& spot, Plan plan);
  static void SpawnForDebugging(const std::string& location, Plan plan);

  Task<> Begin(Plan plan);
  void Lock(int guards);
  bool IsLocked() const { return _lock && _lock->IsLocked(); }
  Ref<IObservableProperty<bool>> Cleared() const;  // null if it isn't remembered
  Task<std::optional<ValidationMetaData>> ValidateInternal(Ref<PlayerInteractor> interactor) override;
  void OnUnlocked();
  void CountMissedDeaths();
  Task<> MarkGuard(Ref<Health> guard);
  Task<> SpawnLayout(std::string address, std::string purpose);

  // order_chest_roster.cpp: who the guards are, and where they stand
  Task<bool> WaitForGround();
  void SpawnGuards(int count);
  void SpawnGuard(int index, Vec3 position, const MerchantOrderGuardsData::GuardEnemy& enemy, int level);
  std::vector<float> NearbyWeights() const;  // for each kind of enemy; those far away count only if none is near
  std::optional<Vec3> GuardPosition(float angle) const;
  bool Reaches(Vec3 from) const;
  bool HasGround(Vec3 point) const;
  bool HasFallen(Vec3 position) const;
  void OnGuardSpawned(SceneObject& instance);
  void OnGuardDied(size_t guard);
  Task<> BringBackFallen();

  const Location* _location = nullptr;  // in an asset that stays loaded
  Ref<LootChest> _chest;
  Spot _spot;
  std::optional<ChestGuardLock> _lock;  // nullopt if nobody guards
  std::vector<GuardAtPost> _guards;
  Ref<SceneObject> _chestIndicator;
  Vec3 _center, _centerOnNavMesh;
  std::optional<double> _navMeshFoundAt;
};
