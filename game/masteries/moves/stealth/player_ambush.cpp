// Ambushes: the hero's first blow or shot at an enemy who doesn't know of him does more damage.
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/feedback/damage_popup.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/masteries/mastery_targeting.hpp"
#include "game/masteries/moves/stealth/player_crouch.hpp"
#include "game/masteries/rogue/rogue_hit_tags.hpp"
#include "game/masteries/rogue/rogue_mastery_data.hpp"
#include "game/mechanics/follow_up_hit_tag.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

float PlayerCrouch::AmbushScaleOn(Ref<const AI> enemy) const {
  return enemy ? AmbushScaleOn(enemy, !enemy->TargetFinder()->Hunts(&_player->Object())) : 1;
}

float PlayerCrouch::AmbushScaleOn(Ref<const AI> enemy, bool unaware) const {
  const auto rogue = Facade::GetMasteryData<RogueMasteryData>();
  if (!rogue || !rogue->Crouch || !MasteryTargeting::IsEnemy(enemy)) return 1;
  return RogueMastery_Crouch::AmbushScale(rogue->Crouch->IsActive(), unaware, rogue->Crouch->AmbushDamageScale());
}

bool PlayerCrouch::IsAmbushHit(const Tags& hit) {
  return !hit.Has<TickDamageType>() && !hit.Has<ThornsTag>() && !hit.Has<FollowUpHitTag>() &&
         !hit.Has<BackstabHitTag>() && !hit.Has<LethalForTag>() && !hit.Has<LethalHitTag>();
}

void PlayerCrouch::StrengthenAmbush(DamageValidationEventArgs& hit) {
  if (!hit.Sender || hit.ModifiedDamage < 1 || !IsAmbushHit(hit.CustomData)) return;
  const Ref<AI> enemy = hit.Sender->FindAbove<AI>();
  if (!enemy || enemy->Health() != hit.Sender) return;

  // The first hit of a blow makes the enemy hunt the hero; the other hits of that frame surprise it just as much.
  const bool isUnaware = _ambushed.Is(hit.Sender) || !enemy->TargetFinder()->Hunts(&Object());
  const float scale = AmbushScaleOn(enemy, isUnaware);
  if (scale <= 1 || enemy->CatchesWithShield(hit)) return;
  _ambushed = {hit.Sender, Time::Frame()};
  hit.ModifiedDamage = RoundToInt(scale * float(hit.ModifiedDamage));
  hit.CustomData.Add(AmbushHitTag{});
}

void PlayerCrouch::TellOfAmbush(const DamageTakenEventArgs& hit) {
  const Tags& tags = hit.CustomData();
  if (hit.Damage <= 0 || hit.Owner != &Object() || !tags.Has<AmbushHitTag>()) return;
  if (tags.Has<LethalForTag>() || tags.Has<LethalHitTag>()) return;  // a silent kill has a word of its own
  if (!hit.Sender || _told.Is(hit.Sender)) return;
  _told = {hit.Sender, Time::Frame()};
  DamagePopup::SpawnWord(hit.Sender, LocString("Mastery", "Rogue-Crouch-Ambush-Popup"), _ambushPopupColor);
}
