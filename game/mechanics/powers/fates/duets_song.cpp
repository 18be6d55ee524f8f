// Duet's Song: when the hero kicks, the blades ring, and the sound hurts all enemies in front of him.
#include "game/masteries/mastery_targeting.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/enemies/enemy_reactions.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/player.hpp"

namespace {
class UM_FatalDuet_DuetsSong : public WeaponPower<class SongTracker> {
 public:
  static constexpr Name TooltipKey = "fatalduet-duets-song", PopupTextKey = "fatalduet-duets-song-popup";

  float ConeLength = 5, ConeAngle = 60;
  float DamageShare = 1;  // of the hero's average hit
  float Cooldown = 6;
  AssetRef<Template> WaveVfx;
  float WaveVfxLifetime = 2, WaveVfxHeight = 1;
  AssetRef<AudioEffect> RingSfx;

  // The cone needs to reach only the edge of the enemy's body, so a near one is struck from a wider angle.
  bool Hears(const Player& hero, Ref<AI> enemy, Vec3 forward) const {
    if (!EnemyClass::IsEnemy(enemy)) return false;
    const float radius = enemy->ControllerRadius();
    if (!EnemyClass::StandsNear(enemy, hero.Tf().Position(), ConeLength + radius)) return false;
    const Vec3 way = Flat(enemy->Tf().Position() - hero.Tf().Position()), ahead = Flat(forward);
    const float distance = Length(way), halfAngle = ConeAngle / 2 + ToDegrees(std::atan2(radius, distance));
    const bool isInCone = LengthSquared(ahead) > 1e-6f && Angle(ahead, way) <= halfAngle;
    return (distance <= radius || isInCone) && MasteryTargeting::InSight(hero, *enemy);
  }

  bool HasReadyPip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(ConeLength), Percent(DamageShare), Number(Cooldown))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("coneLength", ConeLength);
    f("coneAngle", ConeAngle);
    f("damageShare", DamageShare);
    f("cooldown", Cooldown);
    f("waveVfx", WaveVfx);
    f("waveVfxLifetime", WaveVfxLifetime);
    f("waveVfxHeight", WaveVfxHeight);
    f("ringSfx", RingSfx);
  }
};

class SongTracker : public PairWeaponTrackerOf<UM_FatalDuet_DuetsSong> {
  void Begin() override {
    Player().Attacker().KickSwung.Add(this, [this](KickAttackTag& kick) {
      if (!IsCoolingDown() && Player().Health()->IsAlive()) Sing(kick.Forward);
    });
    Preload(Data().WaveVfx, {this, [this](const Ptr<Template>& wave) { _wave = wave; }});
  }

  void Sing(Vec3 forward) {
    _listeners.clear();
    for (const Ref<AI> enemy : AI::Instances())
      if (Data().Hears(Player(), enemy, forward)) _listeners.push_back(enemy);
    if (_listeners.empty()) return;
    StartCooldown(Data().Cooldown);
    const int damage = FollowUpHits::ShareOfAverageHit(Player(), Data().DamageShare);
    for (const Ref<AI> enemy : _listeners) {
      if (!enemy) continue;
      FollowUpHits::DealNow(this, enemy->Health(), {.Damage = damage});
      TrySay(enemy, Data().PopupTextKey);
      if (EnemyClass::IsRegular(enemy)) EnemyReactions::TryStaggerOrFlinch(*this, enemy);
    }
    Ring(forward);
  }
  void Ring(Vec3 forward) const {
    const Vec3 at = Tf().Position() + Vec3::Up * Data().WaveVfxHeight;
    const Vec3 ahead = Flat(forward);
    MinotaurMechanicFx::PlaySfx(Data().RingSfx, at);
    SpawnPreloaded(_wave, {at, LengthSquared(ahead) > 1e-6f ? Quat::Look(ahead) : Tf().Rotation()},
                   Data().WaveVfxLifetime);
  }

  Ptr<Template> _wave;
  std::vector<Ref<AI>> _listeners;
};
}  // namespace
REGISTER_TYPE(UM_FatalDuet_DuetsSong);
