// The Gordian knot: heavy blows ignore a part of the enemy's resistances.
#include "game/mechanics/hoplite_mechanic_tracker.hpp"
#include "game/mechanics/mechanic_words.hpp"
#include "game/player/attack/player_attacker.hpp"

namespace {
class UM_Vanquisher_GordianKnot : public HoplitePower<class GordianKnotTracker> {
 public:
  static constexpr Name PopupKey = "vanquisher-gordian-knot-popup";

  float IgnoredResistShare = 0.5f;
  Color PopupColor = MechanicWords::Gold;

  static bool Resists(const CharacterBase& target, std::span<const DamagePair> damages) {
    return std::ranges::any_of(damages,
                               [&](const DamagePair& pair) { return target.CalculateModResist(pair.Type) > 0; });
  }

  bool CanStackThisEffects() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {"vanquisher-gordian-knot", PopupKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line("vanquisher-gordian-knot", Percent(IgnoredResistShare))};
  }
  void Describe(Fields& f) override {
    f("ignoredResistShare", IgnoredResistShare);
    f("popupColor", PopupColor);
  }
};

class GordianKnotTracker : public HopliteMechanicTrackerOf<UM_Vanquisher_GordianKnot> {
  static constexpr auto Heavy = WeaponData::AttackType::Heavy;

  void Begin() override {
    Enter(Player().ResistBypass, "UM_Vanquisher_GordianKnot", {this, &GordianKnotTracker::IgnoredResistShare});
    Player().Attacker().OnHit.Add(this, &GordianKnotTracker::OnHit);
  }
  float IgnoredResistShare(const DamageValidationEventArgs& hit) const {
    return hit.CustomData.Has(Heavy) ? Data().IgnoredResistShare : 0;
  }
  void OnHit(const Weapon::HitArgs& hit) {
    if (!MechanicWords::TryGetPlayer(hit) || hit.Weapon->AttackType() != Heavy) return;
    const Ref<CharacterBase> struck = hit.Health->FindAbove<CharacterBase>();
    if (struck && UM_Vanquisher_GordianKnot::Resists(*struck, hit.Weapon->ModifiedDamages()))
      MechanicWords::TryShow(Player(), &Mechanic(), hit.Health, UM_Vanquisher_GordianKnot::PopupKey, Data().PopupColor);
  }
};
}  // namespace
REGISTER_TYPE(UM_Vanquisher_GordianKnot);
