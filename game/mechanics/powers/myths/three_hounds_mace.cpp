// The mace of the three hounds: regular enemies that it knocks down lie longer, pinned by the hounds.
#include "game/masteries/moves/finishers/player_coup_de_grace.hpp"
#include "game/mechanics/effects/lying_hold.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"

namespace {
class UM_ThreeHoundsMace_UnderThePaws : public WeaponPower<class PawsTracker> {
 public:
  static constexpr Name TooltipKey = "three-hounds-under-the-paws", PopupTextKey = "three-hounds-under-the-paws-popup";

  float LyingScale = 3;   // how many times as long
  float FallWait = 1.5f;  // in seconds; an enemy whose fall takes longer isn't pinned
  AssetRef<Template> HoundsVfx;
  float HoundsVfxLifetime = 5;

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Number(LyingScale))}; }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("lyingScale", LyingScale);
    f("fallWait", FallWait);
    f("houndsVfx", HoundsVfx);
    f("houndsVfxLifetime", HoundsVfxLifetime);
  }
};

class PawsTracker : public PairWeaponTrackerOf<UM_ThreeHoundsMace_UnderThePaws> {
  void Begin() override {
    _hold = std::make_unique<LyingHold>(EnemyStateKey(), this);
    OnEnd([this] { _hold->Dispose(); });
    CharacterBase::S_KnockedDown.Add(this, &PawsTracker::OnFall);
    CharacterBase::S_KnockedDownAgain.Add(this, &PawsTracker::OnFall);
  }

  void OnFall(CharacterBase& fallen, const DamageTakenEventArgs& hit) {
    const Ref<AI> enemy = As<AI>(&fallen);
    const Ref<PlayerCoupDeGrace> finisher = Find<PlayerCoupDeGrace>();
    if (enemy && finisher && IsFelled(*enemy, hit))
      _hold->Hold(enemy, finisher->LyingWindows(), Data().LyingScale, Data().FallWait, {this, &PawsTracker::Pin});
    else
      _hold->Release(enemy);
  }
  bool IsFelled(AI& enemy, const DamageTakenEventArgs& hit) const {
    return hit.Owner == &Object() && Data().Carries(Weapon::DataOf(hit.Damager)) && EnemyClass::IsRegular(&enemy) &&
           EnemyClass::IsEnemy(&enemy);
  }
  void Pin(AI& enemy) {
    TrySay(&enemy, Data().PopupTextKey);
    MinotaurMechanicFx::SpawnVfx(Data().HoundsVfx, {enemy.Tf().Position(), enemy.Tf().Rotation()},
                                 Data().HoundsVfxLifetime);
  }

  std::unique_ptr<LyingHold> _hold;
};
}  // namespace
REGISTER_TYPE(UM_ThreeHoundsMace_UnderThePaws);
