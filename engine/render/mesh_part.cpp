/*
 * Gives the text names of a part's fields, and derives from a mark the dark part that shows around
 * it as a rim. That part starts as a full copy, so place, turn, bone and sub-mesh stay those of
 * the mark, and it has no rim of its own.
 */
#include "engine/render/mesh_part.hpp"

#include <algorithm>
#include <cmath>

#include "engine/data/fields.hpp"

void MeshPart::Describe(Fields& f) {
  f("form", Form);
  f("size", Size);
  f("at", At);
  f("turn", Turn);
  f("paint", Paint);
  f("top", Top);
  f("bevel", Bevel);
  f("sides", Sides);
  f("spread", Spread);
  f("bone", Bone);
  f("subMesh", SubMesh);
  f("shade", Shade);
  f("profile", Profile);
  f("rim", Rim);
}

MeshPart MeshPart::RimOfMark() const {
  constexpr float Flatter = 0.4f;
  MeshPart rim = *this;
  rim.Rim = 0;
  rim.Paint = "black";
  rim.Shade = 0;
  if (Form == MeshForm::Lathe) {
    // Points beyond the middle radius move outwards and those within it inwards, so a ring gets a
    // rim on both sides. This needs a profile with at least one point.
    const auto [inner, outer] = std::ranges::minmax(Profile, {}, &Vec2::X);
    const float middle = (inner.X + outer.X) / 2;
    for (Vec2& point : rim.Profile)
      point = {point.X + (point.X > middle ? Rim : point.X < middle ? -Rim : 0), point.Y * Flatter};
    return rim;
  }
  // The sides of a box lean inwards if its upper end is narrower. The rim's width is measured at right angles to them.
  const float lean = Size.X * (1 - Top.X) / 2 / Size.Y, out = std::hypot(1.f, lean);
  // The taller box reaches below the old lower end, where leaning sides stand farther apart, and
  // above the upper one, where they are closer. With Size.X 2, Size.Y 1, Top.X 0.5 and Rim 0.1,
  // lean is 0.5, lower about 2.32 and upper about 1.12; over the new height of 1.2 the sides lean
  // by 0.5 again.
  const float lower = Size.X + 2 * Rim * (out + lean), upper = Size.X * Top.X + 2 * Rim * (out - lean);
  rim.Size = {lower, Size.Y + 2 * Rim, Size.Z * Flatter};
  rim.Top.X = upper / lower;
  return rim;
}
