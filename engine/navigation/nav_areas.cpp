#include "engine/navigation/nav_areas.hpp"

#include <array>
#include <stdexcept>

#include "engine/data/data_reader.hpp"
#include "engine/data/data_writer.hpp"

namespace {
struct Area {
  std::string Name;
  float Cost = 1;
};
std::array<Area, NavAreas::Most>& Areas() {
  static auto& all = *new std::array<Area, NavAreas::Most>{Area{"Walkable"}};
  return all;
}
Area& At(int area) {
  if (area < 0 || area >= NavAreas::Most) throw std::out_of_range("an area is a number from 0 to 15");
  return Areas()[size_t(area)];
}
}  // namespace

int NavAreas::Index(std::string_view name) {
  for (int area = 0; area < Most; ++area)
    if (!name.empty() && Name(area) == name) return area;
  return -1;
}
std::string_view NavAreas::Name(int area) { return At(area).Name; }
float NavAreas::Cost(int area) { return At(area).Cost; }

void NavAreas::Define(int area, std::string name, float cost) {
  if (!(cost >= 1)) throw std::invalid_argument("an area that costs less than ordinary ground");
  At(area) = {std::move(name), cost};
}

void ReadValue(AreaMask& to, const JsonNode& from, DataReader& reader) {
  AreaMask mask{0};
  auto add = [&](const JsonNode& node) {
    auto name = node.Text();
    if (!name) return reader.Expected("the name of an area");
    int area = NavAreas::Index(*name);
    if (area < 0) return reader.Problem("has no area \"" + std::string(*name) + "\"");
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
  if (from == NavAreas::All) return void(writer.Json.Value("All"));
  writer.Json.BeginList();
  for (int area = 0; area < NavAreas::Most; ++area)
    if (from.Has(area) && !NavAreas::Name(area).empty()) writer.Json.Value(NavAreas::Name(area));
  writer.Json.EndList();
}
