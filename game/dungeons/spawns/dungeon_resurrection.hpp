// An urn that makes some enemies of its room rise again and again, until the hero breaks it.
#pragma once
#include <memory>

#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/logic/run/resurrection_state.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"

class AudioEffect;
class Health;

// Each of the Risers() is a slot. Its first enemy comes by itself. Those who rise later get the same level and
// EquipmentPreset. Only State() remembers their deaths.
class DungeonResurrection : public Component, public IDungeonBlockInitializable {
 public:
  const std::vector<Ref<AsyncObjectSpawner>>& Risers() const { return _risers; }
  Ref<Health> Urn() const { return _urn; }
  const ResurrectionState* State() const { return _state.get(); }

  void BreakUrn();

  void Initialize(const PlacedDungeonBlock& block) override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void ShowUrn();
  void Watch(Ref<SceneObject> body, int slot, bool risen);
  void OnBodyDied(int slot);
  Task<> RiseLater(int slot);
  void Rise(int slot, int rise);
  void OnUrnDeath();
  void Lay(int slot);
  Guid SlotGuid(int slot) const;

  Guid _guid;
  std::vector<Ref<AsyncObjectSpawner>> _risers;
  std::vector<Ref<SceneObject>> _riseEffects;  // one for each slot, or fewer
  Ref<Health> _urn;
  Ref<SceneObject> _urnIntact, _urnBroken, _urnGlow;
  float _riseDelay = 6;  // seconds after a death
  Ptr<AudioEffect> _riseSfx, _brokenSfx;
  std::string _brokenVfxAddress;

  std::shared_ptr<ResurrectionState> _state;
  Ref<DungeonBlock> _block;
  std::vector<Ref<SceneObject>> _risenHolders;
  std::vector<Subscription> _spawnSubscriptions;
  int _urnHp = 0;
  bool _urnHpApplied = false, _initialized = false;
};
