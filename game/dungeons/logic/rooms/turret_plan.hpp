// A turret that shoots bolts: their element, if any, where its head turns, and when it fires. Every cycle its head
// spins round to the next aim, it charges, fires a volley and cools. Times are seconds since it woke, yaws are degrees.
#pragma once
#include <algorithm>
#include <array>
#include <span>
#include <string_view>

#include "engine/core/guid.hpp"
#include "game/dungeons/logic/layout/block_metadata.hpp"

enum class TurretPhase { Spinning, Charging, Cooling };

struct TurretMoment {
  int Volley = 0;
  TurretPhase Phase = TurretPhase::Spinning;

  bool operator==(const TurretMoment&) const = default;
};

struct TurretPlan {
  DungeonElement Element = DungeonElement::None;
  double StartYaw = 0;
  int Spin = 1;  // the turning direction, 1 or -1

  static TurretPlan Roll(const Guid& blockGuid, std::string_view turretKey, int floor);
  static std::span<const DungeonElement> ElementsFor(int floor);
  static DungeonElement ElementFor(int floor, const Guid& blockGuid, std::string_view turretKey) {
    return Roll(blockGuid, turretKey, floor).Element;
  }
  static double DamageScale(int floor);

  static TurretMoment PhaseAt(double secondsAwake);
  static int VolleysFiredBy(double secondsAwake);
  static double Normalize(double yaw);  // into 0 to 360
  static double Ease(double t);

  // Volleys alternate between two aims 45 degrees apart. Both aims move on by 10 degrees after each pair of volleys.
  double VolleyYaw(int volley) const;
  double SpinTravel(double fromYaw, double toYaw) const;  // one full turn, plus the way to the aim
  // `firstVolley` is the number of volleys fired before the turret woke, `restYaw` the yaw of its head at that moment.
  double HeadYaw(double secondsAwake, int firstVolley, double restYaw) const;
};
