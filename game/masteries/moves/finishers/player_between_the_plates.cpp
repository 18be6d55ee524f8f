/*
 * Lets a dagger stab ignore part of a helpless enemy's armour and resistance, and announces it
 * with a sound and a word. IgnoredShare() makes the decision for both bypasses, and
 * AnnounceBoostedHit() asks it again when the hit is validated, so the word matches the rule.
 */
#include "game/masteries/moves/finishers/player_between_the_plates.hpp"

#include "game/audio/sound_manager.hpp"
#include "game/combat/feedback/damage_popup.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/masteries/moves/defence/player_parry.hpp"
#include "game/masteries/rogue/rogue_hit_tags.hpp"
#include "game/masteries/rogue/rogue_mastery_data.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(PlayerBetweenThePlates);

void PlayerBetweenThePlates::OnFirstFrame() {
  constexpr Name Key = "PlayerBetweenThePlates";
  _player->ArmourBypass[Key] = {this, &PlayerBetweenThePlates::IgnoredShare};
  _player->ResistBypass[Key] = {this, &PlayerBetweenThePlates::IgnoredShare};
  _player->OutgoingDamageValidation.Add(HandlerPlace::Judge, this, &PlayerBetweenThePlates::AnnounceBoostedHit);
}

// Returns 0 unless the node is active, the hit is a dagger's pierce and the victim is helpless. If
// all hold and ArmourIgnore() is 0.4, the share is 0.4.
float PlayerBetweenThePlates::IgnoredShare(const DamageValidationEventArgs& hit) const {
  const auto rogue = Facade::GetMasteryData<RogueMasteryData>();
  const auto node = rogue ? rogue->BetweenThePlates : nullptr;
  return node && node->IsActive() && IsDaggerPierce(hit) && IsHelpless(hit) ? node->ArmourIgnore() : 0;
}

bool PlayerBetweenThePlates::IsDaggerPierce(const DamageValidationEventArgs& hit) const {
  const auto* type = hit.CustomData.Get<DamageType>();
  // A hit without a damage type or a damager can't be traced to a dagger and gets no bonus.
  if (!type || type->IsNot(DamageType::Pierce) || !hit.Damager) return false;
  const auto weapon = hit.Damager->Find<MeleeWeapon>();
  return weapon && weapon->Data() && weapon->Data()->IsDagger() && IsWielded(*weapon);
}

bool PlayerBetweenThePlates::IsWielded(const Weapon& weapon) const {
  PlayerEquipment& equipment = _player->Equipment();
  // Compares the weapon object itself, so a second dagger of the same kind that isn't in an active
  // arm slot doesn't count.
  auto isIn = [&](const IEquipmentSlot* arm) { return arm && arm->Instance().As<Weapon>().Get() == &weapon; };
  return isIn(equipment.ActiveRightArmSlot()) || isIn(equipment.ActiveLeftArmSlot());
}

bool PlayerBetweenThePlates::IsHelpless(const DamageValidationEventArgs& hit) const {
  // The tag alone is proof enough, so a backstab counts even if no AI is found above the victim's
  // health.
  if (hit.CustomData.Has<BackstabHitTag>()) return true;
  const auto enemy = hit.Sender ? hit.Sender->FindAbove<AI>() : nullptr;
  return enemy && (enemy->IsKnockedDown() || enemy->IsBlockStunned() || _parry->IsStanceBroken(*enemy));
}

void PlayerBetweenThePlates::AnnounceBoostedHit(DamageValidationEventArgs& hit) {
  // One announcement per frame is enough: if a stab hits twice in frame 500, the second hit
  // returns here. Hits below 1 damage stay silent, and a coup de grace shows its own word.
  if (hit.ModifiedDamage < 1 || _lastPopupFrame == Time::Frame() || hit.CustomData.Has<CoupDeGraceHitTag>()) return;
  if (IgnoredShare(hit) <= 0) return;
  // Recorded only once a hit qualifies, so an ordinary hit doesn't use up the frame's
  // announcement.
  _lastPopupFrame = Time::Frame();
  SoundManager::PlaySfx(_crunch, hit.Sender->Tf().Position() + Vec3::Up * _popupHeight).Detach();
  DamagePopup::SpawnWord(hit.Sender, LocString("Mastery", "Rogue-BetweenThePlates-Name"), _popupColor);
}

void PlayerBetweenThePlates::Describe(Fields& f) {
  f("player", _player, Fill::Self);
  f("parry", _parry, Fill::Self);
  f("crunch", _crunch);
  f("popupColor", _popupColor);
  f("popupHeight", _popupHeight);
}
