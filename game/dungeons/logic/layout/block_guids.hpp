// Stable identities of placed blocks and of the objects inside them. Saves hold them.
#pragma once
#include <cstdint>
#include <string_view>

#include "engine/core/guid.hpp"

namespace BlockGuids {
Guid For(uint64_t stageSeed, std::string_view treeAddress, std::string_view templateGuid);

// `sceneObjectGuid` is a GUID in any standard form, or any other text, which is hashed as it is.
Guid Scoped(const Guid& blockGuid, std::string_view sceneObjectGuid);
Guid Scoped(const Guid& blockGuid, const Guid& sceneObjectGuid);

Guid FromHashes(uint64_t high, uint64_t low);
}  // namespace BlockGuids
