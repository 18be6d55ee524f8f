// The lambda sword: amid a crowd, its blows make regular enemies reel.
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/enemies/enemy_reactions.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"

namespace {
class UM_LambdaSword_Lacedaemon : public WeaponPower<class LacedaemonTracker> {
 public:
  static constexpr Name TooltipKey = "lambda-sword-lacedaemon", PopupTextKey = "lambda-sword-lacedaemon-popup",
                        StaggerKey = "stagger";

  int MinEnemies = 3;
  float Radius = 3, EdgeTolerance = 0.5f;  // while it works, enemies may stand a little farther away
  float PerEnemyCooldown = 6, CheckInterval = 0.2f;

  bool HasStatePip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, MinEnemies, Number(PerEnemyCooldown))};
  }
  bool Holds(Vec3 hero, bool isActive) const {
    return EnemyClass::CountEnemiesNear(hero, isActive ? Radius + EdgeTolerance : Radius) >= MinEnemies;
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("minEnemies", MinEnemies);
    f("radius", Radius);
    f("perEnemyCooldown", PerEnemyCooldown);
    f("edgeTolerance", EdgeTolerance);
    f("checkInterval", CheckInterval);
  }
};

class LacedaemonTracker : public PairWeaponTrackerOf<UM_LambdaSword_Lacedaemon> {
 public:
  void OnFrame() override {
    if (Time::Now() < _nextCheck) return;
    _nextCheck = Time::Now() + Data().CheckInterval;
    Refresh();
  }

 private:
  void Begin() override { ListenToWeaponHits({this, &LacedaemonTracker::OnHit}); }

  void Refresh() {
    _holds = IsInHand() && Data().Holds(Tf().Position(), _holds);
    ShowState(_holds);
  }
  void OnHit(const Weapon::HitArgs&, AI& enemy) {
    Refresh();
    PerEnemyTimer& rests = Memory().Timer(Data().StaggerKey);
    if (!_holds || !EnemyClass::IsRegular(&enemy) || !rests.IsReady(&enemy)) return;
    if (!EnemyReactions::TryStaggerOrFlinch(*this, &enemy)) return;
    rests.Start(&enemy, Data().PerEnemyCooldown);
    TrySay(&enemy, Data().PopupTextKey);
  }

  bool _holds = false;
  double _nextCheck = 0;
};
}  // namespace
REGISTER_TYPE(UM_LambdaSword_Lacedaemon);
