// The 32 layers of scene objects. They decide which colliders touch, and which objects casts and cameras see.
#pragma once
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

class DataReader;
class DataWriter;
class JsonNode;

struct LayerMask {  // a type of its own, so that files can name layers
  uint32_t Bits = 0;
  constexpr bool Has(int layer) const { return Bits >> layer & 1; }
  friend constexpr LayerMask operator|(LayerMask a, LayerMask b) { return {a.Bits | b.Bits}; }
  friend constexpr LayerMask operator&(LayerMask a, LayerMask b) { return {a.Bits & b.Bits}; }
  friend constexpr LayerMask operator~(LayerMask a) { return {~a.Bits}; }
  friend constexpr bool operator==(LayerMask, LayerMask) = default;
};
void ReadValue(LayerMask& to, const JsonNode& from, DataReader& reader);  // a name, a list of names or "Everything"
void WriteValue(const LayerMask& from, DataWriter& writer);

namespace Layers {
inline constexpr LayerMask All{~0u}, DefaultQuery{~(1u << 2)};  // casts without a mask don't see layer 2

int Index(std::string_view name);                               // -1 if no layer has this name
std::string_view Name(int layer);                               // empty if the layer has no name
LayerMask Mask(std::initializer_list<std::string_view> names);  // unknown names are ignored

void Define(int layer, std::string name);
bool Collide(int a, int b);      // true until SetCollide changes it
LayerMask Colliding(int layer);  // all layers that collide with this one
void SetCollide(int a, int b, bool collide);
}  // namespace Layers
