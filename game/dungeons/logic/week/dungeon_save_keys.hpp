// The one dungeon whose deepest endless stage is saved in a separate field, as it was before there were other dungeons.
#pragma once
#include <array>
#include <string_view>

#include "engine/core/guid.hpp"

namespace DungeonSaveKeys {
constexpr Guid AncientCrypt(std::array<uint8_t, 16>{0xc4, 0x6f, 0xe8, 0xd8, 0xdc, 0x9d, 0x42, 0x3b,  //
                                                    0x8e, 0x2c, 0x69, 0x0a, 0x40, 0x1c, 0xee, 0x6b});

inline bool IsAncientCrypt(std::string_view dungeonGuid) { return Guid::Parse(dungeonGuid) == AncientCrypt; }
inline bool UsesLegacyEndlessRecord(std::string_view dungeonGuid) { return IsAncientCrypt(dungeonGuid); }
}  // namespace DungeonSaveKeys
