// The Limos of the quarry: it sleeps below its leavings until the hero opens one of the chests there.
#pragma once
#include "game/enemies/bosses/boss_flags.hpp"
#include "game/enemies/bosses/boss_identity.hpp"
#include "game/enemies/framework/boss_overlay_data.hpp"

class AI;
class CharacterAnimator;
class LimosAI;
class LootChest;
class TimelineDirector;

// On the Limos itself, which is an enemy like others and so becomes a boss.
class LimosAsBossInQuarry : public Component, public IBossOverlayData {
 public:
  LocString Title() const override { return _identity.Title; }
  LocString SubTitle() const override { return _identity.SubTitle; }
  bool IsAlive() const override;
  Ref<::Health> Health() const override { return _health; }

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void SetFighting(bool isFighting);
  void StartAppearance();  // a chest was used
  void Wake();             // it has appeared

  BossFlags _saved;
  BossIdentity _identity;
  Ref<::Health> _health;
  Ref<LimosAI> _limosAi;
  Ref<AI> _ai;
  Ref<CharacterAnimator> _animator;
  Ref<TimelineDirector> _director;  // its timeline ends in a state that tells "appeared"
  Ref<Transform> _appearedPosition;
  std::vector<Ref<LootChest>> _chests;
  Ref<SceneObject> _bossTrigger;
  bool _isAwake = false;
};
