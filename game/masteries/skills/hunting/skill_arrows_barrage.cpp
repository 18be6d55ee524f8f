#include "game/masteries/skills/hunting/skill_arrows_barrage.hpp"

#include "engine/core/random.hpp"
#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/ranged/shots.hpp"
#include "game/combat/weapons/ranged/weapon_bow.hpp"
#include "game/masteries/hunting/hunting_skill_nodes.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/input/player_input.hpp"
#include "game/player/input/player_target_finder.hpp"
#include "game/player/player.hpp"

REGISTER_TYPE(Skill_ArrowsBarrage);

void Skill_ArrowsBarrage::ActivateInternal(SceneObject& owner, Callback<void()> onSuccess) {
  Shoot(*owner.Find<Player>(), std::move(onSuccess)).Detach();
}

Task<> Skill_ArrowsBarrage::Shoot(Player& hero, Callback<void()> onSuccess) {
  constexpr float SecondsUp = 0.55f, ShotFxSeconds = 1, Height = 5, Spread = 2;
  if (!CanShoot(hero.Equipment().ActiveHands())) {
    Refuse(LocString("Master", "ArrowBarrage-Validation"));
    co_return;
  }
  const auto state = hero.Animator()->PlayLocked(State);
  if (!state->EntranceSuccess()) co_return;
  SoundManager::PlaySfx("AudioEffect-bow-draw", Tf().Position()).Detach();
  if (!co_await state->WaitForEvent("Shoot") || !Alive()) co_return;
  const IEquipmentSlot* slot = hero.Equipment().ActiveLeftArmSlot();
  const Ref<WeaponBow> bow = slot ? slot->Instance().As<WeaponBow>() : nullptr;
  if (!bow) co_return;

  onSuccess();
  SoundManager::PlaySfx("AudioEffect-bow-release", Tf().Position()).Detach();
  const Transform& muzzle = *bow->SpawnPoint();
  Effects::Play("ArrowBarrage-Shoot-Particles", {muzzle.Position(), muzzle.Rotation()}, ShotFxSeconds).Detach();
  const int arrows = Data.As<HuntingMastery_ArrowBarrage>()->Arrows();

  // Without the bow no more arrows come: these waits end with it.
  co_await Wait::Seconds(SecondsUp, bow);
  const Vec3 sky = AimPoint(hero) + Vec3::Up * Height;
  for (int i = 0; i < arrows; ++i) {
    DropArrow(*bow, sky + Random::InSphere() * Spread);
    co_await Wait::Seconds(Random::Float(0.01f, 0.05f), bow);
  }
}

Vec3 Skill_ArrowsBarrage::AimPoint(const Player& hero) {
  constexpr float Ahead = 5;
  if (hero.Input().IsMouseControl()) return hero.Input().MouseWorldPosition;
  if (const auto target = hero.TargetFinder().CurrentTarget()) return target->Tf().Position();
  return hero.Tf().Position() + hero.Tf().Forward() * Ahead;
}

void Skill_ArrowsBarrage::DropArrow(WeaponBow& bow, Vec3 from) {
  Projectile& arrow = Clone(*bow.ProjectileTemplate(), Place::At(from));
  bow.InitializeProjectile(arrow);
  Shots::CountFor(bow, arrow);
  arrow.Shoot(-Vec3::Up * float(Random::Int(40, 60)));
}
