// Named colours for meshes and figures that are described in text.
#pragma once
#include <optional>
#include <string_view>

#include "engine/math/color.hpp"

namespace Palette {
std::optional<Color> Find(std::string_view name);
Color Of(std::string_view nameOrCode);  // "marble", "#d8c8a0"; pink for what is neither
}  // namespace Palette
