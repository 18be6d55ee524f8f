/*
 * Ties the hero's components and his parts to the life of the scene object. The constructor makes
 * an empty Parts; OnCreated fills most of it, while the status part waits until something first
 * needs it. Revival, respawning, stun and set bonuses are passed on to those parts. OnFrame
 * follows the hero's position for the part that remembers where he stood, and records the map
 * cells he enters in story mode.
 */
#include "game/player/player.hpp"

#include "engine/render/sprite.hpp"
#include "game/combat/health/mana.hpp"
#include "game/enemies/framework/footprints/creature_foot_prints.hpp"
#include "game/player/hero/parts.hpp"
#include "game/player/stats/player_mana.hpp"
#include "game/player/steps/foot_prints.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(Player);

namespace {
constexpr float FirstRevealDelay = 1;

bool InStoryMode() { return Facade::GameMode.Id() == Facade::StoryMode.Id(); }

// Makes the part on first use and returns the same one afterwards. The cast lets const accessors
// do this, so the Player itself must not be a const object.
template <class T> T& Made(std::unique_ptr<T>& part, const Player& player) {
  if (!part) part = std::make_unique<T>(const_cast<Player&>(player));
  return *part;
}
}  // namespace

Player::Player() : _parts(std::make_unique<Parts>()) {}
// Defined here because destroying the unique_ptr needs the complete Parts, which the header only
// declares.
Player::~Player() = default;

void Player::Describe(Fields& f) {
  CharacterBase::Describe(f);
  f("isMenuPlayer", _isMenuPlayer);
  f("attacker", _attacker, Fill::Self);
  f("blocker", _blocker, Fill::Self);
  f("exhaustion", _exhaustion, Fill::Self);
  f("skills", _skills, Fill::Self);
  f("stats", _stats, Fill::Self);
  f("playerEquipment", _playerEquipment, Fill::Self);
  f("potions", _potions, Fill::Self);
  f("interactor", _interactor, Fill::Child);
  f("targetFinder", _targetFinder, Fill::Child);
  f("input", _input, Fill::Self);
  f("mover", _mover, Fill::Self);
  f("footSteps", _footSteps, Fill::Self);
  f("stamina", _stamina, Fill::Self);
  f("mana", _mana, Fill::Self);
  f("energyShield", _energyShield, Fill::Self);
  f("energyShieldOverflow", _energyShieldOverflow, Fill::Self);
  f("poisonHealth", _poisonHealth, Fill::Self);
  f("rigidBody", _body, Fill::Self);
  f("collider", _collider, Fill::Self);
  f("coinsAttractPoint", _coinsAttractPoint, Fill::Required);
  f("cameraImpulse", _cameraImpulse, Fill::Self);
  f("cameraFollowGroup", _cameraFollowGroup, Fill::Child);
  f("getHitSfx", _getHitSfxRef);
  f("lifeLeechHitSfx", _lifeLeechHitRef);
  f("respawnSfx", _respawnSfxRef);
  f("defeatSfx", _defeatSfxRef);
  f("deathSfx", _deathSfxRef);
  f("stunSfx", _stunSfxRef);
}

// DamageTaken and Death call the handlers of the parts in the order in which the parts are made here.
void Player::OnCreated() {
  CharacterBase::OnCreated();
  Parts& parts = *_parts;
  parts.GoldAchievements = std::make_unique<GoldAchievementObserver>(*this, Facade::Storage->CurrentCharacterStorage());
  MapPins::Add(this);
  // A menu hero never becomes Facade::Player, and as _spawnedInWorld stays false he reveals no map
  // fog.
  if (!_isMenuPlayer) {
    Facade::Player = this;
    _spawnedInWorld = InStoryMode();
    Object().FindOrAdd<FootPrints>();
    CreatureFootPrints::EnsureIn(*Object().InScene());
  }
  Made(parts.DamageGuards, *this);
  // Added between DamageGuards and Life, so that statuses end before any handler that Life adds
  // for the death. The part is looked up when he dies, as it may not exist yet.
  _health->Death.Add(this, [this](const DamageTakenEventArgs&) { Made(_parts->Statuses, *this).Stop(); });
  Made(parts.Life, *this);
  Made(parts.HitReactions, *this);
  Made(parts.SelfDamage, *this);
  Made(parts.UniqueMechanics, *this);
  Made(parts.EquipmentSets, *this);
  RevealFirstMapFog().Detach();
}

void Player::OnEnabled() {
  CharacterBase::OnEnabled();
  _parts->Life->Places.Pause();
}

void Player::OnFrame() {
  _parts->Life->Places.Follow(Tf().Position());
  if (RevealsMapFog() && FogOfWarV3::WorldToCellPosition(Tf().Position()) != _lastPosition) RevealMapFog();
}

void Player::OnDestroyed() {
  // Another hero may have registered himself by now; his entry must stay.
  if (Facade::Player.Get() == this) Facade::Player = nullptr;
  // Tests the pointer instead of calling Made, which would create the part during destruction.
  if (_parts->Statuses) _parts->Statuses->Silence();
  MapPins::Remove(this);
}

// If this is called before OnCreated, Made finds the same part there and doesn't make a second
// one.
PlayerEquipmentSets& Player::EquipmentSets() const { return Made(_parts->EquipmentSets, *this); }
PlayerUniqueMechanics& Player::UniqueMechanics() const { return Made(_parts->UniqueMechanics, *this); }
PlayerMana Player::Mana() { return {this, _mana}; }

void Player::CollectSetBonuses(ModificationList& bonuses, std::vector<Ref<EquipmentSetData>>* sets) const {
  EquipmentSets().CollectModifications(bonuses, sets);
}

ADot& Player::Stunable() { return Made(_parts->Statuses, *this).Stun; }
ADot& Player::Fatigueable() { return Made(_parts->Statuses, *this).Fatigue; }
// Asking doesn't create the part: without one, nothing has stunned him yet.
bool Player::IsStunned() const { return _parts->Statuses && _parts->Statuses->Stun.IsActive(); }

std::optional<Vec3> Player::LastNavMeshPosition() const {
  return _parts->Life ? _parts->Life->Places.Last() : std::nullopt;
}
bool Player::WouldPlayOrdinaryHitReaction(const DamageTakenEventArgs& args) const {
  return _parts->HitReactions->WouldFlinch(args);
}

void Player::Revive() { _parts->Life->Revive().Detach(); }
void Player::RespawnOnFountain() { _parts->Life->Respawn(true).Detach(); }
void Player::RespawnIdle() { _parts->Life->Respawn(false).Detach(); }

Task<Ptr<Sprite>> Player::IconProvider() { return AssetRef<Sprite>("PlayerIcon").LoadSafe(); }

// The mode is checked again on each call, because it can change after he was spawned.
bool Player::RevealsMapFog() const { return _spawnedInWorld && InStoryMode(); }

// OnFrame reacts only to a change of cell, so a hero who starts in the cell that _lastPosition
// holds initially would not reveal it. This call reveals it regardless, and may raise
// MapCellVisited again for a cell already recorded.
Task<> Player::RevealFirstMapFog() {
  co_await Wait::Seconds(FirstRevealDelay, this);
  if (RevealsMapFog()) RevealMapFog();
}

void Player::RevealMapFog() {
  // Stored first, so that OnFrame finds no difference until he enters another cell.
  _lastPosition = FogOfWarV3::WorldToCellPosition(Tf().Position());
  Facade::Storage->CurrentCharacterStorage().Progress.Map.FogOfWarV3.AddCellPosition(_lastPosition);
  MapCellVisited.RaiseGuarded(_lastPosition);
}
