/*
 * Turns the hero's gold into a pile when he collapses, and gives it back when he picks the pile
 * up, is revived on the spot or travels to it from the map. DeathCache is the record, and the pile
 * in the scene only stands for it: PlaceNew writes the record before it spawns a pile, and Respawn
 * builds a pile from the record. The ways to get the gold back meet in RestoreCoins, where Pay
 * moves the coins from the record to the wallet in small steps.
 */
#include "game/world/props/dead_player_coins_interactable.hpp"

#include "engine/core/start_up.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/physics/physics.hpp"
#include "engine/render/sprite.hpp"
#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/effects/particles_attractor.hpp"
#include "game/player/hero/hero_hooks.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/player.hpp"
#include "game/props/moving_platform.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/world/travel/debug_teleport_point.hpp"

REGISTER_TYPE(DeadPlayerCoinsInteractable);
START_UP(ResetStatics, &DeadPlayerCoinsInteractable::ClearCache);
START_UP(BeforeFirstScene, [] {
  HeroHooks::Collapsed.Add([](Player& hero) { return DeadPlayerCoinsInteractable::PlaceNew(hero.Tf().Position()); });
  HeroHooks::RevivingOnTheSpot.Add(
      [](Player& hero) { return DeadPlayerCoinsInteractable::CancelDeathDrop(&hero.Interactor()); });
});

namespace {
using Pile = DeadPlayerCoinsInteractable;
constexpr float PayingStep = 0.1f;
constexpr double LingerSeconds = 2;
constexpr int FewestCoins = 5, MostCoins = 50;

std::vector<Ref<Pile>> instances;
Ref<Pile> spawnedOnDeath;

CharacterStorage& Hero() { return Facade::Storage->CurrentCharacterStorage(); }
// Amounts outside the range of an int are cut off: -5 becomes 0, and 3,000,000,000 becomes
// 2,147,483,647.
int WholeGold(Decimal amount) { return int(std::clamp<int64_t>(amount.ToWhole(), 0, INT32_MAX)); }

void CopyCache(const RestoreGoldCache& from, RestoreGoldCache& to) {
  to.Amount = from.Amount.Value();
  to.Position = from.Position;
  to.PositionUnknown = from.PositionUnknown;
}

Task<Ref<Pile>> SpawnPile(Vec3 position) {
  co_return (co_await Assets::Spawn("DeadPlayerCoinsDrop", Place::At(position)))->Find<Pile>();
}
}  // namespace

const std::vector<Ref<Pile>>& Pile::Instances() { return instances; }
void Pile::ClearCache() {
  instances.clear();
  spawnedOnDeath = nullptr;
}

void Pile::RemovePrev() {
  RestoreGoldCache& previous = Hero().DeathCache.PreviousGoldToRestore;
  previous.Amount.RestoreToDefaultValue();
  previous.Position.RestoreToDefaultValue();
  previous.PositionUnknown.RestoreToDefaultValue();
}

void Pile::RevertState() {
  CopyCache(Hero().DeathCache.PreviousGoldToRestore, Hero().DeathCache.CurrentGoldToRestore);
  RemovePrev();
}

Task<> Pile::PlaceNew(Vec3 worldPosition) {
  co_await Wait::NextFrame();
  // Must come before the record is copied and the wallet is read: Pay fills the wallet and, with
  // the last coin, closes the current record through RevertState. Piles that nobody is taking have
  // nothing unpaid, so Pay skips them.
  for (auto pile : instances) pile->Pay(pile->_unpaid);  // the rest of a pile that he was taking goes into the new one
  RestoreGoldCache& current = Hero().DeathCache.CurrentGoldToRestore;
  CopyCache(current, Hero().DeathCache.PreviousGoldToRestore);

  // An override comes first and is used up by this one death. Next comes the hero's last place on
  // the nav mesh. Without either, the place of death is stored and marked as unknown, so that
  // Respawn can replace it.
  auto safePlace = std::exchange(Facade::CurrentRestoreGoldPositionOverride, std::nullopt);
  if (!safePlace && Facade::Player) safePlace = Facade::Player->LastNavMeshPosition();
  auto& gold = Hero().Wallet[CurrencyType::Gold].Amount;
  // A hero without gold still leaves one coin. With 0, Respawn would skip the pile, and Pay would
  // return before it reached RevertState.
  const int count = std::max(WholeGold(gold.Value()), 1);
  current.Amount = count;
  current.Position = safePlace.value_or(worldPosition);
  current.PositionUnknown = !safePlace;
  // No wait lies between writing the record and emptying the wallet, so other code never sees the
  // gold in both.
  gold = 0;

  // This pile lies where the hero fell. The record may hold another place, and that is where
  // Respawn puts the pile after loading.
  spawnedOnDeath = co_await SpawnPile(worldPosition);
  spawnedOnDeath->Initialize(count);
}

Task<> Pile::Respawn(Vec3 safePosition) {
  RestoreGoldCache& current = Hero().DeathCache.CurrentGoldToRestore;
  if (current.Amount.Value() <= 0) co_return;
  if (current.PositionUnknown) {
    current.Position = safePosition;
    current.PositionUnknown = false;
  }

  auto pile = co_await SpawnPile(current.Position);
  pile->Initialize(WholeGold(current.Amount.Value()));
  for (auto particles : pile->FindAllBelow<ParticleSystem>()) {  // the coins have been lying there all along
    if (!particles->Main.Loop) continue;
    particles->Simulate(particles->Main.Duration, false);
    particles->Play(false);
  }
}

Task<> Pile::CancelDeathDrop(Ref<PlayerInteractor> interactor) {
  // Taken out of the static, so a second call can't restore the same pile.
  auto pile = std::exchange(spawnedOnDeath, nullptr);
  if (!pile) {
    RevertState();
    co_return;
  }
  // No RevertState is needed here, since the last Pay calls it.
  co_await pile->RestoreCoins(interactor);
}

void Pile::Initialize(int count) {
  _dropCoinsCount = count;
  // Limits only the number of particles: 3 coins show as 5 and 200 as 50, while the hero still
  // gets the exact sum.
  const auto shown = float(std::clamp(count, FewestCoins, MostCoins));
  _dropCoinsParticles->Emission.Bursts.at(0).Count = shown;
  for (auto particles : _idleParticles) particles->Emission.RateOverTime = shown;
}

Task<Ptr<Sprite>> Pile::IconProvider() { return AssetRef<Sprite>("Restore").LoadSafe(); }
Task<Ptr<Sprite>> Pile::MapPin::IconProvider() { return AssetRef<Sprite>("function_icon_coin").LoadSafe(); }

void Pile::Interact(IInteraction& interaction, PlayerInteractor& interactor) {
  if (&interaction == this) PickUp(&interactor).Detach();
}

Task<> Pile::PickUp(Ref<PlayerInteractor> interactor) {
  // Blocks a second pick-up while the animation plays. If it is interrupted before the hit, the
  // pile can be used again, unless another way of restoring has taken it meanwhile.
  _canInteract = false;
  if (co_await interactor->Player().Animator()->PlayLocked("Unarmed-Activate")->WaitForEvent("Hit"))
    co_await RestoreCoins(interactor);
  else
    _canInteract = !_isTaken;
}

Task<> Pile::TravelHere() {
  if (co_await DebugTeleportPoint::TryTeleport(_placedPosition) && Alive())
    RestoreCoins(&Facade::Player->Interactor()).Detach();
}

Task<> Pile::RestoreCoins(Ref<PlayerInteractor> interactor) {
  // The first caller takes the pile. The animation, the map and a revival may overlap, and without
  // this the sum would be paid out twice.
  if (std::exchange(_isTaken, true)) co_return;
  _canInteract = false;
  SoundManager::PlaySfx(_dropPoint->Position(), _receiveSfx);
  for (auto attractor : _attractors) {
    attractor->SetEnabled(true);
    attractor->AttractTo = &interactor->Player().CoinsAttractPoint();
  }
  co_await PayOut();
  _particles->Stop();
  // The delay gives the last particles time to fade after the payment is complete.
  Object().Destroy(LingerSeconds);
}

// Takes about a second, whatever the sum. If the pile is destroyed earlier, the rest is paid at once.
Task<> Pile::PayOut() {
  _unpaid = _dropCoinsCount;
  const Finally payTheRest{[&] { Pay(_unpaid); }};
  for (float accumulated = 0; _unpaid > 0;) {
    co_await Wait::Seconds(PayingStep, this);
    // With 150 coins each step adds 15, so ten steps pay them all. With 3 coins each step adds
    // 0.3: the fourth reaches 1.2, pays one coin and carries 0.2 over.
    accumulated += PayingStep * float(_dropCoinsCount);
    if (accumulated < 1) continue;
    // Rounding may go up, so the sum is capped by what is left. The difference stays in
    // accumulated, which may drop below zero, and evens out in later steps.
    const int coins = std::min(RoundToInt(accumulated), _unpaid);
    Pay(coins);
    accumulated -= float(coins);
  }
}

// Takes the coins out of the saved pile as it pays them, so that no gold is lost or doubled if the game ends meanwhile.
void Pile::Pay(int coins) {
  if (coins == 0) return;
  Hero().Wallet[CurrencyType::Gold].Amount += coins;
  Hero().DeathCache.CurrentGoldToRestore.Amount -= coins;
  _unpaid -= coins;
  // The record is used up, so the previous one takes its place. After a revival on the spot that
  // can be the gold of an earlier death; once RemovePrev has run, it is empty.
  if (_unpaid == 0) RevertState();
}

void Pile::OnCreated() {
  // The fixed point from which OnLateFrame searches for ground, whatever height the pile is moved
  // to later.
  _placedPosition = Tf().Position();
  _groundMask = Layers::Mask({"Default"});
  for (auto attractor : _attractors)
    attractor->DissolvedThisFrame.Add(this, [this, attractor](int) {
      if (attractor->AttractTo) SoundManager::PlaySfx(attractor->AttractTo->Position(), _dissolveSfx);
    });
}

void Pile::OnFirstFrame() {
  SoundManager::PlaySfx(_dropPoint->Position(), _appearSfx);
  instances.push_back(this);
  MapPins::Add(&_pin);
}

// In every frame, since the ground below may be streamed in later.
void Pile::OnLateFrame() {
  // Once a platform is found, the search ends and the pile keeps its place in the platform's own
  // space, so it also follows turns.
  if (_platform) {
    Tf().SetPosition(_platform->ToWorld(_platformOffset));
    return;
  }
  // By default the sweep starts 0.5 above the placed point and goes 2 down, so it finds ground
  // that is slightly higher as well as lower. Starting from the pile's current position instead
  // would let it creep downwards.
  const auto ground = Physics::Sweep(Shape::Sphere(_groundSearchRadius), _placedPosition + Vec3::Up * _groundSearchUp,
                                     -Vec3::Up, _groundSearchUp + _groundSearchDown, _groundMask, Triggers::Ignore);
  if (!ground) return;
  // Only the height comes from the ground; the sphere may touch it a little to the side.
  const Vec3 onGround{_placedPosition.X, ground->Point.Y, _placedPosition.Z};
  if (onGround != Tf().Position()) Tf().SetPosition(onGround);
  if (auto platform = ground->Collider->FindAbove<MovingPlatform>()) {
    _platform = &platform->Tf();
    _platformOffset = _platform->ToLocal(onGround);
  }
}

void Pile::OnDestroyed() {
  std::erase(instances, Ref<Pile>(this));
  MapPins::Remove(&_pin);
}

void Pile::Describe(Fields& f) {
  f("particles", _particles, Fill::Child);
  f("dropCoinsParticles", _dropCoinsParticles, Fill::Required);
  f("idleParticles", _idleParticles);
  f("attractors", _attractors, Fill::Child);
  f("dropPoint", _dropPoint, Fill::Required);
  f("appearSfx", _appearSfx);
  f("receiveSfx", _receiveSfx);
  f("dissolveSfx", _dissolveSfx);
  f("groundSearchUp", _groundSearchUp);
  f("groundSearchDown", _groundSearchDown);
  f("groundSearchRadius", _groundSearchRadius);
}
