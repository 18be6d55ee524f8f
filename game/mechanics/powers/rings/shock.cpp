// The ring of shock: a block charges the hero's weapons with lightning for their next hit.
#include <array>

#include "game/combat/weapons/elemental/weapon_elemental_damage.hpp"
#include "game/mechanics/mechanic_words.hpp"
#include "game/mechanics/powers/rings/ring_tracker.hpp"
#include "game/player/equipment/player_equipment.hpp"

namespace {
class UM_Shock : public HoplitePower<class ShockTracker> {
 public:
  static constexpr Name PopupKey = "ring-shock-popup";
  static constexpr std::array BlockingDamage{DamagePair{DamageType::Electro, 100},
                                             DamagePair{DamageType::Shock, 10, 5}};

  void CollectElements(std::vector<DamageType>& elements) const override {
    for (const DamagePair& pair : BlockingDamage) elements.push_back(pair.Type);
  }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line("ring-shock-block"), Line("ring-shock-damage", AmountOfDamage(BlockingDamage[0]),
                                           AmountOfDamage(BlockingDamage[1]), BlockingDamage[1].Duration)};
  }
};

// The charge of one weapon. It stays on the weapon once it is used up, and the next block fills it again.
class ShockCharge : public Component {
 public:
  void Fill() {
    if (!_lightning || _lightning->Dying()) {  // weapons renew their elements whenever jewellery changes
      _lightning = &Object().Add<WeaponElectricityDamage>();
      _lightning->Initialize(UM_Shock::BlockingDamage);
    }
    _lightning->SetRemainingHitsCount(1);
  }

 private:
  Ref<IWeaponElementalDamage> _lightning;
};

class ShockTracker : public RingTracker<UM_Shock> {
  void Begin() override { Player().Health()->DamageTaken.Add(this, &ShockTracker::OnDamageTaken); }

  void OnDamageTaken(const DamageTakenEventArgs& hit) {
    if (!IsBlocked(hit)) return;
    MechanicWords::TryShowOnHero(Player(), &Mechanic(), UM_Shock::PopupKey);
    for (const PlayerEquipmentSlot* slot : Player().Equipment().HeroWeaponSlots())
      if (slot->IsActive() && slot->HeldWeaponData() && slot->Instance())
        slot->Instance()->Object().FindOrAdd<ShockCharge>().Fill();
  }
};
}  // namespace
REGISTER_TYPE(UM_Shock);
