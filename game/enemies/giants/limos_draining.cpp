// The two attacks with which the Limos feeds: it bites a victim that it has seized, or drains life from an area.
#include "engine/camera/impulse.hpp"
#include "engine/particles/particle_system.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/enemies/controller/tools/attack_marks.hpp"
#include "game/enemies/giants/limos_states.hpp"

namespace {
constexpr double DrainTickSeconds = 0.1, LeechMarkSeconds = 5, LeechFadeSeconds = 2;
constexpr float GrabTurnSeconds = 0.25f, LeechShake = 0.05f;
constexpr float HealedPerPointDrained = 0.01f;  // share of its maximum health

LayerMask Prey() { return Faction::Humans.AllyControllerLayersMask(); }
AnimationData OverAnything(Name state) {
  return {.Animation = state, .LockLayer = true, .CrossFade = 0, .IgnoreLocked = true};
}
}  // namespace

// It stops feeding when it is frozen or petrified: its animation then stands still, which would prolong the meal.
bool LimosAI::AimedMove::FeedsUntil(const Task<bool>& end) const {
  return end.State() == TaskState::Running && !Owner()->IsFrozenOrPetrified();
}

StateBase* LimosAI::State_GrabAndBite::Update() {
  if (_exit || (!_playing && !HasValidTarget())) return To<State_Battle>();
  if (_playing) return this;
  if (auto grab = FaceAndPlay(Target()->Tf().Position(), "Grab", 0.1f)) GrabAndBite(grab).Detach();
  return this;
}

Task<> LimosAI::State_GrabAndBite::GrabAndBite(Ptr<ITransitionResult> grab) {
  auto landing = VictimHold::Landing::OnFeet;
  Finally letGo{[&] {
    _exit = true;
    _hold.Release(landing);
  }};
  LimosAI& limos = Ai();
  Owner()->RotateToTarget(GrabTurnSeconds);
  if (!co_await grab->WaitForEvent("hit")) co_return;

  const Ref<CharacterBase> victim =
      VictimHold::FindVictim(*limos._grabAttacker, {.Layers = Prey(), .StopsForAMoment = true});
  if (!victim || !victim->Animator()) {
    co_await grab->ExitSuccess();
    co_return;
  }
  if (!_hold.Take(*victim, OverAnything("grabbed-shaking"))) co_return;
  _hold.PlaceAt(limos.Tf().ToWorld(limos._grabPosition->LocalPosition()), -limos.Tf().Forward());
  const Ptr<ITransitionResult> bite = limos._animator->Play(OverAnything("Bite"));
  if (!bite->EntranceSuccess()) co_return;
  _hold.Pin();
  landing = VictimHold::Landing::KnockedDown;

  const Task<bool> end = bite->WaitForEvent("end");
  while (!_exit && FeedsUntil(end) && victim && victim->Health()->IsAlive()) {
    co_await Wait::Seconds(DrainTickSeconds, this);
    for (const DamagePair& pair : limos._grabAttacker->Damages)
      if (victim) victim->Health()->TakeDamage(pair.Value, &limos, {pair.Type});
  }
}

StateBase* LimosAI::State_Leech::Update() {
  if (_exit || (!_playing && !HasValidTarget())) return To<State_Battle>();
  if (_playing) return this;
  if (auto leech = FaceAndPlay(Target()->Tf().Position(), "LimosLeech", 1)) Leech(leech).Detach();
  return this;
}

Task<> LimosAI::State_Leech::Leech(Ptr<ITransitionResult> leech) {
  Finally done{[&] { _exit = true; }};
  LimosAI& limos = Ai();
  limos.Cry(limos._attack);
  const Vec3 point = Target()->Tf().Position();
  AttackMarks::Warn(AttackMarks::Of::Bosses, limos._leechIndicatorTemplate, point, LeechMarkSeconds);
  if (!co_await leech->WaitForEvent("hit")) co_return;

  const Ref<SceneObject> area = AttackMarks::Show(limos._leechAreaVfxTemplate, point, LeechMarkSeconds);
  limos.Cry(limos._lifeLeech);
  limos.Cry(limos._alert);
  const Task<bool> end = leech->WaitForEvent("end");
  while (FeedsUntil(end)) {
    co_await Wait::Seconds(DrainTickSeconds, this);
    Drain(point);
  }
  if (!area) co_return;
  if (const Ref<ParticleSystem> motes = area->Find<ParticleSystem>()) motes->Stop();
  area->Destroy(LeechFadeSeconds);
}

void LimosAI::State_Leech::Drain(Vec3 point) {
  LimosAI& limos = Ai();
  MeleeAttacker& area = *limos._lifeSteelAttacker;
  limos._impulse->FireAt(point, limos._impulse->DefaultVelocity * LeechShake);
  area.Tf().SetPosition(point);

  auto drink = [&](MeleeAttacker::Colliders found) {
    std::vector<Ref<Health>> drained;
    for (const Ref<Collider> collider : found) {
      const Ref<Health> victim = collider ? collider->FindAbove<Health>() : nullptr;
      if (!victim || !AddUnique(drained, victim)) continue;
      for (const DamagePair& pair : area.Damages) {
        const Ptr<DamageValidationEventArgs> hit = victim->TakeDamage(pair.Value, &limos, {pair.Type});
        // Healing would bring a dead Limos back to life.
        if (hit && pair.Type.Is(DamageType::LifeSteel) && limos._health->IsAlive())
          limos._health->HealPercents(float(hit->ModifiedDamage) * HealedPerPointDrained);
      }
    }
    return false;  // no hit-stop: it lasts as long as a tick, and would hold the animation, and so the drain, for ever
  };
  area.HitColliders({.HitDelegate = drink, .TargetLayers = Prey()});
}
