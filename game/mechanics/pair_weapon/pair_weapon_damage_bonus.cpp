/*
 * Multiplies the damage of the hero's hits by a factor that the power decides, and shows whether
 * it did. Begin() hooks ScaleHit() into the outgoing damage, where each counted hit on an enemy
 * gets its scale and is noted. A scale other than 1 also changes the damage and triggers the popup
 * and the flash. OnFrame() then passes the noted result on to the mark.
 */
#include "game/mechanics/pair_weapon/pair_weapon_damage_bonus.hpp"

#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/player/player.hpp"

bool PairWeaponDamageBonus::CountsHit(const DamageValidationEventArgs& hit) const {
  // Without OwnWeaponOnly() the weapon isn't looked at, so hits with other weapons count too.
  return FollowUpHits::CountsAsHit(hit) && (!OwnWeaponOnly() || Carries(Weapon::DataOf(hit.Damager)));
}

PairWeaponTracker& PairWeaponDamageBonus::AddTracker(SceneObject& owner) const {
  return owner.Add<DamageBonusTracker>();
}

void PairWeaponDamageBonus::Describe(Fields& f) {
  PairWeaponMechanic::Describe(f);
  f("popupColor", _popupColor);
}

void PairWeaponDamageBonus::DamageBonusTracker::Begin() {
  Player().OutgoingDamageValidation.Add(HandlerPlace::Multiply, this, &DamageBonusTracker::ScaleHit,
                                        Mechanic().AssetName());
}

void PairWeaponDamageBonus::DamageBonusTracker::ScaleHit(DamageValidationEventArgs& args) {
  if (!Data().CountsHit(args)) return;
  const Ref<AI> enemy = EnemyClass::TryGetEnemy(&args.Sender->Object());
  if (!enemy) return;
  const DamageBonusHit hit{*this, *enemy, args};
  const float scale = SwingScaleOf(hit);
  // Noted before the return, since the mark also has to show that a hit was not boosted.
  NoteHit(scale != 1);
  if (scale == 1) return;
  args.ModifiedDamage = Scale(args.ModifiedDamage, scale);
  Boosted(hit);
}

float PairWeaponDamageBonus::DamageBonusTracker::SwingScaleOf(const DamageBonusHit& hit) {
  // Further hits of a swing on the same target reuse its scale, even if the first one has changed
  // what ScaleOf() depends on.
  if (const auto decided = _swingScales.TryGet(hit.Args.Sender)) return *decided;
  const float scale = ScaleOf(hit);
  _swingScales.Remember(hit.Args.Sender, scale);
  return scale;
}

// Several hits of one swing count as boosted if one of them is.
void PairWeaponDamageBonus::DamageBonusTracker::NoteHit(bool isBoosted) {
  if (Data().Mark() == MechanicMark::None) return;
  // The frame stands for the swing: a plain hit in frame 500 doesn't cancel a boosted one of the
  // same frame, but one in frame 501 does.
  const bool wasBoosted = _lastHit.IsBoosted && _lastHit.Frame == Time::Frame();
  _lastHit = {isBoosted || wasBoosted, Time::Frame(), Time::Now() + MarkFlash()};
}

void PairWeaponDamageBonus::DamageBonusTracker::Boosted(const DamageBonusHit& hit) {
  TryPopupOncePerAttack(&hit.Enemy, Data().PopupKey(), Data().PopupColor(), Data().PopupPerEnemy(), hit.Args.Sender);
  // The flash has a gate of its own and doesn't depend on whether the popup was shown.
  if (_flashes.TryPass(&hit.Enemy, Attack(), Data().PopupInterval())) FlashMark(&hit.Enemy);
}

void PairWeaponDamageBonus::DamageBonusTracker::OnFrame() {
  if (Data().Mark() == MechanicMark::None) return;
  std::optional<bool> verdict;
  // An empty verdict means that no recent hit decides, which is different from false, a recent hit
  // without a bonus. Powers with a ready pip leave it empty.
  if (!Data().HasReadyPip() && Time::Now() < _lastHit.Until) verdict = _lastHit.IsBoosted;
  RefreshMark([this](AI& enemy) { return Qualifies(enemy); },
              {.WhileInHandOnly = Data().OwnWeaponOnly(), .Verdict = verdict});
}
