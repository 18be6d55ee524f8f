#include "game/mechanics/powers/beaks/sparrow_and_hawk.hpp"

#include "game/combat/health/stamina.hpp"
#include "game/mechanics/powers/beaks/blade_claims.hpp"
#include "game/player/player.hpp"

void UM_BeakedBlades_SparrowAndHawk::Describe(Fields& f) {
  PairWeaponMechanic::Describe(f);
  f("staminaRestore", StaminaRestore);
}

class SparrowTracker : public PairWeaponTrackerOf<UM_BeakedBlades_SparrowAndHawk> {
 public:
  void OnFrame() override {
    RefreshMark([](AI& enemy) { return UM_BeakedBlades_SparrowAndHawk::IsHawkTarget(&enemy); });
  }

 private:
  void Begin() override { ListenToWeaponHits({this, &SparrowTracker::OnHit}, Victims::AlsoKilled); }

  void OnHit(const Weapon::HitArgs& hit, AI& enemy) {
    if (!Data().IsHawkTarget(&enemy) || !_claims.TryClaim(*this, hit.Weapon)) return;
    Player().Stamina().HealPercents(Data().StaminaRestore);
    FlashMarkPip();
    TrySayOnHero(Data().PopupTextKey);
  }

  BladeClaims _claims;
};
REGISTER_TYPE(UM_BeakedBlades_SparrowAndHawk);
