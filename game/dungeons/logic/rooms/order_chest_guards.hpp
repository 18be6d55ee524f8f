// Guards of the chests in the open world that a merchant's order sends the player to. All rolls depend on the order and
// the spot alone.
#pragma once
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "game/dungeons/logic/split_mix64.hpp"

namespace OrderChestGuards {
inline std::optional<bool> DebugForce;  // overrides whether a chest is guarded, for debugging

SplitMix64 Stream(std::string_view orderGuid, std::string_view spotGuid, std::string_view purpose);
double Unit(std::string_view orderGuid, std::string_view spotGuid, std::string_view purpose);
bool Rolls(std::string_view orderGuid, std::string_view spotGuid, std::string_view purpose, double chance);

bool Guarded(std::string_view orderGuid, std::string_view spotGuid, double chance);
int Count(std::string_view orderGuid, std::string_view spotGuid, int min, int max);
int Index(double unit, int count);

// GuardKey returns a name that is unique among the guards of a spot. GuardStream returns the random numbers that decide
// a guard's kind and level.
std::string GuardKey(std::string_view orderGuid, int index);
SplitMix64 GuardStream(std::string_view orderGuid, std::string_view spotGuid, int index);

// Returns an index of equipment presets: how many of `stepLevels` the player has reached, but at least `minPreset`.
int PresetIndex(int playerLevel, int minPreset, std::span<const int> stepLevels);
int EnemyLevel(int playerLevel, double shareOfPlayerLevel, int minLevel, double jitterUnit);

int PickWeighted(double unit, std::span<const float> weights);  // returns an index; -1 if no weight is above 0
// Returns the index of the longest prefix with which the name begins, or -1.
int MatchPrefix(std::span<const std::string> prefixes, std::string_view locationName);
}  // namespace OrderChestGuards
