// The entrance of a dungeon in the open world. Enemies may guard it once for each hero, and it may need a key.
#pragma once
#include "game/dungeons/launcher/dungeon_return.hpp"
#include "game/world/mechanism.hpp"

class DungeonDoorLocker;
class DungeonSettings;
class ParticleSystem;

class DungeonInteractable : public Mechanism, public IDungeonDoor {
 public:
  Ref<DungeonSettings> Dungeon() const override;
  const Transform& ReturnAnchor() const override;

  bool IsGuarded() const { return bool(_locker); }
  bool IsUnlocked() const;  // whether no guards keep it shut; it may still need a key
  void Unlock();            // called when the guards are beaten; unlocks it for good

  void OnCreated() override;
  void OnFirstFrame() override;
  void OnEnabled() override { DungeonReturn::RegisterDoor(this); }
  void OnDisabled() override { DungeonReturn::UnregisterDoor(this); }
  void Describe(Fields& f) override;

 private:
  Task<> Use(Ref<Player> hero) override;
  Task<> RefuseGuarded();
  Task<> RefuseWithoutKey();
  Task<> RefuseForNow();
  Task<> Enter();
  void HideLockedVfx();

  Ptr<DungeonSettings> _dungeon;
  Ref<DungeonDoorLocker> _locker;
  Ref<ParticleSystem> _lockedDoorVfx;
  Ref<Transform> _returnAnchor;
};
