/*
 * Surrounds an order's chest with guards, a camp or clutter, and keeps it locked while its guards
 * live. Guard rolls a plan from the order and the spot, and Create builds the object and starts
 * Begin, which locks the chest first and spawns the layout and the guards later. Each attempt to
 * open the chest runs ValidateInternal, which also catches up on deaths that were missed. Once the
 * lock opens, OnUnlocked removes the mark and records a persistent spot as cleared.
 */
#include "game/economy/order_spots/merchant_order_chest_guards.hpp"

#include "engine/core/start_up.hpp"
#include "engine/data/types.hpp"
#include "engine/scene/scene.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/health/health.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/dungeons/logic/rooms/order_chest_guards.hpp"
#include "game/dungeons/spawns/dungeon_enemy_setting.hpp"
#include "game/economy/chests/loot_chest.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(MerchantOrderChestGuards);
START_UP(ResetStatics, [] {
  MerchantOrderChestGuards::CampsEverywhere = false;
  OrderChestGuards::DebugForce = {};
});

static constexpr const char* IndicatorAddress = "vfx-quest-item";

// Setting it up

std::string MerchantOrderChestGuards::ClearedKey(std::string_view orderGuid, const ::Guid& spotGuid) {
  // This is a key in the saved object states, so with another format the spots cleared so far
  // would be guarded again. It holds both GUIDs, which keeps apart different orders at one spot.
  return fmt::format("{}/{}/guards", spotGuid.ToString(), orderGuid);
}

MerchantOrderChestGuards::Plan MerchantOrderChestGuards::Roll(const Spot& spot,
                                                              const MerchantOrderGuardSettings& settings) {
  // This skips the spot's CampAllowed as well as the chances.
  if (CampsEverywhere) return {.Guarded = true, .Camp = true};
  const std::string at = spot.SpotGuid.ToString();
  const auto rolls = [&](std::string_view purpose, float chance) {
    // Each purpose has its own text, so that the camp and the clutter don't share a roll. With a
    // chance of 0.5, a roll of 0.3 succeeds and one of 0.5 fails.
    return OrderChestGuards::Unit(spot.OrderGuid, at, purpose) < chance;
  };
  Plan plan{.Guarded = OrderChestGuards::Guarded(spot.OrderGuid, at, settings.Chance)};
  plan.Camp = plan.Guarded && spot.CampAllowed && rolls("order-chest-camp-roll", settings.CampChance);
  // Clutter doesn't depend on guards, so an unguarded chest can have it too, but a camp rules it
  // out.
  plan.Clutter = !plan.Camp && rolls("order-chest-clutter-roll", settings.ClutterChance);
  return plan;
}

void MerchantOrderChestGuards::Guard(LootChest& chest, const Spot& spot) {
  const Location* location = MerchantOrderGuardsData::For(spot.LocationName);
  // A chest that was opened on an earlier visit gets neither guards nor scenery.
  if (chest.IsOpened() || !location || !location->CanGuard()) return;
  const Plan plan = Roll(spot, *location->Settings);
  if (!plan.Guarded && !plan.Clutter) return;
  Create(chest.Tf().Parent(), *chest.Object().InScene(), chest.Tf().Position(), *location, &chest, spot, plan);
}

void MerchantOrderChestGuards::Create(Transform* parent, Scene& scene, Vec3 position, const Location& location,
                                      LootChest* chest, const Spot& spot, Plan plan) {
  SceneObject& object =
      scene.Create(fmt::format("[order chest {}] {}", plan.Guarded ? "guards" : "clutter", spot.LocationName), parent);
  object.Tf().SetPose(position, {});
  DungeonEnemySetting::SetWorldScale(object.Tf(), Vec3::One);
  auto& guards = object.Add<MerchantOrderChestGuards>();
  // Begin reads these fields, so they have to be set before it starts.
  guards._location = &location;
  guards._chest = chest;
  guards._spot = spot;
  guards._center = position;
  guards.Begin(plan).Detach();
}

Task<> MerchantOrderChestGuards::Begin(Plan plan) {
  // This runs on each way out of the coroutine, also when no ground is found, so that listeners of
  // Updated hear of it in any case.
  const Finally tell{[&] {
    if (Alive()) Updated.RaiseGuarded();
  }};
  const MerchantOrderGuardSettings& settings = *_location->Settings;
  const int count =
      OrderChestGuards::Count(_spot.OrderGuid, _spot.SpotGuid.ToString(), settings.MinGuards, settings.MaxGuards);
  // A spot cleared earlier gets no lock, and so neither a mark nor guards, but its camp is still
  // set up.
  if (plan.Guarded)
    if (const auto cleared = Cleared(); !cleared || !*cleared) Lock(count);
  if (IsLocked() && _chest && settings.MarkChest) {
    _chestIndicator = co_await Assets::Spawn(IndicatorAddress, Place::Under(_chest->Tf()));
    if (_chestIndicator && !IsLocked()) _chestIndicator->Destroy();  // unlocked before its mark had loaded
  }

  if (!Alive() || !co_await WaitForGround()) co_return;
  if (plan.Camp) co_await SpawnLayout(settings.Camp.Key(), "order-chest-camp");
  if (plan.Clutter) co_await SpawnLayout(settings.Clutter.Key(), "order-chest-clutter");
  // The lock is checked again because it may have been forced open while the ground and the
  // layouts were loading.
  if (Alive() && IsLocked()) SpawnGuards(count);
}

Ref<IObservableProperty<bool>> MerchantOrderChestGuards::Cleared() const {
  if (!_spot.Persistent) return nullptr;
  auto& states = Facade::Storage->CurrentCharacterStorage().Progress.MerchantOrdersQuests().ObjectStates;
  return &states[ClearedKey(_spot.OrderGuid, _spot.SpotGuid)].State;
}

void MerchantOrderChestGuards::Lock(int guards) {
  _lock.emplace(guards);
  _lock->Unlocked = Callback<void()>(this, &MerchantOrderChestGuards::OnUnlocked);
  if (_chest) _chest->InteractionValidators().Add(this);
}

Task<> MerchantOrderChestGuards::SpawnLayout(std::string address, std::string purpose) {
  if (address.empty()) co_return;
  // The roll is a share of a full turn: 0.25 turns the layout by 90 degrees. It faces the same way
  // on each visit, as the order and the spot don't change.
  const double turn = OrderChestGuards::Unit(_spot.OrderGuid, _spot.SpotGuid.ToString(), purpose);
  co_await Assets::Spawn(address, Place::At(_center, Quat::Euler({0, float(turn) * 360, 0}), &Tf()));
}

// The lock

Task<std::optional<GatesInteractionValidatorBase::ValidationMetaData>> MerchantOrderChestGuards::ValidateInternal(
    Ref<PlayerInteractor>) {
  constexpr double SpawnGraceSeconds = 5;
  CountMissedDeaths();
  // Guards get five seconds to appear after the navigation mesh was found. Without a mesh there is
  // no such grace.
  const bool isLate = !_navMeshFoundAt || Time::Now() - *_navMeshFoundAt > SpawnGraceSeconds;
  // If no guard lives by then, the lock is opened by force, or a chest whose guards couldn't be
  // spawned would stay shut for good.
  if (IsLocked() && _lock->Alive() == 0 && isLate) _lock->ForceUnlock();
  if (!IsLocked()) co_return std::nullopt;
  co_return ValidationMetaData{LocString("Master", "Defeat Nearby Enemies First")};
}

void MerchantOrderChestGuards::CountMissedDeaths() {
  // A guard whose object is gone counts as dead, or the lock would wait for a death that can't
  // come any more. The same guard may be reported again at the next attempt, so OnGuardDied must
  // bear repeated calls.
  for (size_t i = 0; i < _guards.size(); ++i)
    if (!_guards[i].Guard || !_guards[i].Guard->IsAlive()) OnGuardDied(i);
}

// If no guard could come, the spot doesn't count as cleared: the next visit rolls the same again.
void MerchantOrderChestGuards::OnUnlocked() {
  if (_chestIndicator) _chestIndicator->Destroy();
  if (!_guards.empty()) {
    if (const auto cleared = Cleared()) *cleared = true;
    SoundManager::PlaySfx(std::string("AudioEffect-quest-updated"), _chest ? _chest->Tf().Position() : _center)
        .Detach();
  }
  Updated.RaiseGuarded();
}

Task<> MerchantOrderChestGuards::MarkGuard(Ref<Health> guard) {
  const Ref<SceneObject> mark = co_await Assets::Spawn(IndicatorAddress, Place::Under(guard->Tf()));
  if (!mark) co_return;
  // The guard may have died while the mark was loading. Its death has then been raised already,
  // and a handler added now would leave the mark standing.
  if (guard->IsAlive())
    guard->Death.Add(mark.Get(), [mark](const auto&) { mark->Destroy(); });
  else
    mark->Destroy();
}

// For developers

void MerchantOrderChestGuards::SpawnForDebugging(const std::string& name, Plan plan) {
  const Location* location = MerchantOrderGuardsData::For(name);
  if (!location || !location->CanGuard()) throw std::invalid_argument("nobody guards chests at " + name);
  const Transform& hero = Facade::Player->Tf();
  // New GUIDs give new rolls for the number of guards and the turn of the layout. The last value
  // makes the spot not persistent, so Cleared() returns null and nothing is saved.
  const Spot spot{name, ::Guid::New().ToString(), ::Guid::New(), true, false};
  Create(nullptr, *Facade::Player->Object().InScene(), hero.Position() + hero.Forward() * 5, *location, nullptr, spot,
         plan);
}

void MerchantOrderChestGuards::SpawnCamp(std::string location) {
  SpawnForDebugging(location, {.Guarded = true, .Camp = true});
}
void MerchantOrderChestGuards::SpawnClutter(std::string location) { SpawnForDebugging(location, {.Clutter = true}); }

int MerchantOrderChestGuards::KillGuards() {
  int killed = 0;
  for (auto guards : Scenes::FindAll<MerchantOrderChestGuards>())
    for (auto& [guard, post, isCounted] : guards->_guards)
      if (guard && guard->IsAlive()) {
        guard->Kill();
        ++killed;
      }
  return killed;
}
