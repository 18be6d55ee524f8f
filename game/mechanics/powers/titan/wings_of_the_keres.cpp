// Wings of the Keres: when the hero kills an enemy, others that hunt him stop and stare at the body.
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/enemies/timed_enemy_states.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/mechanics/statuses/enemy_facing_lock.hpp"
#include "game/mechanics/statuses/enemy_stand.hpp"
#include "game/mechanics/statuses/enemy_terror.hpp"
#include "game/player/player.hpp"

namespace {
// Holds the tuning and the test for who can stare. KeresTracker starts the stares on a kill and
// ends them early on a fresh blow.
class UM_BoundZazar_WingsOfTheKeres : public WeaponPower<class KeresTracker> {
 public:
  static constexpr Name TooltipKey = "boundtitan-wings-of-the-keres",
                        PopupTextKey = "boundtitan-wings-of-the-keres-popup";

  float Radius = 6;  // round the body
  float Duration = 2, Cooldown = 10;
  float TurnTime = 0.25f;
  AssetRef<Template> FeathersTemplate;
  float FeathersLifetime = 4, FeathersHeight = 1;
  AssetRef<AudioEffect> FeathersSfx;

  // The killed enemy is left out because it is what the others stare at. The finder is checked for
  // null before it is asked whether its owner hunts the hero and can see.
  static bool CanStare(const Player& hero, Ref<AI> enemy, Ref<AI> killed) {
    if (enemy == killed || !EnemyClass::IsEnemy(enemy) || !EnemyClass::IsRegular(enemy)) return false;
    const Ref<TargetFinder> finder = enemy->TargetFinder();
    return finder && finder->Hunts(&hero.Object()) && !finder->Blindness.IsActive() && !enemy->IsTimeStopped() &&
           !EnemyTerror::IsTerrified(enemy) && EnemyStand::CanStand(enemy);
  }

  bool HasReadyPip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(Radius), Number(Duration), Number(Cooldown))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("radius", Radius);
    f("duration", Duration);
    f("cooldown", Cooldown);
    f("turnTime", TurnTime);
    f("feathersTemplate", FeathersTemplate);
    f("feathersLifetime", FeathersLifetime);
    f("feathersHeight", FeathersHeight);
    f("feathersSfx", FeathersSfx);
  }
};

class KeresTracker : public PairWeaponTrackerOf<UM_BoundZazar_WingsOfTheKeres> {
  void Begin() override {
    ListenToKills({this, &KeresTracker::OnKilled}, false);
    // This event also reports hits that aren't the hero's, so OnAnyDamage has to sort them out.
    Health::S_DamageTaken.Add(this, &KeresTracker::OnAnyDamage);
  }

  void OnKilled(const EnemyKill& kill) {
    if (IsCoolingDown() || !kill.Enemy) return;
    // Stare turns the enemies towards this point, so it must be set before the first TryStart.
    _body = kill.Enemy->Tf().Position();
    Ref<AI> nearest;
    float least = Infinity;
    for (const Ref<AI> enemy : AI::Instances()) {
      // TryStart comes last because it changes the enemy; the tests before it have no such effect.
      // Every enemy that passes stares, not just the nearest.
      if (!Data().CanStare(Player(), enemy, kill.Enemy) || !EnemyClass::StandsNear(enemy, _body, Data().Radius) ||
          !_stares.TryStart(enemy, Data().Duration))
        continue;
      // Measured from the hero, not the body, and only to choose who shows the popup. Squares give
      // the same order as distances without a root.
      const float square = LengthSquared(enemy->Tf().Position() - Tf().Position());
      if (square >= least) continue;
      least = square;
      nearest = enemy;
    }
    // If nobody began to stare, the cooldown stays unspent for the next kill.
    if (!nearest) return;
    // Remembered so that OnAnyDamage can recognise further hits of the attack that killed.
    _killGroup = PlayingGroup();
    StartCooldown(Data().Cooldown);
    TrySay(nearest, Data().PopupTextKey);
    MinotaurMechanicFx::SpawnVfx(Data().FeathersTemplate, {_body + Vec3::Up * Data().FeathersHeight},
                                 Data().FeathersLifetime);
    MinotaurMechanicFx::PlaySfx(Data().FeathersSfx, _body);
  }

  // A refused stand returns false before the facing is locked, so there is nothing to undo.
  bool Stare(AI& enemy) {
    if (!EnemyStand::Begin(&enemy, EnemyStateKey())) return false;
    const Vec3 towards = Flat(_body - enemy.Tf().Position());
    // Closer than 1 cm on the ground there is no usable direction to the body, so the enemy keeps
    // his rotation.
    const Quat facing = LengthSquared(towards) > 1e-4f ? Quat::Look(towards) : enemy.Tf().Rotation();
    EnemyFacingLock::Lock(&enemy, EnemyStateKey(), facing, Data().TurnTime);
    return true;
  }
  // Undoes both steps of Stare in reverse order, with the same key, so holds under other keys
  // aren't named here.
  void Release(AI& enemy) {
    EnemyFacingLock::Unlock(&enemy, EnemyStateKey());
    EnemyStand::End(&enemy, EnemyStateKey());
  }

  // Enemies that the killing attack also strikes go on staring; a fresh blow wakes them.
  void OnAnyDamage(const DamageTakenEventArgs& hit) {
    // Only the hero's direct hits can wake an enemy; ticks of damage over time don't.
    if (_stares.Count() == 0 || hit.Owner != &Object() || AI::IsDamageOverTimeTick(hit.CustomData())) return;
    // Without the NoGroup test, a kill outside any group would make each later hit outside a group
    // look like the same attack.
    const bool isSameAttack = _killGroup != NoGroup && PlayingGroup() == _killGroup;
    if (!isSameAttack) _stares.Stop(EnemyClass::Behind(&hit.Sender->Object()));
  }

  TimedEnemyStates _stares{this, {this, &KeresTracker::Stare}, {this, &KeresTracker::Release}};
  Vec3 _body;
  int _killGroup = NoGroup;
};
}  // namespace
REGISTER_TYPE(UM_BoundZazar_WingsOfTheKeres);
