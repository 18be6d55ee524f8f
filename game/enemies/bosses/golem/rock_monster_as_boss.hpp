// Turns a golem into a boss that the hero fights once: it sleeps until he reaches for what it guards.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/enemies/bosses/boss_flags.hpp"

class InteractablePickUp;
class LootChest;
struct Quests;
class RockMonsterAI;
class TargetFinder;

class RockMonsterAsBoss : public Component {
 public:
  static constexpr float FallSeconds = 2.5f;
  static Task<> AdvanceQuest();  // once it has fallen

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  static void CompleteSearch(Quests& quests);
  static void BeginClaim(Quests& quests);
  void WakeGuard();

  BossFlags _saved;
  Ref<Health> _health;
  Ref<RockMonsterAI> _ai;
  Ref<TargetFinder> _targetFinder;  // off until the golem is woken
  Ref<SceneObject> _bossTrigger;
  Ref<InteractablePickUp> _pickUp;
  Ref<LootChest> _treasure;
};
