/*
 * Looks for whole words in names, ignoring case, and takes the first kind that fits. A prop's own
 * name goes before those of its meshes, inactive ones included.
 */
#include "game/dungeons/run/dungeon_destructible_kinds.hpp"

#include <regex>

#include "engine/render/mesh_renderer.hpp"
#include "game/world/breakables/destructible.hpp"

namespace DungeonDestructibleKinds {
std::optional<DestructibleKind> Of(const Destructible& prop) {
  if (auto kind = Of(prop.Object().Name)) return kind;
  for (auto renderer : prop.FindAllBelow<MeshRenderer>(true))
    if (const auto mesh = renderer->Shape())
      if (auto kind = Of(std::string(mesh->AssetName()))) return kind;
  return std::nullopt;
}

std::optional<DestructibleKind> Of(const std::string& name) {
  // A letter next to the word prevents a match, but a digit or underscore doesn't: "Pot_01" is an
  // urn, "Pots" and "Spotlight" are not.
  auto word = [](const char* words) {
    return std::regex(std::string("(^|[^a-z])(") + words + ")([^a-z]|$)", std::regex::icase);
  };
  // Static, so the patterns are compiled only once, in the first call.
  static const std::pair<std::regex, DestructibleKind> kinds[]{
      {word("vase|jar|jug|urn|amphora|pot"), DestructibleKind::Urn},
      {word("crate"), DestructibleKind::Crate},
      {word("barrel"), DestructibleKind::Barrel},
  };
  for (const auto& [pattern, kind] : kinds)
    if (std::regex_search(name, pattern)) return kind;
  return std::nullopt;
}
}  // namespace DungeonDestructibleKinds
