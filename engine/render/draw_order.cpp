#include <array>
#include <bit>

#include "engine/render/camera_drawing.hpp"
#include "engine/render/draw_runs.hpp"
#include "engine/render/mesh.hpp"

namespace {
struct Keyed {
  uint64_t Key;
  uint32_t Index;
};

// A 24-bit key that is the same for equal sub-meshes, so that they are drawn one after another. Items that can share a
// call with other meshes get 0, and come first.
uint64_t ShapeKey(const DrawItem& item, bool forDepth) {
  if (!item.Shape || JoinsShapes(item, forDepth)) return 0;
  constexpr uint64_t Mixer = 0x9e3779b97f4a7c15;
  return (item.Shape->MirrorId() | uint64_t(item.FirstIndex) << 32) * Mixer >> 40 | 1;
}

uint64_t KeyOf(const DrawItem& item) {
  auto queue = uint64_t(std::clamp(item.Look->DrawnAt(), 0, 0xffff)) << 48;
  if (queue < uint64_t(DrawQueue::FirstBlended) << 48) {
    uint64_t nearness = uint64_t(std::clamp(item.Distance, 0.f, 255.f));
    return queue | (item.Look->MirrorId() & 0xffff) << 32 | ShapeKey(item, false) << 8 | nearness;
  }
  auto bits = std::bit_cast<uint32_t>(item.Distance);  // turned into an integer that sorts like the float
  bits ^= bits >> 31 ? ~0u : 1u << 31;
  return queue | uint64_t(uint16_t(item.Order + 0x8000)) << 32 | uint32_t(~bits);
}

void SortWithinGroups(std::span<const PlaceInGroup> inGroups, std::span<Keyed> sorted) {
  auto place = [&](const Keyed& one) {
    const auto found = std::ranges::lower_bound(inGroups, one.Index, {}, &PlaceInGroup::Item);
    const bool isThere = found != inGroups.end() && found->Item == one.Index;
    const PlaceInGroup place = isThere ? *found : PlaceInGroup{one.Index, 0, 0, 0};
    return std::tuple(place.Group, place.Order, -place.Distance, place.Item);
  };
  for (auto first = sorted.begin(); first != sorted.end();) {  // in a queue, the items of a group have equal keys
    const auto last = std::find_if(first, sorted.end(), [&](const Keyed& one) { return one.Key != first->Key; });
    if (last - first > 1) std::ranges::sort(first, last, {}, place);
    first = last;
  }
}

// A radix sort, byte by byte from the lowest. A byte that is equal in all keys is skipped.
template <class F> std::span<Keyed> SortByKeys(std::span<const uint32_t> indices, F keyOf) {
  static std::vector<Keyed> from, to;
  from.clear();
  std::array<std::array<uint32_t, 256>, 8> counts{};
  for (uint32_t index : indices) {
    uint64_t key = keyOf(index);
    from.push_back({key, index});
    for (size_t i = 0; i < 8; ++i) ++counts[i][key >> i * 8 & 255];
  }
  to.resize(from.size());
  for (size_t i = 0; i < 8 && !from.empty(); ++i) {
    auto& count = counts[i];
    if (count[from[0].Key >> i * 8 & 255] == from.size()) continue;
    uint32_t next = 0;
    for (uint32_t& start : count) next += std::exchange(start, next);
    for (const Keyed& one : from) to[count[one.Key >> i * 8 & 255]++] = one;
    std::swap(from, to);
  }
  return from;
}

void TakeOrder(std::span<const Keyed> sorted, std::vector<uint32_t>& indices) {
  for (size_t i = 0; i < indices.size(); ++i) indices[i] = sorted[i].Index;
}
}  // namespace

void SortForDrawing(std::span<const DrawItem> items, std::vector<uint32_t>& indices,
                    std::span<const PlaceInGroup> inGroups) {
  const auto sorted = SortByKeys(indices, [&](uint32_t index) { return KeyOf(items[index]); });
  if (!inGroups.empty()) SortWithinGroups(inGroups, sorted);
  TakeOrder(sorted, indices);
}

void SortForShadows(std::span<const DrawItem> items, std::vector<uint32_t>& indices) {
  TakeOrder(SortByKeys(indices, [&](uint32_t index) { return ShapeKey(items[index], true); }), indices);
}
