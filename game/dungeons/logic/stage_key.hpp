// Identifies one stage of a dungeon. Saves contain it as text.
#pragma once
#include <compare>
#include <string>

#include <fmt/format.h>

struct StageKey {
  static constexpr int Floors = 8, StagesPerFloor = 3, EndlessFloor = 9;

  int Floor = 0, Stage = 0;  // both from 1

  constexpr int StageIndex() const { return Stage - 1; }
  constexpr bool IsValid() const { return Floor >= 1 && Floor <= Floors && Stage >= 1 && Stage <= StagesPerFloor; }
  constexpr bool IsEndless() const { return Floor == EndlessFloor && Stage >= 1; }  // IsValid is false for these

  std::string ToString() const { return fmt::format("F{}S{}", Floor, Stage); }

  friend constexpr auto operator<=>(StageKey, StageKey) = default;
};
