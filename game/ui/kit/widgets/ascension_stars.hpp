// Colours a row of stars, one lit star for each ascension of the hero, an item, the bag or the storage.
#pragma once
#include "engine/ui/ui_image.hpp"

inline void PaintAscensionStars(const Transform& row, int ascensions) {
  constexpr Color Dark = Color::FromBytes(0x52, 0x43, 0x5A);
  for (Transform* star : row.Children()) star->Find<UiImage>()->SetTint(ascensions-- > 0 ? Color::White : Dark);
}
