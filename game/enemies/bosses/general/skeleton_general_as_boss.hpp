// The camp of the skeleton general: he lies there until the object that holds him down is destroyed. The save keeps
// whether he has appeared and was killed.
#pragma once
#include "game/enemies/bosses/boss_flags.hpp"
#include "game/enemies/bosses/general/skeleton_ai_general.hpp"

class GenericPlayerTrigger;

class SkeletonGeneralAsBoss : public Component {
 public:
  ObservableProperty<bool>& StateAppeared() const { return _saved.Appeared(); }
  ObservableProperty<bool>& StateKilled() const { return _saved.Killed(); }

  void OnCreated() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  void ActivateBossTrigger();
  void GoForHero();
  void LightSpawnPoints();
  void TellOfGeneral();  // advances the quest
  Task<> Appear();
  Task<> Win();

  BossFlags _saved;
  Ref<SkeletonAi_General> _boss;
  Ref<Health> _activateBossWhenKilled;
  std::vector<Ref<SkeletonBossSpawnPoint>> _spawnPoints;
  Ref<SceneObject> _bossTriggerHolder;  // active from the general's rise to his death
  Ref<SceneObject> _bossTrigger;        // active once the hero comes near
  std::vector<Ref<GenericPlayerTrigger>> _enableBossTriggerOnEnterAny;
};
