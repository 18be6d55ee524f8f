// The pass that the cyclops guards: who fights him there, and whom he fights first.
#pragma once
#include "game/enemies/bosses/boss_flags.hpp"
#include "game/enemies/bosses/cyclops/cyclops_ai.hpp"

class AsyncObjectSpawner;
class GenericPlayerTrigger;

class CyclopsBossLogic : public Component {
 public:
  ObservableProperty<bool>& StateKilled() const { return _saved.Killed(); }

  void UpdateTarget();  // gives a cyclops without a target the first living ally, or the hero if there is none

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void SendAllies();
  static void FreeBridge();  // advances the quest after the cyclops's death

  BossFlags _saved;
  Ref<GenericPlayerTrigger> _trigger;  // the ground of the fight
  Ref<CyclopsAi> _cyclops;
  std::vector<Ref<AsyncObjectSpawner>> _allies;
  Ref<GenericPlayerTrigger> _alliesTrigger;  // the allies join the fight when the hero enters it
  bool _isChoosing = false;                  // prevents recursion: UpdateTarget itself raises TargetChanged
};
