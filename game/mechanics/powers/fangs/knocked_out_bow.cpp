// Tooth and fangs: they knock bows, staffs and wands out of regular enemies' hands, and with a heavy blow any weapon.
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/mechanics/effects/falling_copies.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/enemies/timed_enemy_states.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/mechanics/statuses/enemy_stand.hpp"

namespace {
class UM_ToothFangs_KnockedOutBow : public WeaponPower<class DisarmTracker> {
 public:
  static constexpr Name TooltipKey = "toothfangs-knocked-out-bow", PopupTextKey = "toothfangs-knocked-out-bow-popup",
                        DisarmKey = "disarm";

  float DisarmDuration = 3;
  float CopyLifetime = 10;  // of the weapons that fall
  float PerEnemyCooldown = 8;
  float RecoilTime = 0.55f;
  FallingCopyThrow Throw;
  AssetRef<AudioEffect> KnockOutSfx;

  static bool IsWeapon(const NpcEquipment::Slot& slot) {
    const Ref<WeaponData> held = slot.Data().As<WeaponData>();
    return held && !held->IsShield() && slot.Instance();
  }
  static bool CanDisarm(AI& enemy, bool isHeavy) {
    const Ref<NpcEquipment> held = enemy.Equipment();
    return EnemyClass::IsRegular(&enemy) && held && held->IsArmed() && EnemyStand::CanStand(&enemy, isHeavy) &&
           (IsWeapon(held->RightArm()) || IsWeapon(held->LeftArm())) && (isHeavy || EnemyClass::IsRanged(&enemy));
  }

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(DisarmDuration), Number(PerEnemyCooldown))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("disarmDuration", DisarmDuration);
    f("copyLifetime", CopyLifetime);
    f("perEnemyCooldown", PerEnemyCooldown);
    f("recoilTime", RecoilTime);
    f("throw", Throw);
    f("knockOutSfx", KnockOutSfx);
  }
};

class DisarmTracker : public PairWeaponTrackerOf<UM_ToothFangs_KnockedOutBow> {
  void Begin() override { ListenToWeaponHits({this, &DisarmTracker::OnHit}); }

  void OnHit(const Weapon::HitArgs&, AI& enemy) {
    PerEnemyTimer& rests = Memory().Timer(Data().DisarmKey);
    if (!Data().CanDisarm(enemy, IsHeavyAttackPlaying()) || !rests.IsReady(&enemy)) return;
    if (!_disarmed.TryStart(&enemy, Data().DisarmDuration)) return;
    rests.Start(&enemy, Data().PerEnemyCooldown);
    TrySay(&enemy, Data().PopupTextKey);
    MinotaurMechanicFx::PlaySfx(Data().KnockOutSfx, enemy.Tf().Position());
  }

  bool Disarm(AI& enemy) {
    if (!EnemyStand::Begin(&enemy, EnemyStateKey(), EnemyStand::FearState, true)) return false;
    EnemyStand::Recoil(&enemy, EnemyStateKey(), AI::ShieldGuardBreakState, Data().RecoilTime);
    NpcEquipment::Slot &right = enemy.Equipment()->RightArm(), &left = enemy.Equipment()->LeftArm();
    const bool isInBothHands = right.Instance() == left.Instance();
    const Vec3 away = enemy.Tf().Position() - Tf().Position(), side = enemy.Tf().Right();
    if (Data().IsWeapon(left) && !(isInBothHands && Data().IsWeapon(right))) KnockOut(left, away - side);
    if (Data().IsWeapon(right)) KnockOut(right, away + side);
    return true;
  }
  void KnockOut(NpcEquipment::Slot& hand, Vec3 outward) {
    FallingCopies::Drop(hand.Instance(), Data().CopyLifetime, Data().Throw, outward);
    hand.Hider.Activate(EnemyStateKey());
  }

  void Rearm(AI& enemy) {
    EnemyStand::End(&enemy, EnemyStateKey());
    if (!enemy.Equipment() || !enemy.Health()->IsAlive()) return;
    enemy.Equipment()->RightArm().Hider.TryDeactivate(EnemyStateKey());
    enemy.Equipment()->LeftArm().Hider.TryDeactivate(EnemyStateKey());
  }

  TimedEnemyStates _disarmed{this, {this, &DisarmTracker::Disarm}, {this, &DisarmTracker::Rearm}};
};
}  // namespace
REGISTER_TYPE(UM_ToothFangs_KnockedOutBow);
