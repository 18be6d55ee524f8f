// How the statue sleeps, wakes and fights.
#include "engine/scene/clone.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/enemies/controller/melee_states.hpp"
#include "game/enemies/giants/marble_statue_ai.hpp"

namespace {
using Tag = AnimationTags::Tag;
constexpr Name StatueWalk = "Walk", StatueSleep = "Idle";

struct Combo {
  AnimationList Blows;  // one or more of them, from the first on
  Tag Throws;
};
constexpr Name Stomps[]{"Attack Stomp 1", "Attack Stomp 2"}, Downs[]{"Attack Down 1", "Attack Down 2"};
constexpr Name Pierce[]{"Attack Pierce"}, Splash[]{"Attack Splash"};
constexpr Combo ComboNear{Stomps, Tag::FromUp}, ComboMid{Downs, Tag::SlamDown};
constexpr Combo ComboPierce{Pierce, Tag::LaunchBack}, ComboFar{Splash, Tag::SlamDown};
constexpr float ComboOverlapSeconds = 1.5f, ComboTurnSeconds = 1;

constexpr float CastChance = 0.35f;
constexpr int LeastCastPause = 30, MostCastPause = 119;
constexpr float FatiguePerSecond = 50, FatigueSeconds = 30;
constexpr double CastEffectSeconds = 7;

Combo Either(float chanceOfFirst, Combo first, Combo second) {
  return Random::Value() < chanceOfFirst ? first : second;
}
}  // namespace

// Asleep it lies on the layer of scenery, where nobody looks for a foe.
class MarbleStatueAI::State_IdleStay : public StateOf<MarbleStatueAI, State_IdleStill>,
                                       public IDormantState {
 public:
  State_IdleStay() : StateOf(StatueSleep) {}

 private:
  void Enter(StateBase*) override { Ai().Object().SetLayer(Layers::Index("Default"), true); }
  StateBase* Update() override { return Stay(StatueSleep, SlowFade); }
  void Exit(StateBase*) override { Awaken().Detach(); }

  Task<> Awaken() {
    CharacterAnimator& animator = *Ai()._animator;
    if (animator.GetCurrentAnimation() == StatueSleep) {
      co_await animator.PlayLocked("Alert")->ExitSuccess();
      if (!Alive() || Machine().CurrentState() == this) co_return;  // it has lost its target, and sleeps on
    }
    Ai().Object().SetLayer(Faction::Monsters.AllyLayer(), true);
    Ai().Object().SetLayer(Faction::Monsters.AllyControllerLayer());
  }
};

class MarbleStatueAI::State_Attack : public StateOf<MarbleStatueAI, MeleeAttack>, public IAttackState {
  void Enter(StateBase*) override { _hasBegun = _exit = false; }

  StateBase* Act() override {
    if (_exit) return To<EnemyController::State_Battle>();
    if (!std::exchange(_hasBegun, true)) Play(Choose()).Detach();
    return this;
  }

  // Below half of its health it thrusts and sweeps from near by too.
  Combo Choose() const {
    const float distance = DistanceToTarget();
    const bool isNear = distance <= Ai()._attackRangeNear, isFar = !isNear && distance > Ai()._attackRangeMid;
    if (Ai()._health->NormalizedValue() > 0.5f) {
      if (isNear) return Either(0.65f, ComboNear, ComboMid);
      return isFar ? ComboFar : ComboMid;
    }
    if (isFar) return Either(0.7f, ComboFar, ComboPierce);
    if (Random::Value() < 0.5f) return Either(0.65f, ComboPierce, ComboFar);
    return isNear ? Either(0.65f, ComboNear, ComboMid) : Either(0.65f, ComboMid, ComboPierce);
  }

  // A hurt takes the statue out of this state, but doesn't stop its arm.
  Task<> Play(Combo combo) {
    Finally done{[&] { _exit = true; }};
    const int most = int(combo.Blows.size()), count = Random::Int(0, most) + 1;
    if (count == most) Ai()._minAttackCooldown = Ai()._attackRate.MaxValue;
    for (int i = 0; i < count; ++i) {
      Ai().Cry(Ai()._attack);
      const Name animation = combo.Blows[size_t(i)];
      const Ptr<ITransitionResult> blow =
          Ai()._animator->Play({.Animation = animation,
                                .LockLayer = true,
                                .CrossFade = SlowFade,
                                .ExitFixedTimeOffset = i + 1 < most ? ComboOverlapSeconds : 0});
      if (!blow->EntranceSuccess()) co_return;
      _struck.clear();
      Owner()->RotateToTarget(ComboTurnSeconds);
      const AnimationTags tags{animation, Tag::HeavyAttack | combo.Throws};
      blow->SubscribeForEvent("attack", Ai()._weapon.Get(), &StartSwing);
      blow->SubscribeForEvent("hit", this, [this, tags](const AnimationEvent& event) { Strike(event.Integer, tags); });
      if (!co_await blow->ExitSuccess()) co_return;
    }
  }

  // The weapon and the volume both deal their damage.
  void Strike(int id, const AnimationTags& tags) {
    for (const Ref<MeleeAttacker> attacker : Ai()._attackers) {
      if (!attacker || attacker->AttackerId() != id) continue;
      auto byBoth = [&](MeleeAttacker::Colliders found) {
        const bool hasCut = Ai()._weapon->HitColliders(found, WeaponData::AttackType::Light, nullptr, {tags});
        return attacker->DefaultHitDelegate(found, &_struck) || hasCut;
      };
      attacker->HitColliders({.HitDelegate = byBoth, .CustomData = tags});
    }
  }

  bool _hasBegun = false, _exit = false;
  MeleeAttacker::HitSet _struck;
};

// Fatigues its target, at any distance.
class MarbleStatueAI::State_Cast : public StateOf<MarbleStatueAI, MeleeAttack> {
  StateBase* Act() override {
    if (HasStruck()) return To<EnemyController::State_Battle>();
    if (auto cast = Attack({.Animation = "Cast", .LockLayer = true, .CrossFade = SlowFade}, 0)) {
      cast->SubscribeForEvent("cast-begin", this, [this] { ShowOn(Ai().Object(), Ai()._castBeginSfx); });
      cast->SubscribeForEvent("cast-end", this, &State_Cast::Fatigue);
    }
    return this;
  }

  void Fatigue() {
    const Ref<SceneObject> target = Target();
    if (!target) return;
    ShowOn(*target, Ai()._castEndSfx);
    if (const auto victim = target->FindAbove<IDotCompatibleProvider<IFatigueable>>())
      victim->Implementation().TryStart(0, FatiguePerSecond, FatigueSeconds);
  }

  void ShowOn(SceneObject& body, Ref<AudioEffect> sound) const {
    SoundManager::PlaySfx(body.Tf().Position(), sound);
    if (!Ai()._castVfx) return;
    SceneObject& effect = Clone(Ai()._castVfx->Root(), Place::Under(body.Tf()));
    effect.Tf().SetLocalPosition({0, 0.2f, 0});
    effect.Destroy(CastEffectSeconds);
  }
};

// It never stands: while it may not strike it walks on.
class MarbleStatueAI::State_Battle : public StateOf<MarbleStatueAI, EnemyController::State_Battle> {
 public:
  State_Battle() : StateOf(AnimationList(), 0, 0) {}

 private:
  void Enter(StateBase*) override {
    _nextAttackTime = std::max(Ai()._attackRate.GetRandom(), std::exchange(Ai()._minAttackCooldown, 0.f));
  }

  StateBase* Update() override {
    if (!HasValidTarget()) return To<State_Alert>();
    HeadForTarget();
    if (_skillTimer.IsFired(_nextSkillTime)) _castUsed = false;
    const float distance = DistanceToTarget();
    if (distance < Ai()._attackRange) {
      if (!IsWalledOff() && _attackTimer.IsFired(_nextAttackTime)) return AttackOrCast();
    } else if (distance > Ai()._chaseRange.MaxValue) {
      return To<State_Chase>();
    }
    return Stay(StatueWalk, 1);
  }

  StateBase* AttackOrCast() {
    if (_castUsed || Random::Value() > CastChance) return To<State_Attack>();
    _castUsed = true;
    _nextSkillTime = Random::Int(LeastCastPause, MostCastPause + 1);
    return To<State_Cast>();
  }

  float _nextAttackTime = 0;
  double _nextSkillTime = Infinity;
  UpdateTimer _attackTimer, _skillTimer;
  bool _castUsed = false;
};

void MarbleStatueAI::SetUpStates(StateMachine& stateMachine) {
  stateMachine.AddState<State_IdleStay>();
  stateMachine.AddState<State_Alert>();
  stateMachine.AddState<State_Chase>(StatueWalk);
  stateMachine.AddState<State_Battle>();
  stateMachine.AddState<State_Attack>();
  stateMachine.AddState<State_Cast>();
  stateMachine.AddState<State_LeashReturn>(StatueWalk);
}
