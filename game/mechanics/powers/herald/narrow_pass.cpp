// The winged herald: amid a crowd the hero stands like one in a narrow pass, and only heavy strikes make him reel.
#include "game/combat/damage/enemy_hit.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/mechanics/powers/herald/crowd_ring.hpp"
#include "game/player/player.hpp"

namespace {
class UM_WingedHerald_NarrowPass : public WeaponPower<class NarrowPassTracker> {
 public:
  static constexpr Name TooltipKey = "wingedherald-narrow-pass", PopupTextKey = "wingedherald-narrow-pass-popup";

  float Radius = 3;
  int Enemies = 3;
  CrowdRingLook RingLook;

  bool HasStatePip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(Radius), Enemies)};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("radius", Radius);
    f("enemies", Enemies);
    f("ringLook", RingLook);
  }
};

class NarrowPassTracker : public PairWeaponTrackerOf<UM_WingedHerald_NarrowPass> {
 public:
  void OnFrame() override { Refresh(); }

 private:
  void Begin() override {
    Player().Health()->DamageTaken.Add(this, &NarrowPassTracker::OnHeroHit);
    OnEnd([this] { SetImmune(false); });
    Refresh();
  }

  void Refresh() {
    SetImmune(IsInHand() && WingedHeraldCrowd::Holds(Player(), Data().Radius, Data().Enemies));
    ShowState(_isImmune);
    _ring.Tick(Player(), Data().RingLook, Data().Radius, IsInHand(), _isImmune);
  }
  void SetImmune(bool isImmune) {
    if (std::exchange(_isImmune, isImmune) != isImmune) Player().OrdinaryHitImmunity.Set(EnemyStateKey(), isImmune);
  }

  void OnHeroHit(const DamageTakenEventArgs& hit) {
    if (_isImmune && hit.ValidationArgs && EnemyHit::IsEnemyHit(*hit.ValidationArgs, Object()) &&
        Player().WouldPlayOrdinaryHitReaction(hit))
      TrySayOnHero(Data().PopupTextKey);
  }

  CrowdRing _ring{"narrow-pass-ring"};
  bool _isImmune = false;
};
}  // namespace
REGISTER_TYPE(UM_WingedHerald_NarrowPass);
