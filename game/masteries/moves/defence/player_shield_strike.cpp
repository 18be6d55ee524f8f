/*
 * Rewards light swings of a shield in two steps. When an attack starts, the swing is judged and,
 * if it can earn something, a tag is attached to its hit data. When a hit arrives, the tag is read
 * back from the weapon, and the first enemy that counts triggers the reward. The time at which the
 * next answer is ready is shared by both steps and by the HUD's pip, which is refreshed after hits
 * and on a short timer.
 */
#include "game/masteries/moves/defence/player_shield_strike.hpp"

#include "game/combat/feedback/damage_popup.hpp"
#include "game/combat/health/mana.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/masteries/defense/defense_mastery_data.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/defence/player_blocker.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(PlayerShieldStrike);

namespace {
// Answers and Breaches are settled when the swing starts. HasLanded changes on the first hit,
// which works because the hits of a swing share this one object.
struct ShieldStrikeSwing : Shared {  // a tag of every hit of one swing; only the first enemy hit counts
  bool Answers = false, Breaches = false, HasLanded = false;
};

// Either mastery alone is enough, since both rewards are paid together and share one cooldown.
bool PaysForAnswers(const DefenseMasteryData& defense) {
  return IsLearned(defense.ShieldAnswer) || IsLearned(defense.ShieldRespite);
}

// A shield in the left hand, next to another weapon, takes no part in combos, so a swing of Skill_ShieldStrike counts
// as the last one of a combo.
bool EndsCombo(const PlayerAttackStart& start) {
  const PlayerHands hands = start.Player->Equipment().ActiveHands();
  const bool standsByItself = start.Kind == PlayerAttackKind::Combo && hands.Right && hands.Left && !hands.IsDual;
  return standsByItself || start.IsLastComboStep();
}
}  // namespace

bool PlayerShieldStrike::IsAnswerReady() const { return Time::Now() >= _answerReadyAt; }

// The cooldown lives in the ready time, the cooldown display and the pip, so all three are reset
// together. Minus infinity makes any current time count as ready.
void PlayerShieldStrike::Refresh() {
  _answerReadyAt = -Infinity;
  _player->UniqueMechanics().Cooldowns.Remove(this);
  RefreshPips();
}

void PlayerShieldStrike::OnFirstFrame() {
  _player = Find<Player>();
  _player->Attacker().AttackStarting.Add(HandlerPlace::Judge, this, &PlayerShieldStrike::OnAttackStarting);
  _player->Attacker().OnHit.Add(this, &PlayerShieldStrike::OnHit);
}

void PlayerShieldStrike::OnAttackStarting(PlayerAttackStart& start) const {
  const auto defense = Facade::GetMasteryData<DefenseMasteryData>();
  const auto swinging = start.Weapon ? start.Weapon->Data() : nullptr;
  if (!defense || !swinging || !swinging->IsShield() || start.AttackType != WeaponData::AttackType::Light) return;

  const auto swing = Make<ShieldStrikeSwing>();
  // Readiness is only read here. The cooldown starts when the reward is paid, so an answer that
  // hits nobody costs nothing.
  swing->Answers = start.IsCounterAttack && PaysForAnswers(*defense) && IsAnswerReady();
  swing->Breaches = EndsCombo(start) && IsLearned(defense->ShieldBreach);
  // A swing that can earn nothing stays untagged, and OnHit then ignores it.
  if (!swing->Answers && !swing->Breaches) return;
  using Tag = AnimationTags::Tag;
  // The tags are added to those the attack already has, so a light swing that breaches also counts
  // as a heavy, guard-breaking one.
  if (swing->Breaches) start.ExtraTags = start.ExtraTags | Tag::HeavyAttack | Tag::SlamDown | Tag::ShieldBreak;
  start.HitData.Add(swing);
}

void PlayerShieldStrike::OnHit(const Weapon::HitArgs& hit) {
  const auto defense = Facade::GetMasteryData<DefenseMasteryData>();
  const auto enemy = hit.Health ? hit.Health->Find<AI>() : nullptr;
  auto* swing = hit.Weapon ? hit.Weapon->AttackHitData.Get<ShieldStrikeSwing>() : nullptr;
  // This comes before HasLanded is set, so hitting a human or something without an AI doesn't use
  // up the swing's reward.
  if (!defense || !swing || !enemy || enemy->Faction() == Faction::Humans) return;
  // The exchange sets the flag and returns its old value. A swing that passes through three
  // enemies goes on for the first and stops here for the other two.
  if (std::exchange(swing->HasLanded, true)) return;
  if (swing->Answers && IsAnswerReady())  // checked again: another swing may have been rewarded meanwhile
    PayAnswer(*defense, *hit.Health);
  if (swing->Breaches) ShowBreach(*defense, *enemy);
  RefreshPips();
}

void PlayerShieldStrike::PayAnswer(const DefenseMasteryData& defense, Health& enemy) {
  const DefenseMastery_ShieldAnswer& answer = *defense.ShieldAnswer;
  if (const int mana = answer.ManaRestore(); mana > 0) _player->ManaPool().Heal(mana);
  const float share = defense.ShieldRespite->HpRestorePercentage();
  // The share is of maximum health, not of what is missing: 240 health and a share of 0.05 give
  // 12. A result that rounds to 0 heals nothing.
  if (const int health = RoundToInt(float(_player->Health()->MaxValue()) * share); health > 0)
    _player->Health()->Heal(health);
  // The cooldown starts even if both amounts came out as 0.
  _answerReadyAt = Time::Now() + answer.SharedCooldown();
  _player->UniqueMechanics().Cooldowns.Start(this, answer.SharedCooldown());
  DamagePopup::SpawnWord(&enemy, LocString("Mastery", "Defense-ShieldAnswer-Popup"), answer.PopupColor());
}

// Over big enemies and bosses the word only shows if their guard has really broken.
void PlayerShieldStrike::ShowBreach(const DefenseMasteryData& defense, AI& enemy) {
  if (enemy.GuardBrokenThisFrame() || EnemyClass::IsRegular(&enemy))
    DamagePopup::SpawnWord(enemy.Health(), LocString("Mastery", "Defense-ShieldBreach-Popup"),
                           defense.ShieldBreach->PopupColor());
}

// Nothing here is notified when the held shield changes or the cooldown runs out, so the pip is
// polled five times a second. It may lag by about 0.2 s.
void PlayerShieldStrike::OnFrame() {
  constexpr double Interval = 0.2;
  if (Time::Now() < _nextRefresh) return;
  _nextRefresh = Time::Now() + Interval;
  RefreshPips();
}

void PlayerShieldStrike::RefreshPips() {
  const auto defense = Facade::GetMasteryData<DefenseMasteryData>();
  if (!defense) return;
  // With neither mastery learned the shield counts as null, which removes the pip below in the
  // same way as putting the shield away.
  const Ref<WeaponData> shield = PaysForAnswers(*defense) ? _player->Blocker().HeldShield() : nullptr;
  MechanicCounters& counters = _player->UniqueMechanics().Counters;
  // _shownShield must be updated before the pip is set again, because Icon() reads it.
  if (std::exchange(_shownShield, shield) != shield) counters.Remove(AnswerPipKey);  // the pip needs a new icon
  if (shield)
    counters.Set(AnswerPipKey,
                 {.Source = this, .Current = IsAnswerReady(), .Color = defense->ShieldAnswer->PipColor()});
}

void PlayerShieldStrike::OnDestroyed() {
  // The player is looked up only in OnFirstFrame, so he is null if the component is destroyed
  // before that.
  if (_player) _player->UniqueMechanics().Counters.Remove(AnswerPipKey);
}
