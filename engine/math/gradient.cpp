#include "engine/math/gradient.hpp"

#include <algorithm>

namespace {
template <class Key> auto ValueAt(const std::vector<Key>& keys, float place, bool isStepped) {
  auto next = std::ranges::upper_bound(keys, place, {}, &Key::Place);
  if (next == keys.end()) return keys.back().Value;
  if (next == keys.begin() || isStepped) return next->Value;
  const Key &a = next[-1], &b = *next;
  return LerpUnclamped(a.Value, b.Value, (place - a.Place) / (b.Place - a.Place));
}
}  // namespace

Color Gradient::At(float place) const {
  Color color = Colors.empty() ? Color::White : ValueAt(Colors, place, IsStepped);
  return color.WithAlpha(Alphas.empty() ? 1 : ValueAt(Alphas, place, IsStepped));
}
