// The panther dagger: it hits harder from the side, and hardest from behind.
#include "game/masteries/moves/finishers/player_backstab.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_damage_bonus.hpp"
#include "game/player/player.hpp"

class UM_PantherDagger_SpottedPaw : public PairWeaponDamageBonus {
 public:
  static constexpr Name TooltipKey = "panther-spotted-paw", PopupTextKey = "panther-spotted-paw-popup";
  enum class Side { Front, Flank, Back };

  Side SideOf(const AI& enemy, const Player& player) const {
    const Vec3 at = enemy.Tf().Position(), facing = Flat(enemy.Tf().Forward()), attacker = player.Tf().Position();
    constexpr float SamePlace = 0.01f;
    if (Length(Flat(attacker - at)) <= SamePlace) return Side::Front;
    if (PlayerBackstab::IsBehind(at, facing, attacker, _backConeAngle, Infinity)) return Side::Back;
    return Angle(facing, Flat(attacker - at)) <= _frontConeAngle / 2 ? Side::Front : Side::Flank;
  }

  float DamageScale() const override { return _backDamageScale; }
  bool Applies(PairWeaponTracker& tracker, AI& enemy) const override {
    return SideOf(enemy, tracker.Player()) != Side::Front;
  }
  float ScaleOf(const DamageBonusHit& hit) const override {
    switch (SideOf(hit.Enemy, hit.Player())) {
      case Side::Back: return _backDamageScale;
      case Side::Flank: return _sideDamageScale;
      case Side::Front: break;
    }
    return 1;
  }

  Name PopupKey() const override { return PopupTextKey; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Times(_backDamageScale), Times(_sideDamageScale))};
  }
  void Describe(Fields& f) override {
    PairWeaponDamageBonus::Describe(f);
    f("backDamageScale", _backDamageScale);
    f("sideDamageScale", _sideDamageScale);
    f("backConeAngle", _backConeAngle);
    f("frontConeAngle", _frontConeAngle);
  }

 private:
  float _backDamageScale = 2, _sideDamageScale = 1.6f;
  float _backConeAngle = 90, _frontConeAngle = 120;  // in degrees, from edge to edge
};
REGISTER_TYPE(UM_PantherDagger_SpottedPaw);
