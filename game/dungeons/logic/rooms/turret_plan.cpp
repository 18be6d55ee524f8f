/*
 * Computes what a turret does from its roll and the time since it woke, and stores nothing between
 * calls. PhaseAt, VolleysFiredBy and HeadYaw divide time by the same cycle, so head, phase and
 * volley count stay in step. HeadYaw also needs the volleys fired and the yaw from before the
 * turret woke, which the caller has to keep.
 */
#include "game/dungeons/logic/rooms/turret_plan.hpp"

#include <cmath>

#include "game/dungeons/logic/dungeon_rolls.hpp"

namespace {

using enum DungeonElement;
constexpr std::array Early{None, Fire};
constexpr std::array Middle{None, Fire, Cold};
constexpr std::array Late{None, Fire, Cold, Air, Lightning, Earth};

constexpr std::array DamageScales{1.0, 1.15, 1.3, 1.45, 1.6, 1.75, 1.9, 2.05};

// The first two are moments within a cycle, not lengths: the head turns until 0.8, charges until
// 1.6 and cools until 2.8.
constexpr double SpinSeconds = 0.8, FireSeconds = 1.6, CycleSeconds = 2.8;

}  // namespace

TurretPlan TurretPlan::Roll(const Guid& blockGuid, std::string_view turretKey, int floor) {
  // The draws below share one stream, so adding or reordering one changes the turrets of existing
  // blocks.
  SplitMix64 stream = DungeonRolls::Stream(blockGuid, turretKey, "turret");
  auto elements = ElementsFor(floor);
  TurretPlan plan;
  plan.Element = elements[size_t(stream.NextInt(int(elements.size())))];
  plan.StartYaw = stream.NextInt(4) * 22.5;
  plan.Spin = stream.NextDouble() < 0.5 ? 1 : -1;
  return plan;
}

std::span<const DungeonElement> TurretPlan::ElementsFor(int floor) {
  if (floor >= 6) return Late;
  if (floor >= 4) return Middle;
  return Early;
}

double TurretPlan::DamageScale(int floor) { return DamageScales[size_t(std::clamp(floor, 1, 8) - 1)]; }

TurretMoment TurretPlan::PhaseAt(double secondsAwake) {
  if (secondsAwake < 0) return {};
  int volley = int(secondsAwake / CycleSeconds);
  double rest = secondsAwake - volley * CycleSeconds;
  return {volley, rest < SpinSeconds   ? TurretPhase::Spinning
                  : rest < FireSeconds ? TurretPhase::Charging
                                       : TurretPhase::Cooling};
}

int TurretPlan::VolleysFiredBy(double secondsAwake) {
  // A volley counts from its moment of firing, not from the start of its cycle: 0 at 1.5 seconds,
  // 1 at 2 and 2 at 4.5.
  return secondsAwake < FireSeconds ? 0 : int((secondsAwake - FireSeconds) / CycleSeconds) + 1;
}

double TurretPlan::Normalize(double yaw) {
  yaw = std::fmod(yaw, 360.0);
  if (yaw < 0) yaw += 360;
  return yaw < 360 ? yaw : 0;  // a yaw just below 0 can round up to 360
}

double TurretPlan::Ease(double t) {
  t = std::clamp(t, 0.0, 1.0);
  return t * t * (3 - 2 * t);
}

double TurretPlan::VolleyYaw(int volley) const {
  volley = std::max(volley, 0);
  // With StartYaw 0 and Spin 1, volleys 0 to 3 aim at 0, 45, 10 and 55.
  return Normalize(StartYaw + Spin * (45.0 * (volley % 2) + 10.0 * (volley / 2)));
}

// Measured in the turning direction: from 0 to 45 is 405 degrees with Spin 1, but 675 with Spin
// -1.
double TurretPlan::SpinTravel(double fromYaw, double toYaw) const { return Normalize((toYaw - fromYaw) * Spin) + 360; }

double TurretPlan::HeadYaw(double secondsAwake, int firstVolley, double restYaw) const {
  if (secondsAwake < 0) return Normalize(restYaw);
  int cycle = int(secondsAwake / CycleSeconds);
  double target = VolleyYaw(firstVolley + cycle);
  double spinning = secondsAwake - cycle * CycleSeconds;
  if (spinning >= SpinSeconds) return target;
  // Each turn starts where the previous volley aimed, so the head doesn't jump between cycles;
  // only the first starts from the rest yaw.
  double from = cycle > 0 ? VolleyYaw(firstVolley + cycle - 1) : Normalize(restYaw);
  return Normalize(from + Ease(spinning / SpinSeconds) * SpinTravel(from, target) * Spin);
}
