#include "game/mechanics/statuses/enemy_blindness.hpp"

#include "engine/scene/clone.hpp"
#include "game/animation/character_animator.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/mechanics/enemies/enemy_head.hpp"

bool EnemyBlindness::CanBlind(Ref<AI> enemy) { return enemy && enemy->TargetFinder() && enemy->Health()->IsAlive(); }

bool EnemyBlindness::Blind(Ref<AI> enemy, Name key, float seconds, const BlindLook& look, Ref<SceneObject> flincher,
                           float flinchWithin) {
  if (!key || seconds <= 0 || !CanBlind(enemy)) return false;
  EnemyBlindness& blindness = Of(*enemy);
  blindness.Add(key, seconds, look);
  blindness.FlinchWhenFree(flincher, flinchWithin < 0 ? seconds : flinchWithin, key);
  return true;
}

void EnemyBlindness::End(Ref<AI> enemy, Name key) {
  if (const Ref<EnemyBlindness> blindness = On<EnemyBlindness>(enemy)) blindness->EndKey(key);
}

void EnemyBlindness::FlinchWhenFree(Ref<AI> enemy, float within, Ref<SceneObject> flincher, Name key) {
  if (within > 0 && flincher && enemy && enemy->Health()->IsAlive()) Of(*enemy).FlinchWhenFree(flincher, within, key);
}

bool EnemyBlindness::HasFlinchPending(Ref<AI> enemy) {
  const Ref<EnemyBlindness> blindness = On<EnemyBlindness>(enemy);
  return blindness && blindness->IsFlinchPending();
}

bool EnemyBlindness::IsBlind(Ref<AI> enemy) {
  return enemy && enemy->TargetFinder() && enemy->TargetFinder()->Blindness.IsActive();
}

bool EnemyBlindness::IsBlindedBy(Ref<AI> enemy, Name key) {
  const Ref<EnemyBlindness> blindness = On<EnemyBlindness>(enemy);
  return blindness && blindness->Holds(key);
}

float EnemyBlindness::RemainingOf(Ref<AI> enemy, Name key) {
  const Ref<EnemyBlindness> blindness = On<EnemyBlindness>(enemy);
  const BlindTime* time = blindness ? blindness->All().Find(key) : nullptr;
  return time ? float(std::max(0., time->Until - Time::Now())) : 0;
}

double EnemyBlindness::BlindSince(Ref<AI> enemy) {
  double since = Infinity;
  if (const Ref<EnemyBlindness> blindness = On<EnemyBlindness>(enemy))
    for (const auto& [key, time] : blindness->All()) since = std::min(since, time.Since);
  return since;
}

bool EnemyBlindness::IsBlindOnlySince(Ref<AI> enemy, double time) {
  const Ref<EnemyBlindness> blindness = On<EnemyBlindness>(enemy);
  if (!blindness || blindness->Count() == 0 || !enemy->TargetFinder()) return false;
  return BlindSince(enemy) >= time && enemy->TargetFinder()->Blindness.StackState() == 1;
}

void EnemyBlindness::Add(Name key, float seconds, const BlindLook& look) {
  const double now = Time::Now(), until = now + seconds;
  if (!EnemyStatus::Add(key, {.Since = now, .Until = until})) {
    double& end = _held.Find(key)->Until;
    end = std::max(end, until);
  }
  Show(look);
}

void EnemyBlindness::Hold(AI& enemy, bool isHeld) {
  if (enemy.TargetFinder()) enemy.TargetFinder()->Blindness.Set(this, isHeld);
}

void EnemyBlindness::Ended() {
  if (_vfx) _vfx->Destroy();
  _vfx = _vfxHead = nullptr;
}

void EnemyBlindness::Show(const BlindLook& look) {
  if (_vfx || !look.Vfx) return;  // the first look stays until the enemy sees again
  const Vec3 position = EnemyHead::PositionOf(*_ai) + Vec3::Up * look.VfxAboveHead;
  _vfx = &Clone(look.Vfx->Root(), Place::At(position, {}, &Tf()));
  _vfxHead = EnemyHead::BoneOf(*_ai);
  _vfxAboveHead = look.VfxAboveHead;
}

void EnemyBlindness::OnLateFrame() {
  if (_vfx && _vfxHead) _vfx->Tf().SetPosition(_vfxHead->Tf().Position() + Vec3::Up * _vfxAboveHead);
}

void EnemyBlindness::OnFrame() {
  if (!IsEnemyAlive()) _flinchBy = nullptr;
  TryFlinch();
  for (const auto& [key, time] : _held)
    if (time.Until < Time::Now()) Remove(key);
  GoesOn();
}

void EnemyBlindness::TryFlinch() {
  if (!_flinchBy) return;
  if (_flinchUntil < Time::Now() || _ai->IsFrozenOrPetrified()) {
    _flinchBy = nullptr;
  } else if (!_ai->Animator()->IsLocked()) {
    _ai->Flinch(std::exchange(_flinchBy, nullptr));
  }
}

void EnemyBlindness::FlinchWhenFree(Ref<SceneObject> flincher, float within, Name key) {
  if (!flincher) return;
  _flinchBy = flincher;
  _flinchKey = key;
  _flinchUntil = std::max(_flinchUntil, Time::Now() + within);
  SetEnabled(true);
}

void EnemyBlindness::EndKey(Name key) {
  if (key && key == _flinchKey) _flinchBy = nullptr;
  Remove(key);
}
