/*
 * Tracks which masks still stand, and from that decides who rises again and which wave comes.
 * Breaking the last mask doesn't solve the hall: IsSolved only turns true through Solve.
 */
#include "game/dungeons/logic/rooms/echoes/echoes_chorus.hpp"

#include <algorithm>

#include "game/dungeons/logic/rooms/echoes/echoes_portals.hpp"
#include "game/dungeons/logic/run/resurrection_state.hpp"

bool EchoesChorus::InCircle(Vec3 death, Vec3 mask) {
  return std::abs(death.Y - mask.Y) <= Height && LengthSquared(Flat(death - mask)) <= Radius * Radius;
}

int EchoesChorus::MaskHitPoints(int floor) { return 2 * ResurrectionState::UrnHitPoints(floor); }

EchoesChorus::EchoesChorus(int masks, int floor) : _broken(size_t(std::max(masks, 0)), false), _floor(floor) {}

int EchoesChorus::Broken() const { return int(std::ranges::count(_broken, true)); }

bool EchoesChorus::Echoes(Vec3 death, std::span<const Vec3> masks) const {
  for (int i = 0; Vec3 mask : masks)
    if (IsStanding(i++) && InCircle(death, mask)) return true;
  return false;
}

// The mask that completes the hall calls nothing, so with two masks only the first calls a wave.
int EchoesChorus::PortalWave() const { return AllBroken() ? -1 : EchoesPortals::WaveAfter(Broken(), _floor); }

bool EchoesChorus::Break(int mask) {
  if (!IsStanding(mask)) return false;
  _broken[size_t(mask)] = true;
  return true;
}

void EchoesChorus::Solve() {
  _broken.assign(_broken.size(), true);
  _isSolved = true;
}
