// Binds the hero to an enemy. While the enemy lives and stays near, it bears a part of each blow against the hero.
#pragma once
#include "game/combat/health/health.hpp"
#include "game/player/skills/player_skill_base.hpp"

class LineRenderer;
class SpiritMastery_SharedSuffering;
class Template;

class Skill_SharedSuffering : public PlayerSkillBase {
 public:
  static constexpr float LinkRange = 25;

  Ref<Health> CurrentTarget() const { return _currentTarget; }

  void OnCreated() override;
  void OnFrame() override;
  void OnDestroyed() override;

 private:
  void ActivateInternal(SceneObject& owner, Callback<void()> onSuccess) override { Cast(owner, onSuccess).Detach(); }
  Task<> Cast(SceneObject& owner, Callback<void()> onSuccess);
  Task<> LoadEffects();
  Task<> Prepare();

  static Ref<Health> Aimed(const Player& hero);
  static Ref<Health> NearMouse(Vec3 mouse);
  void Unlink();
  void ShareHit(DamageValidationEventArgs& hit);

  Ptr<AudioEffect> _sfx;
  Ptr<Template> _particles;
  Ref<Health> _currentTarget;
  Ref<LineRenderer> _line;
  Ptr<SpiritMastery_SharedSuffering> _node;
};
