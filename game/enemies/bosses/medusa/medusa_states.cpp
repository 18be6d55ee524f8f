/*
 * Chooses and carries out her attacks. State_Battle weighs distance, facing and its timers and
 * hands over to a gaze, a melee attack, a shot or a leap, which go back to battle when they are
 * done. State_Chase borrows the same choice for targets out of reach. The attack states share a
 * pattern: Update or Act asks the animator again each frame until it accepts an animation, and
 * flags then record how far the attack has come.
 */
#include "game/enemies/bosses/medusa/medusa_states.hpp"

#include "engine/scene/scene.hpp"
#include "game/combat/weapons/ranged/weapon_bow.hpp"
#include "game/core/random_picks.hpp"

namespace {
constexpr Name Poised = "idle", TurnRound = "Turn";
// Repeated names weight the draw: six of these ten entries are the plain idle, so an even pick
// turns her in four cases out of ten.
constexpr Name MedusaIdles[]{Poised, Poised,          Poised,           Poised,           Poised,
                             Poised, "turn90Left_RM", "turn90Right_RM", "turn180Left_RM", "turn180Right_RM"};
constexpr Name Claws[]{"ClawsRightAttack", "doubleClawsAttack", "Claws2HitComboAttack", "Claws3HitComboAttack"};
constexpr Name ClawsAndTail[]{"ClawsRightAttack", "doubleClawsAttack", "Claws2HitComboAttack", "Claws3HitComboAttack",
                              "jumpSmashAttack"};
constexpr Name Lunges[]{"Claws2HitComboForward_RM"};
constexpr Name LungesAndTail[]{"Claws2HitComboForward_RM", "jumpSmashAttack_RM", "stinger3HitComboAttack_RM"};
constexpr Name LeapsAndTail[]{"jump_RM", "jump_RM", "jump_RM", "jumpSmashAttack_RM", "stinger3HitComboAttack_RM"};

constexpr RangedFloat MedusaPause{2, 7};
constexpr double MurmurSeconds = 5;
constexpr float MurmurChance = 0.2f, ShotChance = 0.7f;
constexpr float FacingInBattle = 0.9f, FacingToShoot = 0.4f;
constexpr float BowSeconds = 0.45f, BlindShotMetres = 10, BlindShotSeconds = 5;
}  // namespace

MedusaAi::State_IdleStay::State_IdleStay() : EnemyController::State_IdleStay(MedusaIdles) {}

StateBase* MedusaAi::State_Chase::StandBy() {
  // AttackFromAfar runs on the battle state while she is still chasing, so it uses that state's
  // timers, and attacks from afar share their pauses with those in battle.
  StateBase* attack = MayAttack() && Owner()->SeesTarget() ? To<State_Battle>()->AttackFromAfar() : nullptr;
  return attack ? attack : StateOf::StandBy();
}

MedusaAi::State_Battle::State_Battle() : StateOf(MedusaPause) {}

void MedusaAi::State_Battle::Enter(StateBase* lastState) {
  TimedBattle::Enter(lastState);
  // Only the length of the pause is drawn anew. The gaze timer is not restarted here, so a short
  // trip to another state doesn't postpone the gaze by itself.
  _nextPetrificationTime = Ai()._petrificationCooldown.GetRandom();
}

StateBase* MedusaAi::State_Battle::Update() {
  // The timer comes first, so the dice are thrown once in 5 s and not in each frame. At a chance
  // of 0.2 she murmurs about every 25 s.
  if (_idleSfxTimer.IsFired(MurmurSeconds) && Random::Value() <= MurmurChance) Ai().Cry(Ai()._idle);
  return TimedBattle::Update();
}

// The order matters: a target out of range is chased before she turns to it, and no attack is
// picked until she faces it. Without an attack she stands poised.
StateBase* MedusaAi::State_Battle::Fight(float distance) {
  if (IsTooFar(distance)) return To<State_Chase>();
  if (FacingOfTarget() < FacingInBattle) return Stay(TurnRound, SlowFade);
  StateBase* attack = MayAttack() ? PickAttack(distance) : nullptr;
  return attack ? attack : Stay(Poised);
}

// The timer is checked only within range, since IsFired restarts it.
bool MedusaAi::State_Battle::IsGazeDue(float distance) {
  return distance < Ai()._petrificationRange && _petrificationTimer.IsFired(_nextPetrificationTime);
}

// Tries attacks by priority: gaze, blow, lunge, then shot or leap. A near target whose blow is
// still pausing also lies within the lunge's range if that is the longer one, so she may lunge at
// close quarters. Null means that nothing is due.
StateBase* MedusaAi::State_Battle::PickAttack(float distance) {
  const MedusaAi& medusa = Ai();
  if (IsGazeDue(distance)) return To<State_AttackPetrification>();
  if (distance < medusa._attackRange && IsPauseOver()) return To<State_AttackMelee>()->WithAttackFromFar(false);
  if (distance < medusa._farAttackRange && IsPauseOver(_farAttackTimer))
    return To<State_AttackMelee>()->WithAttackFromFar(true);
  if (distance >= medusa._shootAttackRange || !IsPauseOver(_shootAttackTimer)) return nullptr;
  // Seven times in ten she wants to shoot, but a blocked line of fire turns that into a leap too.
  // The leap thus happens in at least three cases out of ten.
  if (ProbabilitiesUtils::DoExperiment(ShotChance) && Owner()->HasLineOfFire(medusa._bow))
    return To<State_AttackShoot>();
  return To<State_JumpAway>();
}

// Needs a target, which the chase makes sure of by asking SeesTarget first. The gaze has priority
// over the shot, as in PickAttack.
StateBase* MedusaAi::State_Battle::AttackFromAfar() {
  if (IsGazeDue(DistanceToTarget())) return To<State_AttackPetrification>();
  constexpr float FlightHeight = 1;  // her arrows fly horizontally
  // Compares heights only: a target 0.6 above or below her can be shot at, one 1.4 higher cannot.
  const bool isInLine = std::abs(Target()->Tf().Position().Y - Ai().Tf().Position().Y) < FlightHeight;
  const bool shoots = isInLine && Owner()->HasLineOfFire(Ai()._bow) && IsPauseOver(_shootAttackTimer);
  return shoots ? To<State_AttackShoot>() : nullptr;
}

// Sets the kind of attack before the state is entered, and returns the state so that the call can
// stand in a transition.
MedusaAi::State_AttackMelee* MedusaAi::State_AttackMelee::WithAttackFromFar(bool farAttack) {
  _farAttack = farAttack;
  return this;
}

AnimationList MedusaAi::State_AttackMelee::Blows() const {
  const bool hasTail = Ai()._tail.IsWhole();
  if (_farAttack) return hasTail ? AnimationList(LungesAndTail) : AnimationList(Lunges);
  return hasTail ? AnimationList(ClawsAndTail) : AnimationList(Claws);
}

StateBase* MedusaAi::State_AttackMelee::Act() {
  if (HasStruck()) return To<State_Battle>();
  // Must be drawn before the flag is cleared, since Blows reads it.
  const Name blow = RandomItem(Blows());
  _farAttack = false;  // if the animator refuses a lunge, her next try is a blow on the spot
  if (auto attack = Attack({.Animation = blow, .LockLayer = true, .CrossFade = 0}, 0))
    attack->SubscribeForEvent("hit", this, [this](const AnimationEvent& hit) { Strikes::ById(Ai()._attackers, hit); });
  return this;
}

StateBase* MedusaAi::State_JumpAway::Update() {
  if (_exit) {
    // Reading the flag also clears it, so one burst of damage leads to one forced gaze, however
    // many leaps follow.
    if (std::exchange(Ai()._forcePetrifyNext, false)) return To<State_AttackPetrification>();
    return To<State_Battle>();
  }
  if (!_playing) Jump().Detach();
  return this;
}

// Leaves through one of two flags: _playing stops Update from starting a second leap, _exit tells
// it to change state. After a refusal with neither set, Update calls again and a new leap is
// drawn.
Task<> MedusaAi::State_JumpAway::Jump() {
  const Name leap = RandomItem(Ai()._tail.IsWhole() ? AnimationList(LeapsAndTail) : AnimationList(Lunges));
  const auto jump = Ai()._animator->Play({.Animation = leap, .LockLayer = true, .CrossFade = 0});
  if (!jump->EntranceSuccess()) {
    _exit = Ai()._animator->GetCurrentAnimation() == leap;  // otherwise she tries again
    co_return;
  }
  _playing = true;
  jump->SubscribeForEvent("hit", this, [this](const AnimationEvent& hit) { Strikes::ById(Ai()._attackers, hit); });
  // The result is ignored, so a leap that was cut short ends the state like a finished one.
  co_await jump->ExitSuccess();
  _playing = false;
  _exit = true;
}

void MedusaAi::State_AttackShoot::Enter(StateBase*) {
  _attack = _exit = false;
  Ai()._bowAim.Begin(Target());
}

StateBase* MedusaAi::State_AttackShoot::Update() {
  // Has to come first, since the lines below dereference the target.
  if (!HasValidTarget()) return To<State_Alert>();
  HeadForTarget();
  // While she is turned too far away she neither follows with the bow nor begins a shot.
  if (FacingOfTarget() < FacingToShoot) return Stay(TurnRound, SlowFade);
  Ai()._bowAim.Follow(*Target());
  if (_exit) return To<State_Battle>();
  if (!_attack) Shoot().Detach();
  return this;
}

Task<> MedusaAi::State_AttackShoot::Shoot() {
  const auto shot = Ai()._animator->Play(
      {.Animation = "shootArrowAllInOne", .LockLayer = true, .CrossFade = 0, .TransitionToSelf = true});
  if (!shot->EntranceSuccess()) co_return;
  // Set only once the animation is accepted, so that a refused shot is tried again by Update.
  _attack = true;
  Ai().Shout(Ai()._attack);

  // Runs however the coroutine ends. It holds the preview itself instead of reaching it through
  // the state, and checks it because the object may be gone by then.
  Finally putAway{[arrow = Ai()._arrowPreview] {  // a heavy hit may interrupt her before she shoots
    if (arrow) arrow->SetActive(false);
  }};
  shot->SubscribeForEvent("show-arrow", this, [this] { Ai()._arrowPreview->SetActive(true); });
  shot->SubscribeForEvent("attack", this, [this] {
    Ai()._bow->StartAttack(BowSeconds, WeaponData::AttackType::Light, nullptr, {}, {}, {});
    Ai()._arrowPreview->SetActive(false);
  });
  // AimPoint is called here, as the animation starts, and not when the arrow leaves. The object is
  // thus fixed early, while its transform is handed to the bow only at the release. If the object
  // is gone by then, no arrow flies.
  shot->SubscribeForEvent("shoot", this, [this, aim = AimPoint()] {
    if (aim) Ai()._bow->Shoot(Ref<Transform>(&aim->Tf()));
  });
  co_await shot->ExitSuccess();
  _exit = true;
}

// Without a valid target she shoots at a helper object 10 m straight ahead: from (0, 0, 0) facing
// (0, 0, 1) it stands at (0, 0, 10). Each such call creates one, and it is destroyed after 5 s so
// that they don't pile up.
Ref<SceneObject> MedusaAi::State_AttackShoot::AimPoint() const {
  if (HasValidTarget()) return Target();
  SceneObject& ahead = Ai().Object().InScene()->Create("aim");
  ahead.Tf().SetPosition(Ai().Tf().Position() + Ai().Tf().Forward() * BlindShotMetres);
  ahead.Destroy(BlindShotSeconds);
  return &ahead;
}
