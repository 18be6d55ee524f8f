/*
 * Plays the departure effects around a journey and keeps the object among the map pins from its
 * first frame until it is destroyed. Travel by name is turned into a position and then takes the
 * same path as travel by position.
 */
#include "game/world/travel/teleport_source.hpp"

#include "engine/particles/particle_system.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/ui/windows/map/window_map.hpp"
#include "game/world/travel/debug_teleport_point.hpp"

Vec3 TeleportSource::WorldPosition() const { return Tf().Position(); }

void TeleportSource::OnFirstFrame() {
  // The particles stay off until TeleportTo plays them.
  _teleportationVfx->Stop();
  MapPins::Add(this);
}

void TeleportSource::ShowTeleportsOnMap() { Window_Map::OpenForTravel().Detach(); }
void TeleportSource::PlayActivationSound() const { SoundManager::PlaySfx(Tf().Position(), _activationSfx); }

Task<> TeleportSource::TeleportTo(std::string_view teleportName) {
  return TeleportTo(DebugTeleportPoint::Get(teleportName)->Tf().Position());
}

Task<> TeleportSource::TeleportTo(Vec3 position) {
  constexpr double Pause = 0.5;
  _teleportationVfx->Play();
  if (_departsInPlace)
    SoundManager::PlaySfx(Tf().Position(), _teleportationSfx1);
  else
    SoundManager::PlaySfx2D(_teleportationSfx1);
  co_await Wait::Seconds(Pause, this);
  // The task is kept and awaited last, so the second sound comes after the two pauses, 1 s after
  // the first, and doesn't wait for the journey's end.
  const Task<> journey = DebugTeleportPoint::Teleport(position);
  co_await Wait::Seconds(Pause, this);
  SoundManager::PlaySfx2D(_teleportationSfx2);
  co_await journey;
}

void TeleportSource::Describe(Fields& f) {
  f("activationSfx", _activationSfx);
  f("teleportationVfx", _teleportationVfx, Fill::Child);
  f("teleportationSfx1", _teleportationSfx1);
  f("teleportationSfx2", _teleportationSfx2);
}
