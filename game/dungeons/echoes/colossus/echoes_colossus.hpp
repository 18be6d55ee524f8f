// A giant whom no weapon hurts. The hero wakes him, lures him below the loads of three cranes, and drops them on him.
#pragma once
#include "game/dungeons/echoes/echoes_trial.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_colossus_fight.hpp"

class AudioEffect;
class DungeonTrapMarker;
class EchoesColossusCracks;
class EchoesCraneDrop;
class TargetFinder;

class EchoesColossus : public EchoesTrial<EchoesColossusFight> {
 public:
  Ref<Health> Enemy() const { return _enemy; }  // null until he has woken

  LocString TaskText() const override;
  void ShowTask() override;
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  EchoesColossusFight Roll(const Guid&, std::string_view, int floor) const override {
    return EchoesColossusFight(floor);
  }
  void Arrange() override;
  void OnAttached() override;
  void OnWoken() override;

  void SpawnColossus();
  void OnColossusSpawned(SceneObject& colossus);
  Task<> KeepWounds();  // restores the wounds that he had when his room was unloaded
  Task<> KeepHunting(Ref<TargetFinder> eyes);
  void OnColossusDamage(DamageValidationEventArgs& hit);
  void OnColossusDown();

  void OnLanded(EchoesCraneDrop& crane);
  bool TryHitWith(const EchoesCraneDrop& crane);
  void Strike(Ref<DungeonTrapMarker> marker);
  void ShowCracks() const;

  std::vector<Ref<EchoesCraneDrop>> _cranes;  // indexed by crane number
  Ptr<DungeonEnemySetting> _colossus;
  Ref<Transform> _dais;       // where he stands, facing along its z axis
  Ref<SceneObject> _dormant;  // what is seen of him while he sleeps
  Ptr<Template> _wakeDust;
  Ptr<AudioEffect> _wakeSfx, _progressSfx;

  Ref<AsyncObjectSpawner> _spawner;
  Ref<Health> _enemy;
  Ref<EchoesColossusCracks> _cracks;
  bool _striking = false;  // while the load of a crane hurts him
  double _immuneShownAt = -Infinity;
};
