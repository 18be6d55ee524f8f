// How a vent of the quarry breathes poison, and how much that hurts. Seconds and metres.
#pragma once
#include <algorithm>

#include "game/dungeons/logic/rooms/echoes/echoes_trap_rules.hpp"

namespace EchoesBreathRules {
inline constexpr float HissLead = 1, RiseSeconds = 0.8f, HoldSeconds = 4;
inline constexpr float Tick = 0.5f;          // between two hits
inline constexpr float LifeShare = 0.06f;    // of the maximum health, each second
inline constexpr int DeepFromFloor = 7;      // from this floor on it breathes more often
inline constexpr float ReviveMargin = 0.5f;  // the hero isn't revived this close to the vapour
inline constexpr float ReviveBelow = 1;

constexpr float Period(int floor) { return floor < DeepFromFloor ? 10 : 8; }
constexpr float Rest(int floor) { return Period(floor) - HoldSeconds - 2 * RiseSeconds - HissLead; }

inline int Damage(int maxLife, float seconds) {
  return std::max(1, EchoesTrapRules::ShareOfLife(maxLife, LifeShare * seconds));
}

// `offset` is from the middle of the vapour to the point.
inline bool InReviveExclusion(Vec3 offset, Vec3 halfSize) {
  return std::abs(offset.X) <= halfSize.X + ReviveMargin && std::abs(offset.Z) <= halfSize.Z + ReviveMargin &&
         offset.Y >= -halfSize.Y - ReviveBelow && offset.Y <= halfSize.Y;
}
}  // namespace EchoesBreathRules
