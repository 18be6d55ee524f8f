// Discord, a power of the Fatal Duet (a pair of weapons): a regular enemy that it strikes deals less damage
// for a while.
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/enemies/timed_enemy_states.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/player.hpp"

namespace {
class UM_FatalDuet_Discord : public WeaponPower<class DiscordTracker> {
 public:
  static constexpr Name TooltipKey = "fatalduet-discord", PopupTextKey = "fatalduet-discord-popup";

  float EnemyDamageScale = 0.7f;
  float Duration = 10;  // from the last hit
  AssetRef<AudioEffect> WeakenedHitSfx;
  Color PopupColor = MechanicWords::Gold;

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Percent(1 - EnemyDamageScale), Number(Duration))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("enemyDamageScale", EnemyDamageScale);
    f("duration", Duration);
    f("weakenedHitSfx", WeakenedHitSfx);
    f("popupColor", PopupColor);
  }
};

class DiscordTracker : public PairWeaponTrackerOf<UM_FatalDuet_Discord> {
  void Begin() override {
    ListenToWeaponHits({this, &DiscordTracker::OnHit});
    Player().Health()->DamageTaken.Add(this, &DiscordTracker::OnHeroDamaged);
  }

  void OnHit(const Weapon::HitArgs&, AI& enemy) {
    if (!EnemyClass::IsRegular(&enemy)) return;
    if (!_discord.Renew(&enemy, Data().Duration)) _discord.TryStart(&enemy, Data().Duration);
    TrySay(&enemy, Data().PopupTextKey, Data().PopupColor);
  }
  bool Weaken(AI& enemy) {
    enemy.OutgoingDamageScaler.Set(EnemyStateKey(), Data().EnemyDamageScale);
    return true;
  }
  void Lift(AI& enemy) { enemy.OutgoingDamageScaler.Remove(EnemyStateKey()); }

  void OnHeroDamaged(const DamageTakenEventArgs& hit) {
    const Ref<AI> attacker = hit.Damage > 0 && hit.Owner ? hit.Owner->Find<AI>() : nullptr;
    if (_discord.Holds(attacker)) MinotaurMechanicFx::PlaySfx(Data().WeakenedHitSfx, Tf().Position());
  }

  TimedEnemyStates _discord{this, {this, &DiscordTracker::Weaken}, {this, &DiscordTracker::Lift}};
};
}  // namespace
REGISTER_TYPE(UM_FatalDuet_Discord);
