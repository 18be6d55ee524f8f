// The nautilus dagger: it keeps the force of the blows that it blocks, and gives all of it back with the next hit.
#include "game/combat/damage/hit_tags.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/mechanics/defence/perfect_block.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/attack/kick_tags.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/player_stats.hpp"

namespace {
class UM_NautilusDagger_ShellChambers : public WeaponPower<class ShellTracker> {
 public:
  static constexpr Name TooltipKey = "nautilus-shell-chambers", PopupTextKey = "nautilus-shell-chambers-popup",
                        PerfectPopupTextKey = "nautilus-shell-chambers-perfect-popup";

  float Window = 3;  // how long each blow is kept
  int CountPips = 3;
  Color PopupColor = MechanicWords::Gold;
  float TimedWindow = 0.3f;  // seconds after the guard is raised in which a block is perfect
  float Lockout = 0.6f;      // seconds that must have passed since the previous raise
  AssetRef<AudioEffect> PerfectSfx;
  Ptr<Template> PerfectVfx;
  float PerfectVfxLifetime = 2;
  Color PerfectPopupColor{0.85f, 0.92f, 1, 1};

  bool HasCountPip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey, PerfectPopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(Window), Number(TimedWindow), Number(Lockout))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("window", Window);
    f("countPips", CountPips);
    f("popupColor", PopupColor);
    f("timedWindow", TimedWindow);
    f("lockout", Lockout);
    f("perfectSfx", PerfectSfx);
    f("perfectVfx", PerfectVfx);
    f("perfectVfxLifetime", PerfectVfxLifetime);
    f("perfectPopupColor", PerfectPopupColor);
  }

  static bool IsBlockedByWeapon(const DamageValidationEventArgs& hit) {
    return hit.CustomData.Has<AttackBlockedEventTag>() && !hit.CustomData.Has<AttackBlockedWithShieldTag>();
  }
  static bool TakesTheForce(const DamageValidationEventArgs& hit) {
    const auto* type = hit.CustomData.Get<DamageType>();
    return hit.ModifiedDamage > 0 && FollowUpHits::CountsAsHit(hit) && type && type->Is(DamageType::Physical);
  }
  static bool ShieldCatches(Ref<AI> enemy, const DamageValidationEventArgs& hit) {
    const Tags& tags = hit.CustomData;
    if (!enemy || enemy->IsFrozenOrPetrified() || !enemy->Equipment() || !enemy->Equipment()->IsShielded() ||
        tags.Has<FatalAttackTag>() || tags.Has<UnblockableTag>() || tags.Has<KickAttackTag>())
      return false;
    return enemy->CatchesWithShield(hit) || enemy->Animator()->Is("blocking");
  }
};

class ShellTracker : public PairWeaponTrackerOf<UM_NautilusDagger_ShellChambers> {
 public:
  void OnFrame() override {
    Forget();
    Show();
  }

 private:
  struct Blow {
    double At;
    uint64_t Frame;
    Ref<SceneObject> Attacker;
    int Force;
  };

  void Begin() override {
    Player().Stats().DamageTakenValidation.Add(HandlerPlace::Swap, this, &ShellTracker::Store);
    Player().OutgoingDamageValidation.Add(HandlerPlace::Add, this, &ShellTracker::Release);
    _perfect.IsArmed = {this, &ShellTracker::BlocksWithTheDagger};
    _perfect.Perfect.Add(this, &ShellTracker::Flash);
    _perfect.Begin(Data().TimedWindow, Data().Lockout);
    Show();
  }

  bool BlocksWithTheDagger() const { return IsInHand() && !Player().Equipment().IsShielded(); }
  void Flash() const {
    PerfectBlock::Show(Player(), {Data().PerfectSfx, Data().PerfectVfx, Data().PerfectVfxLifetime,
                                  Data().PerfectPopupTextKey, Data().PerfectPopupColor});
  }

  void Store(DamageValidationEventArgs& hit) {
    if (!IsInHand() || hit.OriginalDamage <= 0) return;
    if (Data().IsBlockedByWeapon(hit))
      _perfect.TryHold(hit);
    else if (!_perfect.IsWindowOpen() || !hit.CustomData.Has<ProjectileStoppedTag>())
      return;

    Forget();
    const Ref<SceneObject> attacker = hit.Owner ? hit.Owner : hit.Damager;
    Blow* last = _blows.empty() ? nullptr : &_blows.back();
    if (last && last->Frame == Time::Frame() && last->Attacker == attacker)
      last->Force += hit.OriginalDamage;  // another part of the same blow
    else
      _blows.push_back({Time::Now(), Time::Frame(), attacker, hit.OriginalDamage});
    Show();
  }

  // Adds the force before the enemy's armour reduces the hit, so the armour reduces the force, too. If the enemy blocks
  // with a shield, the force is kept for a later hit.
  void Release(DamageValidationEventArgs& hit) {
    const Ref<AI> enemy = hit.Sender ? EnemyClass::TryGetEnemy(&hit.Sender->Object()) : nullptr;
    if (!enemy || !Data().TakesTheForce(hit) || Data().ShieldCatches(enemy, hit)) return;
    const int force = StoredForce();
    if (force < 1) return;
    hit.ModifiedDamage += force;
    _blows.clear();
    Show();
    TryPopupOncePerAttack(enemy, Data().PopupTextKey, Data().PopupColor, false, hit.Sender);
  }

  int StoredForce() {
    Forget();
    int force = 0;
    for (const Blow& blow : _blows) force += blow.Force;
    return force;
  }
  void Forget() {
    std::erase_if(_blows, [&](const Blow& blow) { return Time::Now() - blow.At >= Data().Window; });
  }
  void Show() {
    const int count = int(_blows.size());
    if (std::exchange(_shown, count) != count) ShowCount(count, Data().CountPips, count >= Data().CountPips);
  }

  PerfectBlock _perfect{this};
  std::vector<Blow> _blows;  // the oldest first
  int _shown = -1;
};
}  // namespace
REGISTER_TYPE(UM_NautilusDagger_ShellChambers);
