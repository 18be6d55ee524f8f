/*
 * Launches the projectiles of ranged weapons. The Shoot overloads settle on a direction, and
 * InternalShootDirection then takes the nocked projectile or clones one, gives it its owner,
 * damage and layers, lets the handlers of Shooting change it, and sends it off. _pointBlank is
 * filled only while ShootAimed runs, so all projectiles that an override launches in that time
 * strike the same collider. The staff also swaps its template, by an asynchronous load, when its
 * damages change.
 */
#include "game/combat/weapons/ranged/ranged_weapon.hpp"

#include "game/audio/sound_manager.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/ranged/line_of_fire.hpp"
#include "game/combat/weapons/ranged/shots.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/items/equipment/i_equipment.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/player/player.hpp"

REGISTER_TYPE(RangedWeapon);
REGISTER_TYPE(RangedWeapon_Staff);

namespace {
constexpr float AimHeightOffset = 0.1f, AimHeightSize = 0.6f;  // the middle of the body

// The first kind in the table that fits wins; an element that fits none of them gets the fire
// ball.
std::string_view BallOf(DamageType element) {
  static constexpr std::pair<DamageType, std::string_view> Balls[] = {{DamageType::Water, "WaterBall"},
                                                                      {DamageType::Electro, "ElectroBall"},
                                                                      {DamageType::Earth, "EarthBall"},
                                                                      {DamageType::Air, "AirBall"},
                                                                      {DamageType::Cold, "IceBall"}};
  for (auto [kind, address] : Balls)
    if (element.Is(kind)) return address;
  return "FireBall";
}
}  // namespace

void RangedWeapon::Describe(Fields& f) {
  Weapon::Describe(f);
  f("projectileTemplate", _projectileTemplate, Fill::Required);
  f("spawnPoint", _spawnPoint, Fill::Required);
  f("projectileSpeed", _projectileSpeed);
  f("projectileGravityScale", _projectileGravityScale);
  f("release", _release);
}

void RangedWeapon::Initialize(Ref<EquipmentData> data, SceneObject& character, IEquipmentSlot* slot) {
  Weapon::Initialize(data, character, slot);
  _forPlayer = character.Find<Player>() || IsAlly();
}

bool RangedWeapon::IsAlly() const {
  auto ai = _character ? _character->Find<AI>() : nullptr;
  return ai && ai->Faction() == Faction::Humans;
}

void RangedWeapon::Shoot(Vec3 target) {
  SoundManager::PlaySfx(Tf().Position(), _release);
  // The direction is exact, without the spread of GetDirection, and _pointBlank stays null, so
  // nothing is hit at once.
  InternalShootDirection(Normalized(target - _spawnPoint->Position()), nullptr, target);
  ReduceDurability(1);
}

void RangedWeapon::Shoot(Ref<Transform> target) {
  if (target) ShootAimed(target);
}

void RangedWeapon::Shoot() { ShootAimed(OwnersTarget()); }

void RangedWeapon::ShootAimed(Ref<Transform> target) {
  SoundManager::PlaySfx(Tf().Position(), _release);
  const Vec3 direction = GetDirection(*_character, *_spawnPoint, target, AimHeightOffset, AimHeightSize);
  _pointBlank = PointBlankTarget();
  // Without this, a later shot at a fixed point would still hit the collider of this one.
  Finally forget{[this] { _pointBlank = nullptr; }};
  InternalShootDirection(direction, target, std::nullopt);
  // One call costs 1 durability, however many projectiles an override of InternalShootDirection
  // launches.
  ReduceDurability(1);
}

void RangedWeapon::SpawnProjectile() {
  if (!_projectile) _projectile = &Clone(*_projectileTemplate, Place::Under(*_spawnPoint));
}

void RangedWeapon::InternalShootDirection(Vec3 direction, Ref<Transform> desiredTarget,
                                          std::optional<Vec3> desiredTargetPosition) {
  SpawnProjectile();
  // The nock is emptied before any handler runs, so a further shot clones a new projectile instead
  // of launching this one twice.
  Projectile& projectile = *std::exchange(_projectile, nullptr);
  InitializeProjectile(projectile);
  // Raised after InitializeProjectile, which would otherwise overwrite the damage that a handler
  // has changed.
  Shooting.RaiseGuarded({&projectile});

  Shots::CountFor(*this, projectile);
  if (auto homing = projectile.Find<IHomingProjectileTargetProvider>()) {
    homing->Target = desiredTarget;
    homing->TargetPosition = desiredTargetPosition;
  }
  // The target's chest comes first, then the given point, then the hero's aim by hand. For other
  // owners without a target it stays empty.
  const auto aimedAt = desiredTarget           ? LineOfFire::ChestOf(desiredTarget->Object())
                       : desiredTargetPosition ? desiredTargetPosition
                                               : AimedByHand(*_character);
  // Normalizing keeps the speed independent of the length of the direction: (0, 0, 2) leaves at 30
  // by default, just as (0, 0, 1) does.
  projectile.ShootFromHand(Normalized(direction) * _projectileSpeed, aimedAt);

  _onShot({&projectile});
  // Comes after the launch and the handler of OnShot, so that handler has seen the projectile
  // before it strikes.
  if (_pointBlank) projectile.HitAtOnce(*_pointBlank, Tf().Forward());
  Shot.RaiseGuarded({&projectile});
}

void RangedWeapon::InitializeProjectile(Projectile& projectile) {
  InitializeProjectile(projectile, _data, _character, this, Slot(), _forPlayer || IsAlly());  // an AI may change sides
  if (_projectileGravityScale) projectile.GravityScale = *_projectileGravityScale;
}

void RangedWeapon::InitializeProjectile(Projectile& projectile, Ref<WeaponData> data, Ref<SceneObject> owner,
                                        Ref<Weapon> weapon, IEquipmentSlot* slot, bool forPlayer) {
  projectile.SetOwner(owner);
  projectile.Weapon = weapon;
  if (data) projectile.Damage = ProjectileDamage(*data, slot);
  projectile.Layers = GetLayers(forPlayer);
  // A monster's shot can strike another monster directly, but its splash leaves them out. For the
  // hero's side both masks are the same.
  projectile.SetSplashLayers(GetFoeLayers(forPlayer));
}

std::vector<DamagePair> RangedWeapon::ProjectileDamage(const WeaponData& data, IEquipmentSlot* slot) {
  auto damages = data.GetDamageReducedByDurability(slot ? slot->Item() : nullptr);
  std::erase_if(damages, [](const DamagePair& pair) { return pair.Type.IsNot(DamageType::Physical); });
  return damages;
}

LayerMask RangedWeapon::GetLayers(bool forPlayer) {
  return forPlayer ? GetFoeLayers(true) : ~Layers::Mask({"invulnerable-player"});
}

LayerMask RangedWeapon::GetFoeLayers(bool forPlayer) {
  const Faction side = forPlayer ? Faction::Humans : Faction::Monsters;
  // This is everything except the side's own allies and the invulnerable player, so layers without
  // characters stay in the mask as well.
  return ~(side.AllyCharacterLayersMask() | Layers::Mask({"invulnerable-player"}));
}

void RangedWeapon_Staff::ReinitializeDamages() {
  if (!Alive()) return;
  RangedWeapon::ReinitializeDamages();
  // Nobody waits for the load, so the staff keeps shooting the old template until the new one is
  // there.
  ChooseProjectile().Detach();
}

Task<> RangedWeapon_Staff::ChooseProjectile() {
  // Numbers the loads so that the latest wins. If request 2 starts while 1 is loading, 1 finds
  // that the numbers differ and drops its ball, even if it finishes last.
  const int request = ++_projectileRequest;
  for (const DamagePair& pair : ModifiedDamages()) {
    // Skips damage that isn't elemental, and also plain Elemental, which names no particular
    // element. If nothing is left, the template stays as it is.
    if (pair.Type.IsNot(DamageType::Elemental) || pair.Type == DamageType::Elemental) continue;
    const auto ball = co_await Assets::Load<Template>(BallOf(pair.Type)).ReleaseWith(Object()).Wait();
    if (Alive() && request == _projectileRequest) SetProjectileTemplate(ball->Get<Projectile>());
    co_return;
  }
}
