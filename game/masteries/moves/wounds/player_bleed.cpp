/*
 * Turns the hero's melee hits into bleeding wounds, with one Bleeding for each enemy in _bleeding.
 * The damage event filters a hit, finds or creates the wound and adds points; Splash does the same
 * without a hit. OnFrame then opens full wounds, deals ticks, drains the bar and drops wounds that
 * are over. The level comes from the mastery node or from a mechanic listed in ItemCutLevels,
 * whichever is higher. ShowPips displays the wound of the locked enemy and uses up its pending
 * flash.
 */
#include "game/masteries/moves/wounds/player_bleed.hpp"

#include "game/audio/sound_manager.hpp"
#include "game/combat/character/character_body.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/feedback/damage_popup.hpp"
#include "game/combat/feedback/target_counter_pips.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/masteries/mastery_targeting.hpp"
#include "game/masteries/moves/wounds/blade_hit.hpp"
#include "game/masteries/moves/wounds/blood_spurt.hpp"
#include "game/masteries/rogue/rogue_hit_tags.hpp"
#include "game/masteries/rogue/rogue_mastery_data.hpp"
#include "game/player/input/player_target_finder.hpp"
#include "game/player/interaction/interactable_indicator.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(PlayerBleed);

namespace {
constexpr Name BleedBypassKey = "PlayerBleed";

// Used for ticks and for opening wounds. Neither fills the bar again, since both are damage over time.
bool DealBleedDamage(AI& enemy, int damage, SceneObject& hero, Any mark) {
  if (damage < 1 || !enemy.Health()->IsAlive()) return false;
  // The mark travels in the hit's custom data, where BypassOf looks for it.
  enemy.Health()->TakeDamage(damage, {&hero, &hero},
                             {DamageType::Slash, TickDamageType::Dot, std::move(mark), UnblockableTag{}});
  return true;
}
}  // namespace

void PlayerBleed::OnFirstFrame() {
  Health::S_DamageTaken.Add(this, &PlayerBleed::OnAnyDamageTaken);
  _player->ArmourBypass[BleedBypassKey] = {this, &PlayerBleed::BypassOf};
  _player->ResistBypass[BleedBypassKey] = {this, &PlayerBleed::BypassOf};
  if (_pipsTemplate) _pips = Clone(_pipsTemplate->Root(), Place::Under(Tf())).Find<TargetCounterPips>();
}

void PlayerBleed::OnDestroyed() {
  // The streams are children of the enemies and would outlive this component, so they are stopped
  // here.
  for (auto& [enemy, wound] : _bleeding) wound.StopDrips();
  _bleeding.Clear();
}

// Serves both armour and resistance. Only the two kinds of bleed damage get 1, so the hero's other
// hits are unaffected.
float PlayerBleed::BypassOf(const DamageValidationEventArgs& hit) {
  return hit.CustomData.Has<OpenWoundHitTag>() || hit.CustomData.Has<BleedTickTag>() ? 1 : 0;
}

Ptr<RogueMastery_Bleed> PlayerBleed::Node() {
  const auto rogue = Facade::GetMasteryData<RogueMasteryData>();
  return rogue ? rogue->Bleed : nullptr;
}

bool PlayerBleed::CanBleed(const AI& enemy) { return enemy.Body().Bleeds; }

// The levels don't add up: an active node at 2 and an item at 3 give 3. An inactive node counts as
// 0.
int PlayerBleed::LevelOf(Ref<const RogueMastery_Bleed> node, int itemLevel) {
  return std::max(node && node->IsActive() ? node->CurrentLevel() : 0, itemLevel);
}

// The level that a mechanic grants is valid only while the mechanic is active.
int PlayerBleed::GrantedLevelOf(const Bleeding& wound) const {
  return wound.Grant.Source && ItemCutLevels.Has(wound.Grant.Source) ? wound.Grant.Level : 0;
}

void PlayerBleed::GrantTo(Bleeding& wound, const ItemCut& cut) const {
  // On equal levels the newer cut takes over. A grant whose source has lapsed counts as 0, so even
  // a cut of level 1 replaces a lapsed level 3.
  if (cut.Level > 0 && cut.Level >= GrantedLevelOf(wound)) wound.Grant = cut;
}

float PlayerBleed::FillOf(const AI& enemy) const {
  const Bleeding* wound = _bleeding.Find(Ref<AI>(const_cast<AI*>(&enemy)));
  return wound ? wound->Fill() : 0;
}

// Cuts

void PlayerBleed::OnAnyDamageTaken(const DamageTakenEventArgs& taken) {
  const auto hit = BladeHit::Of(taken, Object());
  const auto node = hit && CanBleed(*hit->Enemy) ? Node() : nullptr;
  if (!node) return;
  const ItemCut item = ItemCutOf(*hit);
  // The mastery needs an active node and a short blade, whereas a mechanic's cut needs neither;
  // the node must exist in both cases, because it supplies the numbers.
  const bool isMastered = node->IsActive() && RogueMasteryData::IsShortBladeHit(hit->Weapon->Data().Get(), hit->Type);
  if (!isMastered && item.Level < 1) return;

  // A killing blow only moves a wound that is already there, so that the blood runs from the last
  // cut. It adds no points and starts no wound.
  if (!hit->Enemy->Health()->IsAlive()) {
    if (Bleeding* wound = _bleeding.Find(hit->Enemy)) wound->MoveWound(taken.CustomData(), Tf().Position());
    return;
  }
  Bleeding& wound = BleedingOf(*hit->Enemy);
  // This must come before Add, or a blow with two types of damage would fill the bar twice.
  if (wound.IsRepeated(hit->Weapon)) return;
  GrantTo(wound, item);
  wound.Add(node->FillPerHit);
  wound.MoveWound(taken.CustomData(), Tf().Position());
}

ItemCut PlayerBleed::ItemCutOf(const BladeHit& hit) const {
  ItemCut best;
  if (!IsCut(hit.Type)) return best;
  // The highest level wins, and the first source found wins a tie.
  for (const auto& [source, levelOf] : ItemCutLevels)
    if (const int level = levelOf(*hit.Weapon); level > best.Level) best = {source, level};
  return best;
}

Bleeding& PlayerBleed::BleedingOf(AI& enemy) {
  if (Bleeding* known = _bleeding.Find(&enemy)) return *known;
  _bleeding.Add(&enemy, Bleeding(enemy, _look));
  // Looked up again so that the caller gets the stored wound and not the temporary one.
  return *_bleeding.Find(&enemy);
}

bool PlayerBleed::Splash(AI& enemy, int fill, Ref<const Entity> source, int level) {
  // The node needn't be active here, since the level can come from `source`. That level counts
  // only while `source` has an entry in ItemCutLevels.
  if (!Node() || fill <= 0 || !enemy.Health()->IsAlive() || !CanBleed(enemy) || enemy.Faction() == Faction::Humans)
    return false;
  Bleeding& wound = BleedingOf(enemy);
  GrantTo(wound, {source, level});
  wound.FlashPending = true;
  wound.Add(fill);
  Spurt(enemy);
  return true;
}

// Every frame

void PlayerBleed::OnFrame() {
  for (auto& [enemy, wound] : _bleeding)
    if (!GoesOn(wound)) _bleeding.Remove(enemy);
}

// Returns false once the wound can be forgotten. By then its stream has been told to stop or to
// bleed out, and no longer needs the record.
bool PlayerBleed::GoesOn(Bleeding& wound) {
  if (wound.HasGone()) {
    wound.StopDrips();
    return false;
  }
  AI& enemy = *wound.Enemy();
  if (!enemy.Health()->IsAlive()) {
    wound.BleedOut();
    return false;
  }
  const auto node = Node();
  const int level = LevelOf(node, GrantedLevelOf(wound));
  // TakeOpening() comes first so that the flag is cleared even if there is no node or level;
  // otherwise an old opening could go off later.
  if (wound.TakeOpening() && node && level > 0) OpenWound(wound, *node, level);
  // Opening the wound may have removed the enemy. The wound is kept for now, and the first check
  // of the next frame cleans it up.
  if (!node || wound.HasGone()) return true;

  const float seconds = float(Time::Delta());
  const bool hasTicked = DealBleedDamage(enemy, wound.TakeTick(*node, level, seconds), Object(), BleedTickTag{});
  // The tick may have killed or removed the enemy, so this is checked before the bar is touched
  // again.
  if (hasTicked && (wound.HasGone() || !enemy.Health()->IsAlive())) {
    wound.BleedOut();
    return false;
  }
  wound.Drain(*node, seconds);
  wound.Drip();
  // Opening empties the bar, so without the flash time the wound would be dropped at once and its
  // pips would never be seen lit.
  if (wound.Fill() > 0 || Time::Now() < wound.FlashUntil) return true;
  wound.StopDrips();
  return false;
}

void PlayerBleed::OpenWound(Bleeding& wound, const RogueMastery_Bleed& node, int level) {
  AI& enemy = *wound.Enemy();
  wound.FlashPending = true;
  wound.FlashUntil = Time::Now() + _flashHold;
  // The effects come before the damage, while the enemy is sure to be there.
  Spurt(enemy);
  SoundManager::PlaySfx(_woundSfx, enemy.Tf().Position() + Vec3::Up * _look.DripHeight).Detach();
  DamagePopup::SpawnWord(enemy.Health(), LocString("Mastery", "Rogue-Bleed-OpenWound"), _popupColor);

  const int damage = RogueMastery_Bleed::WoundDamage(enemy.Health()->MaxValue(), node.WoundShareAt(level),
                                                     enemy.IsBoss(), node.BossWoundScale);
  DealBleedDamage(enemy, damage, Object(), OpenWoundHitTag{});
  if (!enemy.Alive()) return;
  WoundOpened.RaiseGuarded(enemy);
  // Tested again because the listeners of WoundOpened may have killed or removed the enemy.
  if (enemy.Alive() && enemy.Health()->IsAlive()) enemy.Flinch(&Object());
}

void PlayerBleed::Spurt(const AI& enemy) const {
  const Vec3 wound = enemy.Tf().Position() + Vec3::Up * _look.DripHeight, toHero = Flat(Tf().Position() - wound);
  // If the hero stands almost exactly above or below the wound, there is no level direction to
  // him, and the enemy's forward is used.
  const Vec3 way = Length(toHero) > 0.01f ? toHero : enemy.Tf().Forward();
  BloodSpurt::Play(_spurt, enemy, wound, way, _spurtLifetime);
}

// The pips at the hero's target

int PlayerBleed::PipsOf(float fill, int max) {
  constexpr float RoundingSlack = 0.0001f;
  if (fill <= 0 || max < 1) return 0;
  // Rounds up, so 5 pips at a fill of 0.5 show 3. The slack keeps a product of 3.00001 from
  // showing 4, and the clamp keeps at least one pip for the slightest wound.
  return std::clamp(int(std::ceil(float(max) * fill - RoundingSlack)), 1, max);
}

PlayerBleed::PipFlash PlayerBleed::PipFlashOf(bool flash, bool woundOpened, bool sameTarget, int shown, int count) {
  // An empty range, with both ends equal, means that no pip flashes. After an opening the range
  // starts at 0, so all of them do.
  if (!flash) return {count, count};
  return {woundOpened ? 0 : TargetCounterPips::NewPipsFrom(sameTarget, shown, count), count};
}

void PlayerBleed::ShowPips() {
  if (!_pips) return;
  const auto enemy = _bleeding.IsEmpty() ? nullptr : MasteryTargeting::LockedEnemy(*_player);
  Bleeding* wound = enemy ? _bleeding.Find(enemy) : nullptr;
  const auto ring = _player->TargetFinder().CurrentIndicator();
  const auto node = wound && ring ? Node() : nullptr;
  const int max = node ? node->HitsToOpen() : 0;
  const bool hasOpened = wound && Time::Now() < wound->FlashUntil;
  const int count = hasOpened ? max : wound ? PipsOf(wound->Fill(), max) : 0;
  // A count of at least 1 implies a node, which is looked up only with a wound and a ring, so both
  // can be used without a check below.
  if (count < 1) {
    HidePips();
    return;
  }

  // The flash is taken only here, so it stays pending while the enemy isn't the one being shown.
  const bool flashes = std::exchange(wound->FlashPending, false), isSame = ring == _shownRing;
  if (!flashes && isSame && count == _shownCount) return;
  const auto [from, to] = PipFlashOf(flashes, hasOpened, isSame, _shownCount, count);
  _pips->Set(ring->Tf(), count, max, from, to);
  _shownRing = ring;
  _shownCount = count;
}

void PlayerBleed::HidePips() {
  // A count of -1 means that nothing is shown, so repeated calls don't hide the pips again.
  if (_shownCount >= 0) _pips->Hide();
  _shownRing = nullptr;
  _shownCount = -1;
}

void PlayerBleed::Describe(Fields& f) {
  f("player", _player, Fill::Self);
  _look.Describe(f);
  f("spurt", _spurt);
  f("spurtLifetime", _spurtLifetime);
  f("woundSfx", _woundSfx);
  f("popupColor", _popupColor);
  f("pipsTemplate", _pipsTemplate);
  f("flashHold", _flashHold);
}
