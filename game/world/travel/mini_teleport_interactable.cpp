#include "game/world/travel/mini_teleport_interactable.hpp"

#include "engine/particles/particle_system.hpp"
#include "engine/render/sprite.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/map/window_map.hpp"
#include "game/world/travel/debug_teleport_point.hpp"

REGISTER_TYPE(MiniTeleportInteractable);

namespace {
using Stone = MiniTeleportInteractable;
constexpr double StonePause = 0.5, CoolDown = 1;

MiniTeleport& Saved() { return Facade::Storage->CurrentCharacterStorage().Progress.MiniTeleport; }
}  // namespace

Task<> Stone::PlaceNew(Vec3 worldPosition) {
  Remove();
  Saved().Placed = true;
  Saved().Position = worldPosition;
  Facade::Player->Mover().Warp(Facade::Player->Tf().Position());
  return Respawn();
}

void Stone::Remove() {
  Saved().Placed = false;
  if (Facade::MiniTeleportInstance) Facade::MiniTeleportInstance->Object().Destroy();
}

Task<> Stone::Respawn() {
  if (Saved().Placed) co_await Assets::Spawn("mini-teleport", Place::At(Saved().Position));
}

void Stone::OnCreated() { Facade::MiniTeleportInstance = this; }

void Stone::OnFirstFrame() {
  _teleportationVfx->Stop();
  SoundManager::PlaySfx(Tf().Position(), _activationSfx);
  MapPins::Add(this);
}

Task<Ptr<Sprite>> Stone::IconProvider() { return AssetRef<Sprite>("MiniTeleportIcon").LoadSafe(); }

Task<> Stone::ShowMap() {
  _canInteract = false;
  Window_Map::OpenForTravel().Detach();
  co_await Wait::Seconds(CoolDown, this);
  _canInteract = true;
}

Task<> Stone::TravelHere() {
  if (co_await DebugTeleportPoint::TryTeleport(Tf().Position())) Remove();
}

Task<> Stone::TeleportTo(Vec3 position) {
  _teleportationVfx->Play();
  SoundManager::PlaySfx2D(_teleportationSfx1);
  co_await Wait::Seconds(StonePause, this);
  const Task<> journey = DebugTeleportPoint::Teleport(position);
  co_await Wait::Seconds(StonePause, this);
  SoundManager::PlaySfx2D(_teleportationSfx2);
  co_await journey;
}

void Stone::Describe(Fields& f) {
  f("activationSfx", _activationSfx);
  f("teleportationVfx", _teleportationVfx, Fill::Child);
  f("teleportationSfx1", _teleportationSfx1);
  f("teleportationSfx2", _teleportationSfx2);
}
