// The sickle that knows the dead: neither armour nor resists help the undead against it (ISickleMechanic).
#include "game/combat/weapons/weapon_mechanic_traits.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"

namespace {
class UM_Sickle : public WeaponPower<class SickleWord>, public ISickleMechanic {
 public:
  static constexpr Name PopupKey = "sickle-anti-undead-popup";

  Color PopupColor = MechanicWords::Gold;

  std::vector<Name> LocalizationKeys() const override {
    return {PopupKey, "sickle-anti-undead", "sickle-heavy-attack"};
  }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line("sickle-anti-undead"), Line("sickle-heavy-attack")};
  }
  bool CanStackThisEffects() const override { return false; }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("popupColor", PopupColor);
  }
};

class SickleWord : public PairWeaponTrackerOf<UM_Sickle> {
  void Begin() override { ListenToWeaponHits({this, &SickleWord::OnHit}, Victims::AlsoKilled); }
  void OnHit(const Weapon::HitArgs&, AI& struck) {
    if (struck.IsUndead()) TrySay(&struck, UM_Sickle::PopupKey, Data().PopupColor);
  }
};
}  // namespace
REGISTER_TYPE(UM_Sickle);
