/*
 * Ties the hero's health to a target's. A cast stores the enemy in _currentTarget; from then on
 * ShareHit(), registered as a validation handler on the hero's Health, splits the damage of
 * incoming hits between the two. Prepare() runs on its own after creation and supplies what the
 * link needs: the line, the mastery node and the handlers. OnFrame() tests whether the link still
 * holds and either stretches the line or drops the link, as the hero's death does too.
 */
#include "game/masteries/skills/spirit/skill_shared_suffering.hpp"

#include "engine/physics/physics.hpp"
#include "engine/render/line_renderer.hpp"
#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/masteries/skills/spirit/soul_line.hpp"
#include "game/masteries/spirit/spirit_mastery_data.hpp"
#include "game/player/input/player_input.hpp"
#include "game/player/input/player_target_finder.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(Skill_SharedSuffering);

namespace {
constexpr float MousePickRadius = 2;
constexpr double EffectSeconds = 5;

bool CanBear(const Ref<Health>& target) { return target && target->IsAlive(); }
}  // namespace

void Skill_SharedSuffering::OnCreated() {
  PlayerSkillBase::OnCreated();
  LoadEffects().Detach();
  Prepare().Detach();
}

Task<> Skill_SharedSuffering::LoadEffects() {
  _sfx = co_await Assets::Load<AudioEffect>("AudioEffect-cast-shared-suffering").ReleaseWith(Object()).Wait();
  _particles = co_await Assets::Load<Template>("SharedSuffering-Particles").ReleaseWith(Object()).Wait();
}

Task<> Skill_SharedSuffering::Prepare() {
  const Ref<LineRenderer> line = co_await SoulLine::SpawnUnder(&Tf());
  // The skill may be destroyed while the line spawns. OnDestroyed() has then run without knowing
  // the line, so it has to be destroyed here.
  if (!Alive()) {
    if (line) line->Object().Destroy();
    co_return;
  }
  _line = line;
  // Set before ShareHit() is registered, because ShareHit() uses the node without a null check.
  _node = Facade::GetMasteryData<SpiritMasteryData>()->SharedSuffering;
  Health& health = *Facade::Player->Health();
  // Not `Add`: when a skill moves to another slot, its new component starts before the old one has ended.
  health.DamageValidation.Set(DamageValidationId::SharedSuffering, this, &Skill_SharedSuffering::ShareHit);
  health.Death.Add(this, [this](const DamageTakenEventArgs&) { Unlink(); });
}

void Skill_SharedSuffering::OnDestroyed() {
  if (_line) _line->Object().Destroy();
}

// The cast

Ref<Health> Skill_SharedSuffering::Aimed(const Player& hero) {
  const Ref<Health> target = hero.TargetFinder().CurrentTarget();
  // The search around the mouse is only a fallback: a target that the finder already holds wins,
  // even if it turns out to be dead and Cast() refuses it.
  return !target && hero.Input().IsMouseControl() ? NearMouse(hero.Input().MouseWorldPosition) : target;
}

Ref<Health> Skill_SharedSuffering::NearMouse(Vec3 mouse) {
  std::vector<Ref<Collider>> near;
  const LayerMask layers = Layers::Mask({"enemy-controller", "enemy-controller-ghost", "enemy"});
  Physics::Overlap(Shape::Sphere(MousePickRadius), {mouse}, near, layers, Triggers::Ignore);

  Ref<Health> nearest;
  float least = Infinity;
  for (const Ref<Collider>& collider : near) {
    const auto health = collider->FindAbove<Health>();
    const float distance = LengthSquared(collider->ClosestPoint(mouse) - mouse);
    // A collider may have no Health above it; CanBear() rejects that null as well as the dead.
    // Squared distances are enough for a comparison, and on a tie the first one found stays.
    if (!CanBear(health) || distance >= least) continue;
    nearest = health;
    least = distance;
  }
  return nearest;
}

Task<> Skill_SharedSuffering::Cast(SceneObject& owner, Callback<void()> onSuccess) {
  const Ref<Player> hero = owner.Find<Player>();
  Ref<Health> target = Aimed(*hero);
  if (!CanBear(target)) {
    Refuse(LocString("Master", "SharedSuffering-Validation"));
    co_return;
  }
  // Kept apart from the target, so that the particles still have a place if the target is gone
  // when the cast takes effect.
  Vec3 position = target->Tf().Position();

  const auto transition = hero->Animator()->PlayLocked("Cast");
  if (!transition->EntranceSuccess()) co_return;
  SoundManager::PlaySfx2D(Ref<AudioEffect>(_sfx));
  // Ending here skips onSuccess(), so a cast that never gets to its "Shoot" event doesn't count as
  // successful.
  if (!co_await transition->WaitForEvent("Shoot") || !Alive()) co_return;
  onSuccess();

  // The target may have died during the animation. The finder's current one then takes its place,
  // but it isn't checked yet: it may give the particles their position and still fail the test for
  // the link below, which leaves an earlier link as it was.
  if (!CanBear(target)) target = hero->TargetFinder().CurrentTarget();
  if (target) position = target->Tf().Position();
  if (_particles) Clone(_particles->Root(), Place::At(position)).Destroy(EffectSeconds);
  if (CanBear(target)) _currentTarget = target;
}

// The link

void Skill_SharedSuffering::OnFrame() {
  // A visible line without a target still needs work: ShareHit() clears the target but leaves the
  // line, which Unlink() then hides here.
  if (!_currentTarget && !(_line && _line->Enabled())) return;
  const bool holds = CanBear(_currentTarget) && Facade::Player &&
                     Distance(_currentTarget->Tf().Position(), Tf().Position()) <= LinkRange;
  if (!holds)
    Unlink();
  else if (_line)
    SoulLine::Stretch(*_line, *_currentTarget, *Facade::Player);
}

void Skill_SharedSuffering::Unlink() {
  _currentTarget = nullptr;
  if (_line) _line->SetEnabled(false);
}

void Skill_SharedSuffering::ShareHit(DamageValidationEventArgs& hit) {
  // ShareHit() adds this tag to the part it passes on. A hit that already has it is taken whole,
  // so damage isn't shared a second time.
  if (hit.CustomData.Has<Skill_SharedSuffering>()) return;
  if (!CanBear(_currentTarget)) {
    _currentTarget = nullptr;
    return;
  }
  // Read before ModifiedDamage is overwritten, since both parts are taken from the full damage.
  // With shares of 0.4 and 0.7, a hit of 50 passes on 20 and leaves the hero 35; the two needn't
  // add up to the hit.
  const float damage = float(hit.ModifiedDamage);
  const int transferred = RoundToInt(_node->TransferDamagePercentage() * damage);
  hit.ModifiedDamage = RoundToInt(_node->ReceiveDamagePercentage() * damage);

  Tags shared;
  // The tags of the hit go along, except its DamageCause: the cause of the passed-on part is this
  // skill's object.
  for (const Any& tag : hit.CustomData.AllData())
    if (!tag.As<DamageCause>()) shared.Add(tag);
  shared.Add(this);
  shared.Add(DamageCause{&Object()});
  _currentTarget->TakeDamage(transferred, nullptr, shared);
}
