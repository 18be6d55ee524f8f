// The pass that the cyclops guards: who fights him there, and whom he fights first.
#pragma once
#include "game/enemies/bosses/boss_flags.hpp"
#include "game/enemies/bosses/cyclops/cyclops_ai.hpp"

class AsyncObjectSpawner;
class GenericPlayerTrigger;

class CyclopsBossLogic : public Component {
 public:
  ObservableProperty<bool>& StateKilled() const { return _saved.Killed(); }

  void UpdateTarget();  // the first living ally, or else the hero, if the cyclops has nobody

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void SendAllies();
  static void FreeBridge();  // he is dead

  BossFlags _saved;
  Ref<GenericPlayerTrigger> _trigger;  // the ground of the fight
  Ref<CyclopsAi> _cyclops;
  std::vector<Ref<AsyncObjectSpawner>> _allies;
  Ref<GenericPlayerTrigger> _alliesTrigger;  // where the hero's coming sends them into the fight
  bool _isChoosing = false;                  // which changes the target again
};
