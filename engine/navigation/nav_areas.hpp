// Kinds of ground, as content/project.json names them: what agents and queries may walk on.
#pragma once
#include <cstdint>
#include <string_view>

class DataReader;
class DataWriter;
class JsonNode;

struct AreaMask {
  uint32_t Bits = ~0u;  // all
  constexpr bool Has(int area) const { return Bits >> area & 1; }
  constexpr AreaMask Without(int area) const { return {area < 0 ? Bits : Bits & ~(1u << area)}; }
  friend constexpr bool operator==(AreaMask, AreaMask) = default;
};
void ReadValue(AreaMask& to, const JsonNode& from, DataReader& reader);  // "All", a name or a list of names
void WriteValue(const AreaMask& from, DataWriter& writer);

namespace NavAreas {
inline constexpr AreaMask All{};
inline constexpr int Most = 16;
inline constexpr int Walkable = 0, NotWalkable = 1;  // no agent enters NotWalkable ground, whatever its mask

int Index(std::string_view name);  // -1 if there is none
}  // namespace NavAreas
