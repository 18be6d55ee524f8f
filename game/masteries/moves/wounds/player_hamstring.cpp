/*
 * Slows an enemy for a while when a short blade hits it out of a dodge. The work is split between
 * two events, joined by HamstringHitTag: MarkAttack() tags the attack as it starts, and
 * OnAnyDamageTaken() looks for the tag once the hit has done damage. Cut() then starts or prolongs
 * an entry in _limps. OnFrame() renews the animation speed from that entry until the time is up or
 * the enemy dies, and Release() must take the speed factor off again whenever an entry goes.
 */
#include "game/masteries/moves/wounds/player_hamstring.hpp"

#include "game/animation/character_animator.hpp"
#include "game/combat/feedback/damage_popup.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/masteries/moves/wounds/blade_hit.hpp"
#include "game/masteries/rogue/rogue_hit_tags.hpp"
#include "game/masteries/rogue/rogue_mastery_data.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(PlayerHamstring);

void PlayerHamstring::OnFirstFrame() {
  _player->Attacker().AttackStarting.Add(HandlerPlace::Judge, this, &PlayerHamstring::MarkAttack);
  // This event isn't tied to one victim or attacker, so the handler has to sort out the hits that
  // matter.
  Health::S_DamageTaken.Add(this, &PlayerHamstring::OnAnyDamageTaken);
}

Ptr<RogueMastery_Hamstring> PlayerHamstring::Node() {
  const auto rogue = Facade::GetMasteryData<RogueMasteryData>();
  return rogue && rogue->Hamstring && rogue->Hamstring->IsActive() ? rogue->Hamstring : nullptr;
}

bool PlayerHamstring::Cuts(const PlayerAttackStart& start) {
  return !start.IsCancelled && !start.IsExhausted &&
         (start.Kind == PlayerAttackKind::Roll || start.Kind == PlayerAttackKind::StepBack);
}

void PlayerHamstring::MarkAttack(PlayerAttackStart& start) const {
  // An attack that already carries the tag doesn't get a second one.
  if (Cuts(start) && Node() && !start.HitData.Has<HamstringHitTag>()) start.HitData.Add(HamstringHitTag{});
}

void PlayerHamstring::OnAnyDamageTaken(const DamageTakenEventArgs& taken) {
  if (taken.Damage <= 0 || !taken.CustomData().Has<HamstringHitTag>()) return;
  const auto hit = BladeHit::Of(taken, Object());
  if (!hit || !RogueMasteryData::IsShortBladeHit(hit->Weapon->Data().Get(), hit->Type)) return;
  // An enemy that this very hit killed doesn't start to limp. The node is looked up again here,
  // since the tag only tells that it was active when the attack started.
  if (const auto node = Node(); node && hit->Enemy->Health()->IsAlive()) Cut(*hit->Enemy, *node);
}

// A cut can prolong a limp but not shorten it: if it would end no later than the current one,
// nothing changes. With a duration of 4 and a boss scale of 0.5, a boss limps for 2 seconds.
void PlayerHamstring::Cut(AI& enemy, const RogueMastery_Hamstring& node) {
  constexpr double AboutToEnd = 0.1;
  const double now = Time::Now();
  const double end =
      now + RogueMastery_Hamstring::LimpDuration(node.Duration(), enemy.IsBoss(), node.BossDurationScale);
  // LastPosition starts at the enemy's place. Left at its default, the first frame would measure a
  // huge speed and could raise dust under an enemy that stands still.
  if (!_limps.Has(&enemy))
    _limps.Add(&enemy, {.StartTime = now, .LastPosition = enemy.Tf().Position()});
  else if (end <= _limps[&enemy].EndTime)
    return;

  Limp& limp = _limps[&enemy];
  // For a new limp the previous end is -Infinity, so the word below appears. A limp that would
  // have lasted until 10 shows it again for a cut at 9.95, but is prolonged silently by a cut at
  // 8.
  const double previousEnd = std::exchange(limp.EndTime, end);
  limp.SpeedScale = node.SpeedScale;
  Hobble(enemy, limp);
  if (previousEnd < now + AboutToEnd)
    DamagePopup::SpawnWord(enemy.Health(), LocString("Mastery", "Rogue-Hamstring-Name"), _popupColor);
}

void PlayerHamstring::OnFrame() {
  for (auto& [enemy, limp] : _limps) {
    // The null check comes first because the enemy may be gone while its entry is still here.
    if (!enemy || !enemy->Health()->IsAlive() || limp.EndTime <= Time::Now()) {
      Release(enemy);
      _limps.Remove(enemy);
    } else {
      Hobble(*enemy, limp);
      KickUpDust(*enemy, limp);
    }
  }
}

void PlayerHamstring::OnDestroyed() {
  // Enemies may outlive this component, and without it nothing else here would give them back
  // their normal speed.
  for (const auto& [enemy, limp] : _limps) Release(enemy);
  _limps.Clear();
}

// The speed swings around speedScale, which stays the average over a whole step. With a scale of
// 0.6 and a swing of 0.3, it is 0.78 at phase 0.25 and 0.42 at phase 0.75.
float PlayerHamstring::HobbleSpeed(float speedScale, float swing, float phase) {
  return (1 + std::sin(2 * Pi * phase) * swing) * speedScale;
}

void PlayerHamstring::Hobble(AI& enemy, const Limp& limp) const {
  // StartTime stays the same when a limp is prolonged, so the rhythm doesn't jump. A period of 0
  // gives a steady speed without a swing.
  const float phase = _limpPeriod > 0 ? float(Time::Now() - limp.StartTime) / _limpPeriod : 0;
  enemy.Animator()->SpeedScaler.Set(SpeedKey, HobbleSpeed(limp.SpeedScale, _limpSwing, phase));
}

void PlayerHamstring::KickUpDust(const AI& enemy, Limp& limp) const {
  constexpr float ShortestFrame = 0.0001f;
  // The position is stored before the early return below, so that the distance is that of one
  // frame even if no dust was due for a while.
  const Vec3 position = enemy.Tf().Position(), way = Flat(position - std::exchange(limp.LastPosition, position));
  // The lower bound avoids a division by zero when no time has passed.
  const float speed = Length(way) / std::max(float(Time::Delta()), ShortestFrame);
  if (!_dust || speed < _dustMinSpeed || Time::Now() < limp.NextDust) return;
  limp.NextDust = Time::Now() + _dustInterval;
  const auto puff = Effects::Play(_dust, {position}, _dustLifetime);
  puff->Tf().SetLocalScale(puff->Tf().LocalScale() * _dustScale);
}

void PlayerHamstring::Release(Ref<AI> enemy) {
  if (enemy && enemy->Animator()) enemy->Animator()->SpeedScaler.Remove(SpeedKey);
}

void PlayerHamstring::Describe(Fields& f) {
  f("player", _player, Fill::Self);
  f("popupColor", _popupColor);
  f("limpPeriod", _limpPeriod);
  f("limpSwing", _limpSwing);
  f("dust", _dust);
  f("dustScale", _dustScale);
  f("dustInterval", _dustInterval);
  f("dustMinSpeed", _dustMinSpeed);
  f("dustLifetime", _dustLifetime);
}
