// What the skills that summon allies share: the cast, the limit, the spawning, and the deaths of the summons.
#pragma once
#include "engine/core/tags.hpp"
#include "engine/localisation/loc_string.hpp"
#include "game/core/observable_property.hpp"
#include "game/player/skills/player_skill_base.hpp"

class AsyncObjectSpawner;
class Health;
class Template;

// Summons aren't saved, and die when their skill leaves its slot.
class Skill_SummonBase : public PlayerSkillBase {
 public:
  static constexpr float FarDistance = 25;  // metres: a summon left further behind dies if KillsFarSummons()
  static constexpr float GroundSearchRadius = 3;

  static int TotalAliveSummons();  // of all skills
  const std::vector<Ref<Health>>& AliveSummons() const { return _aliveSummons; }
  int LivingCount() const;
  static Vec3 GroundNear(Vec3 position, Vec3 hero);  // a place to stand on near `position`, or else near the hero

  void RecallAll();
  std::optional<LocString> TakeRecallHint();  // once for each kind of summons, for all heroes; then nullopt

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override { _farCheck.Cancel(); }
  void OnDestroyed() override;

 protected:
  virtual std::string SummonTemplateAddress() const = 0;
  virtual int MaxCount() const = 0;
  virtual IObservableProperty<bool>& RecallHintShown() const = 0;
  virtual Name RecallHintKey() const = 0;  // in the table "Mastery"
  virtual bool KillsFarSummons() const { return true; }
  virtual bool ValidateInternal(SceneObject& /*owner*/) { return true; }  // before the cast; shows a refusal itself
  virtual void SummonSuccess() = 0;                                       // the cast has succeeded: call SummonAt
  virtual void OnRecalled() {}
  virtual void InitializeSpawnerInternal(AsyncObjectSpawner& /*spawner*/, const Any& /*customData*/) {}

  Task<Ref<SceneObject>> SummonAt(Vec3 target, Any customData = {});  // null if the spawn has failed
  void PlaySummonParticles(Vec3 position) const;

 private:
  void ActivateInternal(SceneObject& owner, Callback<void()> onSuccess) final { Cast(owner, onSuccess).Detach(); }
  Task<> Cast(SceneObject& owner, Callback<void()> onSuccess);
  Task<> LoadEffects();
  Task<> KillThoseLeftBehind(CancelToken token);
  void Adopt(Health& summon);

  std::vector<Ref<Health>> _aliveSummons;
  Ptr<AudioEffect> _sfx;
  Ptr<Template> _particles;
  CancelSource _farCheck;
};
