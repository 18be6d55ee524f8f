// How the statue sleeps, wakes and fights.
#include "engine/scene/clone.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/enemies/giants/marble_statue_ai.hpp"

namespace {
constexpr Name StatueWalk = "Walk", StatueSleep = "Idle";

constexpr Name Stomps[]{"Attack Stomp 1", "Attack Stomp 2"}, Downs[]{"Attack Down 1", "Attack Down 2"};
constexpr Name Pierce[]{"Attack Pierce"}, Splash[]{"Attack Splash"};
constexpr AnimationTags::Tag HeavyBlow = AnimationTags::Tag::HeavyAttack;

constexpr float CastChance = 0.35f;
constexpr int LeastCastPause = 30, MostCastPause = 119;
constexpr float FatiguePerSecond = 50, FatigueSeconds = 30;
constexpr double CastEffectSeconds = 7;
}  // namespace

// Asleep it is on the layer of scenery, where physics queries for characters don't find it.
class MarbleStatueAI::State_IdleStay : public StateOf<MarbleStatueAI, State_IdleStill>, public IDormantState {
 public:
  State_IdleStay() : StateOf(StatueSleep) {}

 private:
  void Enter(StateBase*) override { Ai().Object().SetLayer(Layers::Index("Default"), true); }
  StateBase* Update() override { return Stay(StatueSleep, SlowFade); }
  void Exit(StateBase*) override { Awaken().Detach(); }

  // Runs detached from Exit, so the next state begins while the statue still plays its waking
  // animation. Until that has ended, it stays on the layer of scenery. If the sleeping animation
  // isn't the current one, there is nothing to wake from, and the layers change at once.
  Task<> Awaken() {
    CharacterAnimator& animator = *Ai()._animator;
    if (animator.GetCurrentAnimation() == StatueSleep) {
      co_await animator.PlayLocked("Alert")->ExitSuccess();
      if (!Alive() || Machine().CurrentState() == this) co_return;  // it has lost its target, and sleeps on
    }
    Ai().Object().SetLayer(Faction::Monsters.AllyLayer(), true);
    // Must come second: it gives the statue's own object its final layer, in place of the one set
    // just before.
    Ai().Object().SetLayer(Faction::Monsters.AllyControllerLayer());
  }
};

class MarbleStatueAI::State_Attack : public StateOf<MarbleStatueAI, ComboAttack> {
 public:
  using StateOf::StateOf;

 private:
  static constexpr Combo Near{
      .Blows = Stomps, .Throws = HeavyBlow | Tag::FromUp, .Overlap = 1.5f, .NextFade = SlowFade};
  static constexpr Combo Mid{
      .Blows = Downs, .Throws = HeavyBlow | Tag::SlamDown, .Overlap = 1.5f, .NextFade = SlowFade};
  static constexpr Combo Thrust{.Blows = Pierce, .Throws = HeavyBlow | Tag::LaunchBack};
  static constexpr Combo Far{.Blows = Splash, .Throws = HeavyBlow | Tag::SlamDown};

  void Choose() override { Begin(Chosen()); }
  float TurnSeconds() const override { return 1; }
  // A blow overlaps the next one of its combo, so the last has nothing to overlap. For the two
  // Stomps, blow 0 gives 1.5 and blow 1 gives 0. Thrust and Far have one blow each, and therefore
  // set no Overlap.
  float OverlapAfter(const Combo& combo, int blow, int) const override {
    return blow + 1 < int(combo.Blows.size()) ? combo.Overlap : 0;
  }

  // Below half of its health it may also choose Thrust, and Far even for a target near by.
  Combo Chosen() const {
    const float distance = DistanceToTarget();
    // With ranges of 1.5 and 3, a target at 1.5 is near, one at 3 is still in the middle, and one
    // at 3.1 is far. Testing isNear first keeps the two flags from both being true, even if the
    // middle range were set below the near one.
    const bool isNear = distance <= Ai()._attackRangeNear, isFar = !isNear && distance > Ai()._attackRangeMid;
    // At exactly half of its health it already chooses from the wider set below.
    if (Ai()._health->NormalizedValue() > 0.5f) {
      if (isNear) return Either(0.65f, Near, Mid);
      return isFar ? Far : Mid;
    }
    if (isFar) return Either(0.7f, Far, Thrust);
    // For a near target this comes to 32.5% Thrust, 17.5% Far, 32.5% Near and 17.5% Mid. In the
    // middle range Thrust can come from either draw, and reaches 50%.
    if (Random::Value() < 0.5f) return Either(0.65f, Thrust, Far);
    return isNear ? Either(0.65f, Near, Mid) : Either(0.65f, Mid, Thrust);
  }

  static Combo Either(float chanceOfFirst, Combo first, Combo second) {
    return Random::Value() < chanceOfFirst ? first : second;
  }
};

// Fatigues its target, even if that has run away meanwhile.
class MarbleStatueAI::State_Cast : public StateOf<MarbleStatueAI, MeleeAttack> {
  StateBase* Act() override {
    if (HasStruck()) return To<EnemyController::State_Battle>();
    // TransitionToSelf, since a second cast may follow at once. If that were refused, this state would wait for ever.
    const AnimationData request{
        .Animation = "Cast", .LockLayer = true, .CrossFade = SlowFade, .TransitionToSelf = true};
    // If no transition is given, nothing is subscribed and the state stays as it is, to ask again
    // at the next call.
    if (auto cast = Attack(request, 0)) {
      cast->SubscribeForEvent("cast-begin", this, [this] { ShowOn(Ai().Object(), Ai()._castBeginSfx); });
      cast->SubscribeForEvent("cast-end", this, &State_Cast::Fatigue);
    }
    return this;
  }

  void Fatigue() {
    // Asked for when the event comes, not when the cast began, so there may be no target left.
    const Ref<SceneObject> target = Target();
    if (!target) return;
    ShowOn(*target, Ai()._castEndSfx);
    // A target without such a provider still gets the sound and the effect, but no fatigue.
    if (const auto victim = target->FindAbove<IDotCompatibleProvider<IFatigueable>>())
      victim->Implementation().TryStart(0, FatiguePerSecond, FatigueSeconds);
  }

  // The effect is put below the body, so it moves along with it. Without a template the sound is
  // still played.
  void ShowOn(SceneObject& body, Ref<AudioEffect> sound) const {
    SoundManager::PlaySfx(body.Tf().Position(), sound);
    if (!Ai()._castVfx) return;
    SceneObject& effect = Clone(Ai()._castVfx->Root(), Place::Under(body.Tf()));
    effect.Tf().SetLocalPosition({0, 0.2f, 0});
    effect.Destroy(CastEffectSeconds);
  }
};

// Between its attacks it walks on.
class MarbleStatueAI::State_Battle : public StateOf<MarbleStatueAI, EnemyController::State_Battle> {
 public:
  State_Battle() : StateOf(AnimationList(), 0, 0) {}
  bool CanFightFromHere() const override { return !IsWalledOff(); }

 private:
  void Enter(StateBase*) override { _nextAttackTime = Ai()._arms.NextPause(); }

  StateBase* Update() override {
    if (!HasValidTarget()) return To<State_Alert>();
    HeadForTarget();
    if (!CanFightFromHere()) return To<State_Chase>();
    // Asked before any range is checked, so a new cast can be allowed even while the target is out
    // of reach.
    if (_skillTimer.IsFired(_nextSkillTime)) _castUsed = false;
    const float distance = DistanceToTarget();
    if (distance < Ai()._attackRange) {
      if (_attackTimer.IsFired(_nextAttackTime)) return AttackOrCast();
    } else if (distance > Ai()._chaseRange.MaxValue) {
      return To<State_Chase>();
    }
    return Stay(StatueWalk, 1);
  }

  StateBase* AttackOrCast() {
    // While a cast is allowed, about 35 of 100 attacks become one. Once it is used, the first test
    // sends each attack to State_Attack until the timer has fired.
    if (_castUsed || Random::Value() > CastChance) return To<State_Attack>();
    _castUsed = true;
    _nextSkillTime = Random::Int(LeastCastPause, MostCastPause + 1);
    return To<State_Cast>();
  }

  float _nextAttackTime = 0;
  // Infinite until the first cast has drawn a pause, as there is nothing to wait for before that.
  double _nextSkillTime = Infinity;
  UpdateTimer _attackTimer, _skillTimer;
  bool _castUsed = false;
};

void MarbleStatueAI::SetUpStates(StateMachine& stateMachine) {
  stateMachine.AddState<State_IdleStay>();
  stateMachine.AddState<State_Alert>();
  // The inherited chase and return are given the walk, so the statue doesn't run in these either.
  stateMachine.AddState<State_Chase>(StatueWalk);
  stateMachine.AddState<State_Battle>();
  stateMachine.AddState<State_Attack>(_arms, Name("hit"));
  stateMachine.AddState<State_Cast>();
  stateMachine.AddState<State_LeashReturn>(StatueWalk);
}
