/*
 * Brings the hero into the open world in two stages. CreateHero loads the root scenes, picks the
 * place, streams its surroundings and creates the hero; WakeHero then places him, ends the pause
 * and respawns him. Whether there is a return point from a dungeon is decided once, in CreateHero,
 * and governs loading, placing and respawning alike. The scene handlers collected on the way go to
 * the caller as one combined handler.
 */
#include "game/app/gameplay/story_mode_launcher.hpp"

#include "engine/core/task_groups.hpp"
#include "engine/navigation/nav.hpp"
#include "engine/physics/physics.hpp"
#include "engine/scene/scene.hpp"
#include "game/app/gameplay/gameplay.hpp"
#include "game/app/streaming/content_pack_gates.hpp"
#include "game/app/streaming/world_streaming_trigger.hpp"
#include "game/combat/health/health.hpp"
#include "game/core/pause_stack.hpp"
#include "game/dungeons/launcher/dungeon_return.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/items/equipment/heal_potion_data.hpp"
#include "game/mechanics/powers/rings/styx.hpp"
#include "game/player/input/player_input.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/world/props/dead_player_coins_interactable.hpp"
#include "game/world/props/default_player_spawn_point.hpp"
#include "game/world/travel/mini_teleport_interactable.hpp"
#include "game/world/travel/revive_fountain.hpp"
#include "game/world/travel/revive_fountain_point.hpp"

using SceneHandler = WorldStreamer::SceneHandler;

static CharacterStorage& Hero() { return Facade::Storage->CurrentCharacterStorage(); }

// One spawn of the hero. Its steps throw Cancelled once the token is cancelled.
class StoryModeLauncher::Spawn : public Shared {
 public:
  Spawn(StoryModeLauncher& launcher, CancelToken token) : _launcher(&launcher), _token(token) {}

  Task<Ptr<SceneHandler>> Run(AssetRef<Template> player) {
    if (!co_await CreateHero(player).Quiet()) {
      // The caller gets null and couldn't release these handlers, so they are disposed here.
      for (auto& handler : _acquired) handler->Dispose();
      co_return nullptr;
    }
    if (!co_await WakeHero().Quiet()) co_return nullptr;
    co_return SceneHandler::Combine(_acquired);
  }

 private:
  void StopIfCancelled() const {
    if (_token.Cancelled()) throw Cancelled{};
  }

  Task<> CreateHero(AssetRef<Template> player) {
    _spawnPoint = Facade::DefaultPlayerSpawnPoint->Tf().Position();
    co_await Assets::LoadScene(WorldStreamingTrigger::RootScene, SceneMode::Added).Wait();
    for (auto& scene : WorldStreamingTrigger::ScenesWith(WorldStreamingTrigger::RootScene))
      co_await Assets::LoadScene(scene.Key(), SceneMode::Added).Wait();
    StopIfCancelled();

    _returnPoint = DungeonReturn::TryGetThisLaunch();
    // Also true for a new hero without a fountain: it says only that there is no return point.
    _launcher->_spawnedAtFountain = !_returnPoint;
    _position = _returnPoint ? Vec3{_returnPoint->X, _returnPoint->Y, _returnPoint->Z} : _saved->Position.Value();
    co_await Assets::UnloadUnused();
    StopIfCancelled();
    // Has to come after the scenes that bring the triggers and before LoadAround asks for handlers
    // at a position.
    co_await ForceUpdatePhysics();
    StopIfCancelled();
    co_await (_returnPoint ? LoadAroundReturnPoint() : LoadAroundFountain());

    const auto hero = co_await Assets::Spawn(player.Key(), Place::At(_position));
    // The token may be cancelled while the hero is being created. He exists by then, so he is
    // destroyed before the throw, and the spawn isn't counted.
    if (_token.Cancelled()) hero->Destroy();
    StopIfCancelled();
    Hero().Progress.Player.TotalSpawnCount += 1;
  }

  Task<bool> LoadAround(Vec3 position) {  // returns whether any scene is streamed there
    const auto handler = co_await WorldStreamingTrigger::AcquireHandlers(position);
    // Stored before the next wait, so that Run can dispose the handler if the spawn is cancelled
    // during it.
    if (handler) _acquired.push_back(handler);
    co_await Wait::NextFrame(_token);
    co_await WorldStreamer::WaitForLoading();
    StopIfCancelled();
    co_return bool(handler);
  }

  Task<> LoadAroundReturnPoint() {
    constexpr float Reach = 2;
    // If nothing is streamed at the return point, the assignment in the argument moves the hero to
    // the default spawn point and loads that instead.
    if (!co_await LoadAround(_position)) co_await LoadAround(_position = _spawnPoint);
    // Looks for walkable ground within 2 units. If there is none, the position stays.
    _position = Nav::Nearest(_position, Reach).value_or(_position);
    // The hero doesn't appear at this fountain, but PlaceHero still activates it.
    _fountain = ReviveFountain::WithGuid(_saved->Fountain);
  }

  Task<> LoadAroundFountain() {
    const bool isOnDevice = co_await ContentPackGates::StartAsync(_saved->Fountain, _position);
    StopIfCancelled();
    if (!isOnDevice) MoveToDefaultFountain();
    const bool anyLoaded = co_await LoadAround(_position);
    if (!anyLoaded) co_await LoadAround(_spawnPoint);
    _fountain = ReviveFountain::WithGuid(_saved->Fountain);

    // A new hero has no saved fountain and a saved position within 0.00001 of the origin, as the
    // squared length is compared with 1e-10.
    const bool isNewHero = !_saved->Fountain.HasValue() && LengthSquared(_saved->Position.Value()) < 1e-10f;
    if (!_fountain && !isNewHero) {
      MoveToDefaultFountain();
      co_await LoadAround(_position);
      _fountain = ReviveFountain::WithGuid(_saved->Fountain);
    }
    // Past this line no fountain was found, not even the default one if it was tried, so the
    // default spawn point is used.
    if (_fountain) co_return;
    _position = _spawnPoint;
    // If nothing was loaded at first, the surroundings of the spawn point have already been
    // requested above.
    if (anyLoaded) co_await LoadAround(_spawnPoint);
  }

  // Changes the save too, because the fountain is afterwards looked up by the saved GUID.
  void MoveToDefaultFountain() {
    _saved->Fountain = _launcher->DefaultFountain->Guid();
    _saved->Position = _position = _launcher->DefaultFountain->Tf().Position();
  }

  Task<> WakeHero() {
    constexpr double Settling = 0.5, LongestSpawning = 5;
    co_await Wait::NextFrame(_token);
    PlaceHero(*Facade::Player);
    // Measured in real time, since the game is still paused and is released only on the next line.
    co_await Wait::Seconds(Settling, _token, Clock::Real);
    PauseStack::ForceRestoreAndUnpause();
    co_await AnsweredWithin(AsyncObjectSpawner::WhenSpawned(), LongestSpawning, Clock::Real);
    StopIfCancelled();

    Player& hero = *Facade::Player;
    if (_returnPoint) {
      // Cleared only now, so that a spawn cancelled earlier leaves the return point for the next
      // attempt.
      DungeonReturn::Clear();
      hero.RespawnIdle();
      _launcher->ReturnedFromDungeon.RaiseGuarded();
    } else {
      hero.RespawnOnFountain();
    }
    MiniTeleportInteractable::Respawn().Detach();
    const Vec3 here = hero.Tf().Position();
    // The coins lie at the fountain's spawn point farthest from the hero. After a dungeon, or
    // without a fountain, they lie where he stands.
    DeadPlayerCoinsInteractable::Respawn(!_returnPoint && _fountain ? _fountain->FarthestSpawnPoint(here) : here)
        .Detach();
    RefillPotion();
    UM_Styx::RefillAll();
  }

  void PlaceHero(Player& hero) {
    hero.Input().SetEnabled(false);  // until the end of his respawn
    GiveFountainAtDeath(hero);
    if (_fountain) _fountain->Activate();
    // The fountain chooses the exact spot itself, so _position serves only the other cases.
    if (_fountain && !_returnPoint) {
      _fountain->PlacePlayer(&hero.Mover());
      return;
    }
    hero.Mover().Warp(_position);
    if (_returnPoint) hero.Tf().SetRotation(Quat::Euler(0, _returnPoint->YawDegrees, 0));
  }

  void GiveFountainAtDeath(Player& hero) {  // a hero who dies without a fountain gets the default one
    const Ref<ReviveFountainPoint> fallback = _launcher->DefaultFountain;
    // The GUID and position are copied now, so the handler needs no fountain object at the time of
    // death. Whether the hero has a fountain is tested only then, as he may have found one since
    // the spawn.
    hero.Health()->Death.Add(&hero, [saved = _saved, guid = fallback->Guid(),
                                     position = fallback->Tf().Position()](const DamageTakenEventArgs&) {
      if (saved->Fountain.HasValue()) return;
      saved->Fountain = guid;
      saved->Position = position;
    });
  }

  Ref<StoryModeLauncher> _launcher;
  CancelToken _token;
  // Points into the save itself, so writing through it changes the hero's progress at once.
  Ref<ActiveFountain> _saved = &Hero().Progress.ActiveFountain;
  Vec3 _spawnPoint, _position;
  std::optional<DungeonReturnPoint> _returnPoint;
  Ref<ReviveFountain> _fountain;
  std::vector<Ptr<SceneHandler>> _acquired;
};

Task<Ptr<SceneHandler>> StoryModeLauncher::SpawnPlayer(AssetRef<Template> player, CancelToken token) {
  // This pointer keeps the object alive while Run is suspended, so the task must be awaited here
  // and not merely returned.
  const auto spawn = Make<Spawn>(*this, token);
  co_return co_await spawn->Run(player);
}

Task<> StoryModeLauncher::Enter() {
  Facade::GameMode = this;
  return Gameplay::RespawnPlayerAsync("story-enter");
}

Task<> StoryModeLauncher::ForceUpdatePhysics() {  // new triggers need a physics step, and the game is paused
  co_await Wait::NextFrame();
  Physics::Step(0.01f);
  co_await Wait::NextFrame();
}

void StoryModeLauncher::RefillPotion() {
  Inventory& inventory = Hero().Inventory;
  // The equipped potion is recognised by its address, so a second one of the same kind is emptied.
  // With nothing equipped, all heal potions are emptied.
  const InventoryItemEquipment* atHand = inventory.Slots.Potion().GetEquippedItem();
  for (auto& item : inventory.Equipment.Items())
    if (&item == atHand)
      item.Capacity = 1;
    else if (Facade::TryGetItem<HealPotionData>(item.DataGuid.Value()))
      item.Capacity = 0;
}
