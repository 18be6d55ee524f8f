/*
 * Terrifies an enemy under one key that this status shares with EnemyStand. Begin first has
 * EnemyStand hold the enemy in its fear pose, then stores the look, and Hold chooses the transform
 * to shake. Each late frame adds an offset to that transform, which OnFrame takes off before the
 * next animation. When the key ends, Ended releases the stand, the offset and the effect overhead.
 */
#include "game/mechanics/statuses/enemy_terror.hpp"

#include "engine/animation/bone_bending.hpp"
#include "engine/core/random.hpp"
#include "engine/math/noise.hpp"
#include "engine/render/skinned_renderer.hpp"
#include "game/animation/character_animator.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/mechanics/enemies/enemy_head.hpp"
#include "game/mechanics/enemies/enemy_reactions.hpp"
#include "game/mechanics/statuses/enemy_stand.hpp"

namespace {
constexpr float SeedRange = 100, OtherNoise = 17.3f;
}

// Refusing a second terror keeps at most one key in the table, so the single `_key` is enough for
// Ended and OnLateFrame.
bool EnemyTerror::CanTerrify(Ref<AI> enemy) { return EnemyStand::CanStand(enemy) && !IsTerrified(enemy); }
bool EnemyTerror::Cowers(Ref<AI> enemy) { return EnemyReactions::HasState(enemy, EnemyStand::FearState); }

bool EnemyTerror::IsTerrified(Ref<AI> enemy) {
  const Ref<EnemyTerror> terror = On<EnemyTerror>(enemy);
  return terror && terror->Count() > 0;
}

bool EnemyTerror::Begin(Ref<AI> enemy, Name key, const TerrorLook& look, Ref<SceneObject> cause) {
  if (!CanTerrify(enemy) || !EnemyStand::Begin(enemy, key, EnemyStand::FearState)) return false;
  EnemyTerror& terror = Of<EnemyTerror>(*enemy);
  terror._key = key;
  terror.Add(key, look);
  terror.ShowOverHead(look).Detach();
  if (const auto finder = enemy->TargetFinder(); finder && cause && !finder->Target()) finder->SetTarget(cause);
  return true;
}

void EnemyTerror::End(Ref<AI> enemy, Name key) {
  if (const Ref<EnemyTerror> terror = On<EnemyTerror>(enemy)) terror->Remove(key);
}

void EnemyTerror::Hold(AI& enemy, bool isHeld) {  // EnemyStand does the rest, under the same key
  // The component outlives a terror, so a later one reuses the transform, seed and pose check of
  // the first. If no transform was found, it searches again.
  if (!isHeld || _model) return;
  _model = TrembleTargetOf(enemy);
  _seed = Random::Value() * SeedRange;
  _cowers = Cowers(&enemy);
}

void EnemyTerror::Ended() {
  EnemyStand::End(_ai, _key);
  StopTrembling();
  if (const auto shown = std::exchange(_vfx, nullptr)) shown->Destroy();
}

Task<> EnemyTerror::ShowOverHead(TerrorLook look) {
  if (!look.Vfx.IsSet() || _vfx) co_return;
  const Vec3 position = EnemyHead::PositionOf(*_ai) + Vec3::Up * look.VfxAboveHead;
  const Ref<SceneObject> shown = co_await Assets::Spawn(look.Vfx.Key(), Place::At(position, {}, &Tf()));
  // The terror may have ended while the effect was loading, or another effect may have arrived
  // first. This one is then destroyed, as Ended would not know of it.
  if (Alive() && Count() > 0 && !_vfx)
    _vfx = shown;
  else if (shown)
    shown->Destroy();
}

Ref<Transform> EnemyTerror::TrembleTargetOf(const AI& enemy) {
  const Animator& animator = enemy.Animator()->Animator();
  // An animator on an object of its own can be shaken whole. Otherwise a bone is used, because
  // shaking the enemy's own transform would move the enemy itself; null means no trembling.
  if (&animator.Object() != &enemy.Object()) return &animator.Tf();
  if (const auto hips = BoneOf(animator, HumanBone::Hips)) return hips;
  const auto equipment = enemy.Equipment();
  const Ref<SkinnedRenderer> worn = equipment ? equipment->SkinBase() : nullptr;
  const Ref<SkinnedRenderer> skin = worn ? worn : enemy.FindBelow<SkinnedRenderer>();
  return skin && skin->RootBone != &enemy.Tf() ? skin->RootBone : nullptr;
}

Vec3 EnemyTerror::TrembleAt(double time, float seed, float amplitude, float frequency) {
  const float at = float(time * frequency);
  // Noise of 0.5 gives no offset; 0.75 with an amplitude of 0.04 gives (1.5 - 1) * 0.04 = 0.02.
  auto sway = [&](float line) { return (2 * PerlinNoise(line, at) - 1) * amplitude; };
  return {sway(seed), 0, sway(seed + OtherNoise)};
}

bool EnemyTerror::Trembles() const {
  return _model && !_cowers && !_ai->FinisherHold.IsActive() && !_ai->IsFrozenOrPetrified();
}

void EnemyTerror::OnLateFrame() {
  if (!GoesOn() || !Trembles()) return;
  const TerrorLook& look = *_held.Find(_key);
  _trembled = TrembleAt(Time::Now(), _seed, look.TrembleAmplitude, look.TrembleFrequency);
  _model->SetLocalPosition(_model->LocalPosition() + _trembled);
}

void EnemyTerror::StopTrembling() {
  // Zeroing the offset lets OnFrame and Ended both call this without subtracting it twice.
  const Vec3 trembled = std::exchange(_trembled, {});
  if (_model) _model->SetLocalPosition(_model->LocalPosition() - trembled);
}
