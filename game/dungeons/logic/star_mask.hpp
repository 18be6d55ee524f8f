// The three stars of a stage, as bits, and the objective slots that earn them.
#pragma once
#include <bit>

enum class ObjectiveSlot { Clear, Exploration, Trial };  // the number of the star's bit
enum class StarMask { None = 0, Clear = 1, Exploration = 2, Trial = 4, All = 7 };

constexpr StarMask operator|(StarMask a, StarMask b) { return StarMask(int(a) | int(b)); }
constexpr StarMask operator&(StarMask a, StarMask b) { return StarMask(int(a) & int(b)); }

constexpr StarMask ToMask(ObjectiveSlot slot) { return StarMask(1u << (unsigned(slot) & 31)); }
constexpr bool Has(StarMask mask, ObjectiveSlot slot) { return (mask & ToMask(slot)) != StarMask::None; }
constexpr int Count(StarMask mask) { return std::popcount(unsigned(mask & StarMask::All)); }
