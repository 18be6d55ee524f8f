/*
 * Keeps the names of the layers and the pairs that don't collide in one table for the whole
 * program. Files refer to layers by name, so ReadValue and WriteValue translate between names and
 * mask bits, and names must be defined before masks are read.
 */
#include "engine/scene/layers.hpp"

#include <array>
#include <stdexcept>

#include "engine/data/data_reader.hpp"
#include "engine/data/data_writer.hpp"

namespace {
struct Table {
  std::array<std::string, 32> Names{"Default", "TransparentFX", "Ignore Raycast", "", "Water", "UI"};
  // Bit b of entry a is set if layers a and b don't collide, so all zeros means that everything
  // collides.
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
  // An empty name would otherwise match the first unnamed layer.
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

LayerMask Layers::Colliding(int layer) {
  Check(layer);
  return {~TheTable().Ignored[size_t(layer)]};
}

void Layers::SetCollide(int a, int b, bool collide) {
  Check(a);
  Check(b);
  // Both rows are written so that the order of the arguments never matters: SetCollide(1, 4,
  // false) sets bit 4 in row 1 and bit 1 in row 4.
  for (auto [row, bit] : {std::pair(a, b), std::pair(b, a)}) {
    auto& ignored = TheTable().Ignored[size_t(row)];
    ignored = collide ? ignored & ~(1u << bit) : ignored | 1u << bit;
  }
}

// A bad name is reported and skipped, and the mask keeps the layers that were found. "Everything"
// has its special meaning only when it stands alone; inside a list it is looked up like any other
// name.
void ReadValue(LayerMask& to, const JsonNode& from, DataReader& reader) {
  LayerMask mask;
  auto add = [&](const JsonNode& node) {
    auto name = node.Text();
    if (!name) {
      reader.Expected("the name of a layer");
      return;
    }
    int layer = Layers::Index(*name);
    if (layer < 0) {
      reader.Problem("has no layer \"" + std::string(*name) + "\"");
      return;
    }
    mask.Bits |= 1u << layer;
  };
  if (from.Kind() == JsonKind::List)
    reader.ReadItems(from, [&](size_t, const JsonNode& item) { add(item); });
  else if (from.Text() == "Everything")
    mask = Layers::All;
  else
    add(from);
  to = mask;
}

void WriteValue(const LayerMask& from, DataWriter& writer) {
  if (from == Layers::All) {
    writer.Json.Value("Everything");
    return;
  }
  writer.Json.BeginList();
  // Layers without a name are left out, as a file has no way to refer to them.
  for (int layer = 0; layer < 32; ++layer)
    if (from.Has(layer) && !Layers::Name(layer).empty()) writer.Json.Value(Layers::Name(layer));
  writer.Json.EndList();
}
