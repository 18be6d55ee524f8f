/*
 * Translates between the bits of an AreaMask and the area names in the project settings: the
 * position of a name there is its bit, and Names limits both directions to the first 16.
 */
#include "engine/navigation/nav_areas.hpp"

#include "engine/data/data_reader.hpp"
#include "engine/data/data_writer.hpp"
#include "engine/scene/project_settings.hpp"

static std::span<const std::string> Names() {
  auto& all = ProjectSettings::Areas;
  return {all.data(), std::min(all.size(), size_t(NavAreas::Most))};
}

int NavAreas::Index(std::string_view name) {
  auto found = std::ranges::find(Names(), name);
  return found == Names().end() || name.empty() ? -1 : int(found - Names().begin());
}

void ReadValue(AreaMask& to, const JsonNode& from, DataReader& reader) {
  // Starts empty, unlike a default mask, so that each known name adds its bit. Unknown names are
  // reported and skipped; a list of nothing else gives a mask of 0.
  AreaMask mask{0};
  auto add = [&](const JsonNode& node) {
    auto name = node.Text();
    if (!name) {
      reader.Expected("the name of an area");
      return;
    }
    int area = NavAreas::Index(*name);
    if (area < 0) {
      reader.Problem("has no area \"" + std::string(*name) + "\"");
      return;
    }
    mask.Bits |= 1u << area;
  };
  if (from.Kind() == JsonKind::List)
    reader.ReadItems(from, [&](size_t, const JsonNode& item) { add(item); });
  else if (from.Text() == "All")
    mask = NavAreas::All;
  else
    add(from);
  to = mask;
}

void WriteValue(const AreaMask& from, DataWriter& writer) {
  if (from == NavAreas::All) {
    writer.Json.Value("All");
    return;
  }
  writer.Json.BeginList();
  // Bits without a named area are left out.
  for (size_t area = 0; area < Names().size(); ++area)
    if (from.Has(int(area)) && !Names()[area].empty()) writer.Json.Value(Names()[area]);
  writer.Json.EndList();
}
