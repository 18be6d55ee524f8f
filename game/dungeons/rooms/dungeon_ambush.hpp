// Barriers shut the hero in until he has turned all statues of the room to where they belong. Meanwhile up to three
// waves of enemies come out of portals. Enemies who are there when he is done fight on.
#pragma once
#include <vector>

#include "engine/scene/scene_object.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/logic/rooms/ambush_plan.hpp"

class AsyncObjectSpawner;
class GenericPlayerTrigger;
class RotateStatueGatesLock;

class DungeonAmbush : public Component, public IDungeonBlockInitializable {
 public:
  const AmbushPlan& Plan() const { return _plan; }
  bool IsActive() const { return _isActive; }  // true from Begin on, even once it is solved
  bool IsSolved() const { return _isSolved; }
  int Alive() const { return _alive; }  // its living enemies, and those that are being spawned

  void Initialize(const PlacedDungeonBlock& placed) override;
  void OnFrame() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  struct Portal {
    Ref<Transform> Place;
    Ref<SceneObject> Effect;
    void Describe(Fields& f);
  };

  void Begin();
  void Solve();
  void SetBarriers(bool closed) const;
  void HidePortals() const;
  void LightPortals(const AmbushWave& wave) const;
  Task<> RunWaves();
  Task<> Send(int wave, int index);
  Ref<AsyncObjectSpawner> Ready(int wave, int index);

  Guid _guid;
  Ref<GenericPlayerTrigger> _trigger;
  std::vector<Ref<SceneObject>> _barriers;
  std::vector<Portal> _portals;  // three, for AmbushPlan
  std::vector<Ref<RotateStatueGatesLock>> _statues;
  float _firstWaveDelay = 1.2f, _waveGap = 4, _portalLead = 0.8f, _portalLinger = 2;

  PlacedDungeonBlock _placed;
  AmbushPlan _plan;
  int _alive = 0;
  bool _isActive = false, _isSolved = false;
};
