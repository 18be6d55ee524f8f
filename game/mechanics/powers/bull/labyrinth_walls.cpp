// Labyrinth walls: the hero's kick pushes a regular enemy farther, and hurts it if it hits a wall.
#include "engine/camera/impulse.hpp"
#include "game/combat/damage/animation_tags.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/effects/wall_detection.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/hoplite_mechanic_tracker.hpp"
#include "game/mechanics/mechanic_words.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/stats/player_stats.hpp"

namespace {
class UM_Minotaur_LabyrinthWalls : public HoplitePower<class LabyrinthWallsTracker> {
 public:
  static constexpr Name TooltipKey = "minotaur-labyrinth-walls", PopupKey = "minotaur-labyrinth-walls-popup";

  // Distances are in metres, times in seconds.
  float ExtraDistance = 1, ExtraDuration = 0.3f;
  float WallWatchTime = 0.6f;  // after the kick
  float WallSkin = 0.1f;       // this near the wall, the enemy counts as having hit it
  float MaxWallNormalY = 0.5f;
  int SlamDamage = 60;
  float WeaponDamageShare = 0.15f;  // of the weapon's damage, added to SlamDamage
  AnimationTags::Tag SlamTags = AnimationTags::Tag::HeavyAttack | AnimationTags::Tag::LaunchBack;
  AssetRef<AudioEffect> SlamSfx, CrumbleSfx;
  AssetRef<Template> SlamVfx;
  float SlamVfxLifetime = 3;
  float CameraImpulse = 0.25f;

  bool CanStackThisEffects() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, NumberText(ExtraDistance, "0.#"), SlamDamage, Percent(WeaponDamageShare))};
  }
  void Describe(Fields& f) override {
    f("extraDistance", ExtraDistance);
    f("extraDuration", ExtraDuration);
    f("wallWatchTime", WallWatchTime);
    f("wallSkin", WallSkin);
    f("maxWallNormalY", MaxWallNormalY);
    f("slamDamage", SlamDamage);
    f("weaponDamageShare", WeaponDamageShare);
    f("slamTags", SlamTags);
    f("slamSfx", SlamSfx);
    f("crumbleSfx", CrumbleSfx);
    f("slamVfx", SlamVfx);
    f("slamVfxLifetime", SlamVfxLifetime);
    f("cameraImpulse", CameraImpulse);
  }
};

class LabyrinthWallsTracker : public HopliteMechanicTrackerOf<UM_Minotaur_LabyrinthWalls>, public IDamager {
 public:
  Ref<SceneObject> DamagerObject() const override { return &Object(); }
  Ref<SceneObject> Owner() const override { return &Object(); }

 private:
  void Begin() override { Player().Attacker().KickLanded.Add(this, &LabyrinthWallsTracker::OnKickLanded); }

  void OnKickLanded(const KickHit& kick) {
    const Ref<AI> enemy = kick.Enemy();
    if (kick.BrokeGuard() || !EnemyClass::IsFoe(enemy) || enemy->IsBoss() || enemy->BouncesKicks()) return;
    if (CanBeDriven(enemy) && !Contains(_shoved, enemy)) Shove(enemy, DirectionOf(kick)).Detach();
  }
  static bool CanBeDriven(Ref<AI> enemy) {
    return enemy && enemy->Health()->IsAlive() && enemy->CanBeShoved() && !enemy->IsRooted();
  }
  Vec3 DirectionOf(const KickHit& kick) const {
    constexpr float UprightSquared = 1e-4f;
    const Vec3 forward = Flat(kick.Forward());
    return Normalized(LengthSquared(forward) < UprightSquared ? Flat(Tf().Forward()) : forward);
  }

  // The kick itself moves the enemy, too. The faster the enemy moves, the farther ahead this looks for a wall.
  Task<> Shove(Ref<AI> enemy, Vec3 direction) {
    _shoved.push_back(enemy);
    const Finally stand{[&] { std::erase(_shoved, enemy); }};
    co_await Wait::NextFrame(this);

    const UM_Minotaur_LabyrinthWalls& power = Data();
    const LayerMask walls = Player().Attacker().EnvironmentLayers();
    float reach = 0;
    for (float elapsed = 0; elapsed < power.WallWatchTime && CanBeDriven(enemy); elapsed += float(Time::Delta())) {
      const float left = std::clamp(power.ExtraDuration - elapsed, 0.f, float(Time::Delta()));
      const float step = left > 0 ? left * power.ExtraDistance / power.ExtraDuration : 0;
      reach = std::max(reach, step);
      if (const auto wall =
              WallDetection::TryFind(enemy, direction, reach + power.WallSkin, walls, power.MaxWallNormalY)) {
        Slam(*enemy, *wall);
        co_return;
      }
      const Vec3 before = enemy->Tf().Position();
      if (step > 0) enemy->Push(direction * step);
      co_await Wait::NextFrame(this);
      if (enemy) reach = Length(Flat(enemy->Tf().Position() - before));
    }
  }

  void Slam(AI& enemy, const CastHit& wall) {
    if (enemy.Animator()->Is("blocking")) return;
    MechanicWords::TryShow(Player(), &Mechanic(), enemy.Health(), Data().PopupKey);
    const float force = Data().WeaponDamageShare * float(WeaponDamage()) + float(Data().SlamDamage);
    const int damage = RoundToInt(Player().Stats().CalculatePhysicalDamage(force, {.Target = enemy.Health().Get()}));
    enemy.Health()->TakeDamage(damage, this, {DamageType::Strike, AnimationTags{.Tags = Data().SlamTags}});

    MinotaurMechanicFx::PlaySfx(Data().SlamSfx, wall.Point);
    MinotaurMechanicFx::PlaySfx(Data().CrumbleSfx, wall.Point);
    MinotaurMechanicFx::SpawnVfx(Data().SlamVfx, {wall.Point, Quat::Look(wall.Normal)}, Data().SlamVfxLifetime);
    if (Data().CameraImpulse > 0) Player().CameraImpulse().FireAt(wall.Point, Vec3::One * Data().CameraImpulse);
  }

  int WeaponDamage() const {
    PlayerEquipment& equipment = Player().Equipment();
    const int right = PhysicalDamageOf(equipment.ActiveRightArmSlot());
    return right > 0 ? right : PhysicalDamageOf(equipment.ActiveLeftArmSlot());
  }
  static int PhysicalDamageOf(const PlayerEquipmentSlot* hand) {
    const Ref<WeaponData> weapon = hand ? hand->HeldWeaponData() : nullptr;
    int sum = 0;
    if (!weapon || weapon->IsShield()) return sum;
    for (const DamagePair& pair : weapon->BaseDamage())
      if (pair.Type.Is(DamageType::Physical)) sum += pair.Value;
    return sum;
  }

  std::vector<Ref<AI>> _shoved;  // enemies that are being pushed now
};
}  // namespace
REGISTER_TYPE(UM_Minotaur_LabyrinthWalls);
