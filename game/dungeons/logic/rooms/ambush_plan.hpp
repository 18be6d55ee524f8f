// What a room with a statue ambush does: how its two statues stand, and which enemies come out of its three portals.
#pragma once
#include <array>
#include <span>
#include <string_view>
#include <vector>

#include "engine/core/guid.hpp"

class SplitMix64;

enum class AmbushSlot { Melee, Ranged, Mage };

// One enemy of an ambush. `PickUnit` picks it from its slot's list and `LevelUnit` its level, both from 0 to 1.
struct AmbushSpawn {
  int Portal = 0;
  AmbushSlot Slot = AmbushSlot::Melee;
  double PickUnit = 0, LevelUnit = 0;

  static AmbushSpawn Roll(SplitMix64& stream, int portal);

  bool operator==(const AmbushSpawn&) const = default;
};

using AmbushWave = std::vector<AmbushSpawn>;

class AmbushPlan {
 public:
  static constexpr std::array StartOffsets{90, 135, 180, 225, 270};  // degrees

  static AmbushPlan Roll(const Guid& blockGuid, std::string_view key, int floor);
  static int WavesFor(int floor) { return floor <= 4 ? 2 : 3; }
  static int WaveSizeFor(int floor) { return floor < 7 ? 3 : 4; }
  static bool CanSpawn(int alive, int waveSize) { return alive + waveSize < 6; }
  static AmbushSlot SlotOf(double unit) {
    return unit < 0.5 ? AmbushSlot::Melee : unit < 0.75 ? AmbushSlot::Ranged : AmbushSlot::Mage;
  }

  int StatueOffset(int statue) const { return size_t(statue) < 2 ? _statueOffsets[size_t(statue)] : 0; }
  int Waves() const { return int(_waves.size()); }
  const AmbushWave& Wave(int index) const { return _waves.at(size_t(index)); }

 private:
  std::array<int, 2> _statueOffsets{};
  std::vector<AmbushWave> _waves;
};

// Three statues, one of which unlocks the gates while it faces its target.
class GalleryPlan {
 public:
  static constexpr auto StartOffsets = AmbushPlan::StartOffsets;

  static GalleryPlan Roll(const Guid& blockGuid, std::string_view key);

  int Key() const { return _key; }
  int StartOffset(int statue) const { return size_t(statue) < 3 ? _startOffsets[size_t(statue)] : 0; }

 private:
  int _key = 0;
  std::array<int, 3> _startOffsets{};
};
