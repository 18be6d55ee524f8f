// How the general fights, and what his skills do.
#include "engine/particles/particle_system.hpp"
#include "engine/physics/physics.hpp"
#include "game/enemies/bosses/general/skeleton_ai_general.hpp"
#include "game/enemies/bosses/general/skeleton_boss_spawn_point.hpp"
#include "game/world/breakables/boss_hit_props.hpp"

namespace {
constexpr Name GreatSwordSwing = "Skill3", GeneralSkill = "Skill2";
constexpr Name LightCombo[]{"OH_GreatSword_Attack1", "OH_GreatSword_Attack2", "OH_GreatSword_Attack3"};
constexpr Name HeavyCombo[]{"OH_GreatSword_HeavyAttack1", "OH_GreatSword_HeavyAttack2"};
constexpr double SkillPauseSeconds = 5;
}  // namespace

// Detects that he is stuck at something that only a boss can break.
class SkeletonAi_General::StuckCheck {
 public:
  void Begin() {
    _lastPos.reset();
    _timer.Reset();
  }

  bool IsStuck(Vec3 position) {
    constexpr double Seconds = 1;
    constexpr float WayMetres = 0.25f;
    if (!_lastPos) _lastPos = position;
    if (!_timer.IsFired(Seconds)) return false;
    return Distance(std::exchange(*_lastPos, position), position) < WayMetres && IsBesideBreakable(position);
  }

 private:
  static bool IsBesideBreakable(Vec3 position) {
    constexpr float ReachMetres = 2.5f;
    static const LayerMask layers = Layers::Mask({"destructible", "Default"});
    static std::vector<Ref<Collider>> obstacles;
    obstacles.clear();
    Physics::Overlap(Shape::Sphere(ReachMetres), {position, Quat()}, obstacles, layers, Triggers::Ignore);
    return std::ranges::any_of(obstacles,
                               [](auto one) { return bool(one->template FindAbove<BossHitDestructible>()); });
  }

  std::optional<Vec3> _lastPos;
  UpdateTimer _timer;
};

class SkeletonAi_General::State_Chase : public StateOf<SkeletonAi_General, EnemyController::State_Chase> {
 public:
  using StateOf::StateOf;

 private:
  void Enter(StateBase* lastState) override {
    _check.Begin();
    StateOf::Enter(lastState);
  }
  StateBase* Update() override {
    return _check.IsStuck(Ai().Tf().Position()) ? To<EnemyController::State_Attack>() : StateOf::Update();
  }

  StuckCheck _check;
};

class SkeletonAi_General::State_Battle : public StateOf<SkeletonAi_General, ComboBattle> {
 public:
  using StateOf::StateOf;

 private:
  void Enter(StateBase* lastState) override {
    _check.Begin();
    StateOf::Enter(lastState);
  }
  StateBase* Update() override {
    return _check.IsStuck(Ai().Tf().Position()) ? To<EnemyController::State_Attack>() : StateOf::Update();
  }
  StateBase* Fight(float distance) override;
  bool CanHeal();

  StuckCheck _check;
  UpdateTimer _skillTimer;
};

class SkeletonAi_General::State_Attack : public StateOf<SkeletonAi_General, ComboAttack> {
 public:
  using StateOf::StateOf;

 private:
  void Choose() override {
    const float forCombo = Random::Value(), forSwing = Random::Value();
    const bool isStrong = Ai()._health->NormalizedValue() > 0.5f;
    if (forSwing < 0.2f && isStrong)
      Begin(GreatSwordSwing, Tag::None, QuickTurnSeconds);
    else if (forCombo < (isStrong ? 0.6f : 0.3f))
      Begin({.Blows = LightCombo, .Overlap = 1.5f, .LastOverlap = 1});
    else
      Begin({.Blows = HeavyCombo, .Overlap = 2, .LastOverlap = 1});
  }

  int Length(int most) const override { return LengthWhenHurt(most); }
  Ref<AudioEffect> AttackCry() const override { return nullptr; }  // OnBlow plays it, once for a whole chain
  void OnBlow(int index) override {
    if (index == 0) Ai().Cry(Ai()._attack);
    Ai().Cry(Ai()._attackBodySfx);
  }
};

// He raises his sword in a light that wards off most damage, and doesn't turn to anybody.
class SkeletonAi_General::Skill : public StateOf<SkeletonAi_General, BattleState> {
 protected:
  virtual void Begin() = 0;
  virtual void End() {}

 private:
  void Enter(StateBase*) override {
    _playing = {};
    _hasBegun = false;
  }

  StateBase* Update() override {
    if (_playing.State() == TaskState::Running) return this;
    if (_hasBegun) {
      End();
      return To<EnemyController::State_Battle>();
    }
    const Ptr<ITransitionResult> skill = Ai()._animator->PlayLocked(GeneralSkill);
    if (!skill->EntranceSuccess()) return this;
    _hasBegun = true;
    _playing = skill->WaitForExit();
    Ai()._invulnerableParticles->Play();
    Begin();
    return this;
  }

  void Exit(StateBase*) override {
    Ai()._animator->SetLocked(false);
    Stay("Idle");
    Ai()._invulnerableParticles->Stop();
  }

  Task<bool> _playing;
  bool _hasBegun = false;
};

class SkeletonAi_General::State_SkillSpawn : public Skill {
  // Calls the last entry of the list that is due. Content sorts the list from high to low health.
  void Begin() override {
    auto& waiting = Ai()._enableOnLowHp;
    const float health = Ai()._health->NormalizedValue();
    const auto last = std::ranges::find_if(waiting.rbegin(), waiting.rend(),
                                           [&](const EnableOnLowHp& one) { return one.IsAvailable(health); });
    _called = last == waiting.rend() ? nullptr : last->Object;
    if (last != waiting.rend()) waiting.erase(std::next(last).base());
  }
  void End() override {
    if (_called) _called->SetActive(true);
  }

  Ref<SceneObject> _called;
};

class SkeletonAi_General::State_SkillHeal : public Skill {
  void Begin() override {
    int left = Ai()._healTorchesCount.GetRandomInt();
    for (const auto torch : Ai()._healTorches)
      if (torch && torch->IsActive() && left-- > 0) torch->Heal(*Ai()._health);
  }
};

StateBase* SkeletonAi_General::State_Battle::Fight(float distance) {
  const float health = Ai()._health->NormalizedValue();
  auto isDue = [health](const EnableOnLowHp& one) { return one.IsAvailable(health); };
  if (std::ranges::any_of(Ai()._enableOnLowHp, isDue)) return To<State_SkillSpawn>();
  if (_skillTimer.IsFired(SkillPauseSeconds) && CanHeal()) return To<State_SkillHeal>();
  return StateOf::Fight(distance);
}

bool SkeletonAi_General::State_Battle::CanHeal() {
  return Ai()._health->NormalizedValue() < Ai()._healOnLowHp &&
         std::ranges::any_of(Ai()._healTorches, [](auto torch) { return torch && torch->IsActive(); });
}

bool SkeletonAi_General::IsUnflinching() const {
  return HeavyBoss::IsUnflinching() || _ai->StateMachine().IsIn<Skill>();
}

void SkeletonAi_General::SetUpStates(StateMachine& stateMachine) {
  stateMachine.AddState<State_IdleStill>(Name("Idle"));
  stateMachine.AddState<State_Alert>();
  stateMachine.AddState<State_Chase>(Name("Run"));
  stateMachine.AddState<State_Battle>(_arms);
  stateMachine.AddState<State_Attack>(_arms, Name("hit-partial"));
  stateMachine.AddState<State_SkillSpawn>();
  stateMachine.AddState<State_SkillHeal>();
}
