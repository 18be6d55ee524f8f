/*
 * Keeps a tinted halo with stars at an enemy's chest by moving it in each late frame. Show() binds
 * the mark to an enemy and starts two independent tweens: one changes the size of the whole mark,
 * the other swings the stars. Flash() replaces the first, while Hide() stops both and lets go of
 * the enemy, so that the same object can be shown for another one.
 */
#include "game/mechanics/marks/enemy_mark.hpp"

#include "engine/camera/camera.hpp"
#include "engine/data/types.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/tween/tweens.hpp"
#include "game/animation/character_animator.hpp"
#include "game/mechanics/enemies/enemy_head.hpp"

REGISTER_TYPE(EnemyMark);

namespace {
constexpr HumanBone ChestBones[] = {HumanBone::UpperChest, HumanBone::Chest, HumanBone::Spine};
}

void EnemyMark::Describe(Fields& f) {
  f("halo", _halo);
  f("stars", _stars);
  f("starRenderers", _starRenderers);
  f("size", _size);
  f("towardCamera", _towardCamera);
  f("chestBelowHead", _chestBelowHead);
  f("viewRange", _viewRange);
  f("refreshInterval", _refreshInterval);
  f("damage", _damage);
  f("health", _health);
  f("stone", _stone);
  f("death", _death);
  f("stamina", _stamina);
  f("starWhiteness", _starWhiteness);
  f("twinkle", _twinkle);
  f("twinklePeriod", _twinklePeriod);
  f("twinkleTurn", _twinkleTurn);
  f("showFromScale", _showFromScale);
  f("showDuration", _showDuration);
  f("flashScale", _flashScale);
  f("flashDuration", _flashDuration);
  f("pipFlash", _pipFlash);
}

Color EnemyMark::ColorOf(MarkGain gain) const {
  switch (gain) {
    case MarkGain::Health: return _health;
    case MarkGain::Stone: return _stone;
    case MarkGain::Death: return _death;
    case MarkGain::Stamina: return _stamina;
    default: return _damage;
  }
}

Ref<SceneObject> EnemyMark::ChestOf(const AI& enemy) {
  const Animator& body = enemy.Animator()->Animator();
  if (!body.IsHumanoid()) return nullptr;
  // The first bone found wins, so a humanoid without an upper chest is marked at its chest or else
  // its spine.
  for (HumanBone bone : ChestBones)
    if (const Ref<SceneObject> chest = body.Bone(bone)) return chest;
  return nullptr;
}

Vec3 EnemyMark::AnchorOf(const AI& enemy) const {
  const Vec3 chest = _bone ? _bone->Tf().Position() : EnemyHead::PositionOf(enemy) - Vec3::Up * _chestBelowHead;
  const Ref<Camera> camera = Camera::Main();
  // With the default of 0.45 and a camera 5 m from the chest, the mark floats 4.55 m from the
  // camera, in front of the body rather than inside it.
  return camera ? chest + Normalized(camera->Tf().Position() - chest) * _towardCamera : chest;
}

void EnemyMark::OnLateFrame() {
  if (_enemy) Tf().SetPosition(AnchorOf(*_enemy));
}

void EnemyMark::Show(AI& enemy, Color color) {
  _enemy = &enemy;
  _bone = ChestOf(enemy);
  Tint(color);
  // Placed before it becomes active, so that it doesn't appear where its last enemy stood.
  Tf().SetPosition(AnchorOf(enemy));
  Object().SetActive(true);

  auto setScale = [this](float scale) { SetScale(scale); };
  // With the defaults it starts at 0.6 * 1.8 = 1.08 and shrinks to 0.6. OutBack goes slightly
  // below that before it settles.
  Play(Tweens::Value(this, _size * _showFromScale, _size, _showDuration, setScale).Ease(Ease::OutBack));
  Twinkle();
}

void EnemyMark::Flash() {
  if (!Object().ActiveInTree()) return;
  auto setScale = [this](float scale) { SetScale(scale); };
  // The punch is based on _size, not on the current scale, so a flash that cuts off another one
  // doesn't build on a size halfway through.
  Play(Tweens::Punch(
      this, [this] { return _size; }, _size * _flashScale, _flashDuration, setScale, 1, 0));
}

void EnemyMark::Hide() {
  _change.Kill();
  _twinkling.Kill();
  // A killed tween leaves the scale wherever it was.
  SetScale(_size);
  _enemy = nullptr;
  _bone = nullptr;
  Object().SetActive(false);
}

void EnemyMark::Play(const Tween& change) {
  // Showing and flashing both write the scale of the whole mark, so two such tweens at once would
  // fight over it.
  _change.Kill();
  _change = change;
}

void EnemyMark::SetScale(float scale) { Tf().SetLocalScale(Vec3::One * scale); }

void EnemyMark::Tint(Color color) {
  if (_halo) _halo->Tint = color;
  // The stars keep only a hint of the colour: at 0.85, a channel of 0.45 becomes about 0.92.
  for (Ref<SpriteRenderer> star : _starRenderers)
    if (star) star->Tint = Lerp(color, Color::White, _starWhiteness);
}

void EnemyMark::Twinkle() {
  _twinkling.Kill();
  if (!_stars || _twinkle <= 0) return;
  auto show = [this](float swing) {
    _stars->SetLocalScale(Vec3::One * (1 + swing * _twinkle));
    _stars->SetLocalRotation(Quat::Euler(0, 0, swing * _twinkleTurn));
  };
  // One way takes half the period, and Yoyo() adds the way back. By default the stars swing
  // between 0.85 and 1.15 of their size and between -8 and 8 degrees, once per second.
  _twinkling = Tweens::Value(this, -1.f, 1.f, _twinklePeriod / 2, show).Ease(Ease::InOutSine).Yoyo();
}
