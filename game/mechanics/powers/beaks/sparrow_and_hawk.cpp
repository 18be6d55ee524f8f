#include "game/mechanics/powers/beaks/sparrow_and_hawk.hpp"

#include "game/combat/health/stamina.hpp"
#include "game/mechanics/powers/beaks/blade_claims.hpp"
#include "game/player/player.hpp"

REGISTER_TYPE(UM_BeakedBlades_SparrowAndHawk);

void UM_BeakedBlades_SparrowAndHawk::Describe(Fields& f) {
  PairWeaponMechanic::Describe(f);
  f("staminaRestore", StaminaRestore);
}

namespace {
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
}  // namespace

PairWeaponTracker& UM_BeakedBlades_SparrowAndHawk::AddTracker(SceneObject& owner) const {
  return owner.Add<SparrowTracker>();
}
