// What an oracle of the cave shows, and which of its lines the hero hears.
#pragma once
#include "game/dungeons/logic/layout/block_metadata.hpp"

enum class OracleLine { Consult, Spoken, Silent };

namespace HewnCaveOracleSight {
constexpr bool Reveals(BlockRole role) { return role != BlockRole::Secret; }

constexpr OracleLine LineOf(bool consultedInRun, bool spokeHere) {
  if (!consultedInRun) return OracleLine::Consult;
  return spokeHere ? OracleLine::Spoken : OracleLine::Silent;
}
}  // namespace HewnCaveOracleSight
