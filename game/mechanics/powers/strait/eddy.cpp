// The eddy between Scylla and Charybdis: a regular enemy that the hero kicks is spun about, and stands with his back to
// him.
#include "game/combat/health/stamina.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/enemies/timed_enemy_states.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/mechanics/statuses/enemy_facing_lock.hpp"
#include "game/mechanics/statuses/enemy_stand.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/player.hpp"

namespace {
class UM_Strait_Eddy : public WeaponPower<class EddyTracker> {
 public:
  static constexpr Name TooltipKey = "strait-eddy", PopupTextKey = "strait-eddy-popup";

  float Duration = 1.5f;
  float KickStaminaScale = 2;  // factor on the price of a kick that spins an enemy
  float TurnTime = 0.25f;
  AssetRef<Template> WaterVfx;
  float WaterVfxLifetime = 2;
  AssetRef<AudioEffect> SpinSfx;

  static bool CanSpin(Ref<AI> enemy) {
    return EnemyClass::IsEnemy(enemy) && EnemyClass::IsRegular(enemy) && enemy->HasBack() &&
           EnemyStand::CanBeHeld(enemy);
  }

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(Duration), Times(KickStaminaScale))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("duration", Duration);
    f("kickStaminaScale", KickStaminaScale);
    f("turnTime", TurnTime);
    f("waterVfx", WaterVfx);
    f("waterVfxLifetime", WaterVfxLifetime);
    f("spinSfx", SpinSfx);
  }
};

class EddyTracker : public PairWeaponTrackerOf<UM_Strait_Eddy> {
 public:
  void OnFrame() override {
    std::erase_if(_waitingToStand,
                  [this](Ref<AI> enemy) { return !_spins.Holds(enemy) || EnemyStand::Begin(enemy, EnemyStateKey()); });
  }

 private:
  void Begin() override { Player().Attacker().KickLanded.Add(this, &EddyTracker::OnKickLanded); }

  void OnKickLanded(const KickHit& kick) {
    const Ref<AI> enemy = kick.Enemy();
    if (!IsInHand() || !kick.Target() || !kick.Target()->IsAlive() || !Data().CanSpin(enemy)) return;
    if (_spins.Renew(enemy, Data().Duration))
      Spin(*enemy);
    else if (!_spins.TryStart(enemy, Data().Duration))
      return;
    PayExtra(kick.Kick);
    TrySay(enemy, Data().PopupTextKey);
    MinotaurMechanicFx::SpawnVfx(Data().WaterVfx, &enemy->Tf(), Data().WaterVfxLifetime);
    MinotaurMechanicFx::PlaySfx(Data().SpinSfx, enemy->Tf().Position());
  }

  bool Spin(AI& enemy) {
    if (!EnemyStand::Begin(&enemy, EnemyStateKey()) && !EnemyStand::CanStand(&enemy) &&
        std::ranges::count(_waitingToStand, Ref<AI>(&enemy)) == 0)
      _waitingToStand.push_back(&enemy);
    return EnemyFacingLock::Lock(&enemy, EnemyStateKey(), EnemyFacingLock::AwayFrom(enemy, Tf().Position()),
                                 Data().TurnTime);
  }
  void Release(AI& enemy) {
    std::erase(_waitingToStand, Ref<AI>(&enemy));
    EnemyFacingLock::Unlock(&enemy, EnemyStateKey());
    EnemyStand::End(&enemy, EnemyStateKey());
  }

  // Takes the extra price once for each kick, however many enemies it struck, and never more than the hero has.
  void PayExtra(const Ptr<KickAttackTag>& kick) {
    if (std::exchange(_paidKick, kick) == kick) return;
    Stamina& stamina = Player().Stamina();
    const float extra = (Data().KickStaminaScale - 1) * float(Player().Attacker().KickStaminaPrice());
    if (const int price = std::min(int(std::ceil(extra)), stamina.Value()); price > 0) stamina.TakeDamage(price);
  }

  std::vector<Ref<AI>> _waitingToStand;  // spun enemies that are still stunned and can't be held yet
  TimedEnemyStates _spins{this, {this, &EddyTracker::Spin}, {this, &EddyTracker::Release}};
  Ptr<KickAttackTag> _paidKick;
};
}  // namespace
REGISTER_TYPE(UM_Strait_Eddy);
