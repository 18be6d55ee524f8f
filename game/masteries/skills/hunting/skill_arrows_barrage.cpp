/*
 * Plays an upward bow shot, calls onSuccess at its release and, after a short delay, drops the
 * arrows one by one from above. None of them is the arrow that seemed to go up: each is a fresh
 * clone of the bow's projectile. The aim point is taken once for the whole volley, while each
 * arrow gets its own random start around it.
 */
#include "game/masteries/skills/hunting/skill_arrows_barrage.hpp"

#include "engine/core/random.hpp"
#include "engine/physics/physics.hpp"
#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/ranged/shots.hpp"
#include "game/combat/weapons/ranged/weapon_bow.hpp"
#include "game/masteries/hunting/hunting_skill_nodes.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/input/player_input.hpp"
#include "game/player/input/player_target_finder.hpp"
#include "game/player/player.hpp"

REGISTER_TYPE(Skill_ArrowsBarrage);

void Skill_ArrowsBarrage::ActivateInternal(SceneObject& owner, Callback<void()> onSuccess) {
  Shoot(*owner.Find<Player>(), std::move(onSuccess)).Detach();
}

Task<> Skill_ArrowsBarrage::Shoot(Player& hero, Callback<void()> onSuccess) {
  constexpr float SecondsUp = 0.55f, ShotFxSeconds = 1;
  if (!CanShoot(hero.Equipment().ActiveHands())) {
    Refuse(LocString("Master", "ArrowBarrage-Validation"));
    co_return;
  }
  const auto state = hero.Animator()->PlayLocked(State);
  if (!state->EntranceSuccess()) co_return;
  SoundManager::PlaySfx("AudioEffect-bow-draw", Tf().Position()).Detach();
  if (!co_await state->WaitForEvent("Shoot") || !Alive()) co_return;
  // Looked up only at the release, since the slot may have changed during the draw. An empty slot
  // or another weapon ends the skill before onSuccess.
  const IEquipmentSlot* slot = hero.Equipment().ActiveLeftArmSlot();
  const Ref<WeaponBow> bow = slot ? slot->Instance().As<WeaponBow>() : nullptr;
  if (!bow) co_return;

  onSuccess();
  SoundManager::PlaySfx("AudioEffect-bow-release", Tf().Position()).Detach();
  const Transform& muzzle = *bow->SpawnPoint();
  Effects::Play("ArrowBarrage-Shoot-Particles", {muzzle.Position(), muzzle.Rotation()}, ShotFxSeconds).Detach();
  // Read before the waits: they are tied to the bow, so this skill and its Data may be gone
  // afterwards. The helpers used below are static for the same reason.
  const int arrows = Data.As<HuntingMastery_ArrowBarrage>()->Arrows();

  // If the bow is destroyed, these waits are cancelled, and no more arrows fall.
  co_await Wait::Seconds(SecondsUp, bow);
  // Taken after the delay, so it follows a moving target until now, but the arrows don't follow it
  // any further.
  const Vec3 aim = AimPoint(hero);
  for (int i = 0; i < arrows; ++i) {
    DropArrow(*bow, StartAbove(aim, hero.Attacker().EnvironmentLayers()));
    // With pauses of 0.01 to 0.05 seconds, 20 arrows take between 0.2 and 1 second.
    co_await Wait::Seconds(Random::Float(0.01f, 0.05f), bow);
  }
}

// With mouse control the cursor decides, even if there is a current target. Otherwise the target
// counts, and without one a point 5 units ahead of him.
Vec3 Skill_ArrowsBarrage::AimPoint(const Player& hero) {
  constexpr float Ahead = 5;
  if (hero.Input().IsMouseControl()) return hero.Input().MouseWorldPosition;
  if (const auto target = hero.TargetFinder().CurrentTarget()) return target->Tf().Position();
  return hero.Tf().Position() + hero.Tf().Forward() * Ahead;
}

// If a ceiling or a wall is in the way, the arrow starts in front of it.
Vec3 Skill_ArrowsBarrage::StartAbove(Vec3 aim, LayerMask environment) {
  constexpr float Height = 5, Spread = 2, Gap = 0.3f;
  // The ray begins one unit above the aim, so that the ground there doesn't block it. The start
  // lies 5 units up, shifted by a random offset.
  const Vec3 from = aim + Vec3::Up, start = aim + Vec3::Up * Height + Random::InSphere() * Spread;
  const Vec3 way = start - from, direction = Normalized(way);
  const auto hit = Physics::Ray(from, direction, Length(way), environment, Triggers::Ignore);
  // Stops 0.3 short of the obstacle: a hit at 2.5 starts the arrow at 2.2 along the way. A hit at
  // 0.2 gives 0, since a negative distance would put the start behind `from`.
  return hit ? from + direction * std::max(hit->Distance - Gap, 0.f) : start;
}

void Skill_ArrowsBarrage::DropArrow(WeaponBow& bow, Vec3 from) {
  Projectile& arrow = Clone(*bow.ProjectileTemplate(), Place::At(from));
  bow.InitializeProjectile(arrow);
  Shots::CountFor(bow, arrow);
  // Shot last, once the arrow is set up and counted for the bow.
  arrow.Shoot(-Vec3::Up * float(Random::Int(40, 60)));
}
