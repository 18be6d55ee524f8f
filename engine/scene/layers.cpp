#include "engine/scene/layers.hpp"

#include <array>
#include <stdexcept>

namespace {
struct Table {
  std::array<std::string, 32> Names{"Default", "TransparentFX", "Ignore Raycast", "", "Water", "UI"};
  std::array<uint32_t, 32> Ignored{};
};
Table& TheTable() {
  static auto& table = *new Table;
  return table;
}
void Check(int layer) {
  if (layer < 0 || layer > 31) throw std::out_of_range("a layer is a number from 0 to 31");
}
}  // namespace

int Layers::Index(std::string_view name) {
  auto& names = TheTable().Names;
  if (!name.empty())
    for (size_t i = 0; i < names.size(); ++i)
      if (names[i] == name) return int(i);
  return -1;
}

std::string_view Layers::Name(int layer) {
  Check(layer);
  return TheTable().Names[size_t(layer)];
}

LayerMask Layers::Mask(std::initializer_list<std::string_view> names) {
  LayerMask mask;
  for (auto name : names)
    if (int layer = Index(name); layer >= 0) mask.Bits |= 1u << layer;
  return mask;
}

void Layers::Define(int layer, std::string name) {
  Check(layer);
  TheTable().Names[size_t(layer)] = std::move(name);
}

bool Layers::Collide(int a, int b) { return !(TheTable().Ignored[size_t(a)] >> b & 1); }

void Layers::SetCollide(int a, int b, bool collide) {
  Check(a), Check(b);
  for (auto [row, bit] : {std::pair(a, b), std::pair(b, a)}) {
    auto& ignored = TheTable().Ignored[size_t(row)];
    ignored = collide ? ignored & ~(1u << bit) : ignored | 1u << bit;
  }
}
