// The younger brother: with little stamina the hero hits harder, and an exhausted hero breaks guards and knocks enemies
// down.
#include "game/combat/damage/animation_tags.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/enemies/framework/blockable_attacker.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/enemies/enemy_reactions.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_damage_bonus.hpp"
#include "game/mechanics/pair_weapon/with_damage_scale.hpp"
#include "game/mechanics/pool_share.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/defence/block_tags.hpp"
#include "game/player/defence/player_exhaustion.hpp"
#include "game/player/player.hpp"

namespace {
// The bonus depends on the hero's stamina alone; the enemy plays no part in it. BrotherTracker
// adds what exhaustion brings: broken guards and knockdowns.
class UM_SmithHammers_YoungerBrother
    : public WithDamageScale<WeaponPower<class BrotherTracker, PairWeaponDamageBonus>> {
 public:
  static constexpr Name TooltipKey = "smithhammers-younger-brother",
                        PopupTextKey = "smithhammers-younger-brother-popup";
  UM_SmithHammers_YoungerBrother() : WithDamageScale(1.4f) {}

  static bool IsExhausted(const Player& player) { return player.Exhaustion().IsExhausted(); }

  bool Applies(PairWeaponTracker& tracker, AI&) const override { return IsStrong(tracker.Player()); }
  // Exhaustion counts by itself, so a hero who is still exhausted stays strong even when his
  // stamina is back above the threshold.
  bool IsStrong(const Player& player) const {
    return IsExhausted(player) || PoolShare::IsBelow(player.Stamina(), _staminaThreshold);
  }
  // The exhausted scale replaces the usual one and isn't multiplied with it: 100 damage becomes
  // 140 with little stamina and 300 when exhausted, not 420.
  float ScaleOf(const DamageBonusHit& hit) const override {
    return IsExhausted(hit.Player()) ? _exhaustedDamageScale : PairWeaponDamageBonus::ScaleOf(hit);
  }
  Name PopupKey() const override { return PopupTextKey; }
  bool PopupPerEnemy() const override { return false; }
  bool HasStatePip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Percent(_staminaThreshold), Times(_damageScale), Times(_exhaustedDamageScale))};
  }
  void Describe(Fields& f) override {
    WithDamageScale::Describe(f);
    f("staminaThreshold", _staminaThreshold);
    f("exhaustedDamageScale", _exhaustedDamageScale);
  }

 private:
  float _staminaThreshold = 0.33f;  // of the whole pool
  float _exhaustedDamageScale = 3;
};

// ScaleHit works on the hit before its damage is settled and marks it as shield breaking. Blocked
// notes whose shield caught it, and KnockDown reads that note when the attacker reports the hit.
class BrotherTracker : public DamageBonusTrackerOf<UM_SmithHammers_YoungerBrother>, public IBlockableAttacker {
 public:
  void OnFrame() override {
    DamageBonusTracker::OnFrame();
    const bool isStrong = Data().IsStrong(Player());
    // The state is shown when it changes, not in every frame.
    if (std::exchange(_isShownStrong, isStrong) != isStrong) ShowState(isStrong);
  }
  void Blocked(DamageValidationEventArgs& hit) override {
    // Sender is the health that was struck. A parried blow is left out, so it can't knock down the
    // enemy who parried it.
    if (hit.Sender && Data().Carries(Weapon::DataOf(hit.Damager)) && !hit.CustomData.Has<AttackParriedEventTag>())
      _blocked.Remember(hit.Sender, true);
  }

 private:
  void Begin() override {
    DamageBonusTracker::Begin();
    // This event also reports blows that did no damage, which KnockDown needs for enemies behind a
    // shield.
    Player().Attacker().OnHit.Add(this, &BrotherTracker::KnockDown);
  }

  void ScaleHit(DamageValidationEventArgs& hit) override {
    DamageBonusTracker::ScaleHit(hit);
    if (!Data().IsExhausted(Player()) || !Data().CountsHit(hit) || !EnemyClass::TryGetEnemy(&hit.Sender->Object()))
      return;
    // The attack's own tags are copied and ShieldBreak is added to them, so the others survive the
    // Replace. A hit without tags starts from an empty set.
    const auto* attack = hit.CustomData.Get<AnimationTags>();
    AnimationTags breaking = attack ? *attack : AnimationTags();
    breaking.Tags = breaking.Tags | AnimationTags::Tag::ShieldBreak;
    hit.CustomData.Replace(breaking);
  }

  void KnockDown(const Weapon::HitArgs& hit) {  // even an enemy whose shield caught the blow
    if (!hit.Health || !Data().IsDealtBy(hit.Weapon) || !IsInHand() || !Data().IsExhausted(Player())) return;
    // A blow that neither did damage nor was noted by Blocked, such as a parried one, knocks
    // nobody down.
    if (hit.Damaged || _blocked.Contains(hit.Health))
      EnemyReactions::TryKnockDown(*this, EnemyClass::TryGetEnemy(&hit.Health->Object()));
  }

  bool _isShownStrong = false;
  // Must be filled before KnockDown runs for the same hit.
  SwingGuard<bool, Ref<HealthBase>> _blocked;  // by a shield, in this frame
};
}  // namespace
REGISTER_TYPE(UM_SmithHammers_YoungerBrother);
