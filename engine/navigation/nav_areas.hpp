// Kinds of ground: what agents and queries may walk on, and what it costs them.
#pragma once
#include <cstdint>
#include <string>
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
inline constexpr int Most = 16, Walkable = 0;

int Index(std::string_view name);  // -1 if there is none
std::string_view Name(int area);   // empty if it has none
float Cost(int area);              // of a metre, as many metres of ordinary ground

// Throws for more areas than there can be, and for a cost below 1, which would mislead the search.
void Define(int area, std::string name, float cost = 1);
}  // namespace NavAreas
