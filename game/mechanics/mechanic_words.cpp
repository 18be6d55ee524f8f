/*
 * Pops up words over targets and holds back repetitions by means of a count of the hero's attacks.
 * TryShow() adds the component to the hero when the first word is due. From then on it counts each
 * attack that is played, and the gate compares that count for each pair of source and target.
 */
#include "game/mechanics/mechanic_words.hpp"

#include "game/combat/feedback/damage_popup.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/player.hpp"

void MechanicWords::OnCreated() {
  // Without a PlayerAttacker the count stays at 0, and only the interval lets a source show its
  // word again.
  if (auto attacker = Find<PlayerAttacker>())
    attacker->AttackPlayed.Add(this, [this](PlayerAttackStart&) { ++_attack; });
}

bool MechanicWords::TryShow(const Player& player, SourceKey source, Ref<HealthBase> target, Name key, Color color,
                            bool perEnemy) {
  if (source.IsDeadObject() || !target || !key) return false;
  auto& words = player.Object().FindOrAdd<MechanicWords>();
  // With null in the key, all targets share one entry, so the second enemy hit in an attack gets
  // no word.
  if (!words._gate.TryPass({source, perEnemy ? target : nullptr}, words._attack, Interval)) return false;
  DamagePopup::SpawnWord(target, LocString(Table, key), color);
  return true;
}

bool MechanicWords::TryShowOnHero(const Player& player, SourceKey source, Name key, Color color) {
  return TryShow(player, source, player.Health(), key, color, false);
}

bool MechanicWords::Carries(const Tags& hit, Ref<const MechanicWordTag> tag) {
  return tag &&
         std::ranges::any_of(hit.AllData(), [&](const Any& one) { return one.As<MechanicWordTag>() == tag.Get(); });
}

Ref<Player> MechanicWords::TryGetPlayer(const Weapon::HitArgs& hit) {
  const Ref<SceneObject> wielder = hit.Damaged && hit.Health && hit.Weapon ? hit.Weapon->Owner() : nullptr;
  return wielder ? wielder->Find<Player>() : nullptr;
}
