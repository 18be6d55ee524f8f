/*
 * Paints a texture from its list of strokes, each over the result of those before. Want sizes the
 * picture and runs Apply for each stroke. Apply limits the work to the pixels around the shape,
 * finds how much paint each of them gets from coverage, colour and noise, and blends it in through
 * Mixed. Shapes are measured in units, which UnitsPerPixel converts to pixels.
 */
#include "engine/ui/theme/drawn_picture.hpp"

#include <cstring>

#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "engine/render/value_noise.hpp"
#include "engine/ui/theme/vector_path.hpp"

REGISTER_TYPE(DrawnPicture);

namespace {
using Mixing = DrawnPicture::Mixing;

Color PaintAt(const std::vector<Color>& paint, float share) {
  if (paint.size() < 2) return paint.empty() ? Color::White : paint[0];
  const float place = Clamp01(share) * float(paint.size() - 1);
  // The last pair also serves the very end. Of three colours, a share of 0.75 gives place 1.5,
  // halfway between the second and the third.
  const size_t before = std::min(size_t(place), paint.size() - 2);
  return Lerp(paint[before], paint[before + 1], place - float(before));
}

Color Mixed(Color below, Color paint, float amount, Mixing mix) {
  constexpr float Gain = 4;  // for Mixing::Light
  switch (mix) {
    case Mixing::Within: return LerpUnclamped(below, paint, amount).WithAlpha(below.A);
    case Mixing::Light: return (below + below * paint * (amount * Gain)).WithAlpha(below.A);
    case Mixing::Erase: return below.WithAlpha(below.A * (1 - amount));
    case Mixing::Over: break;
  }
  // Needs an amount above 0, which Apply ensures; over empty ground alpha would otherwise be 0 and
  // the division below would fail.
  const float alpha = amount + below.A * (1 - amount);
  return LerpUnclamped(below, paint, amount / alpha).WithAlpha(alpha);
}

float GlowAt(Vec2 point, Vec4 glow) {
  // Halfway to the rim this is 1 - 0.25 = 0.75, which cubed gives about 0.42.
  const float inside = std::max(0.f, 1 - LengthSquared((point - Vec2{glow.X, glow.Y}) / Vec2{glow.Z, glow.W}));
  return inside * inside * inside;
}

Rect AroundGlow(Vec4 glow) { return {{glow.X - glow.Z, glow.Y - glow.W}, {glow.X + glow.Z, glow.Y + glow.W}}; }
}  // namespace

void DrawnPicture::Want() {
  Resize(Width(), Height());
  uint32_t seed = 0;
  // The seed is the stroke's place in the list, so the mottling is the same in each run, but
  // inserting a stroke changes that of the later ones.
  for (auto& stroke : Strokes) Guarded(this, [&] { Apply(stroke, ++seed); });
  Finished();
}

void DrawnPicture::Apply(const Stroke& stroke, uint32_t seed) {
  const VectorPath path(stroke.Path);
  const Rect around = stroke.Glow ? AroundGlow(*stroke.Glow) : path.Around();
  auto pixelAt = [&](float units, int most) { return std::clamp(FloorToInt(units / UnitsPerPixel), 0, most); };
  // Half of the line lies outside the path; the extra pixel leaves room for soft edges.
  const float margin = stroke.Line / 2 + UnitsPerPixel;
  const RectInt area{{pixelAt(around.Min.X - margin, Width()), pixelAt(around.Min.Y - margin, Height())},
                     {pixelAt(around.Max.X + margin, Width()), pixelAt(around.Max.Y + margin, Height())}};
  if (area.IsEmpty()) return;

  const Vec2 corner = Vec2{float(area.Min.X), float(area.Min.Y)} * UnitsPerPixel;
  std::vector<uint8_t> covered;
  if (!stroke.Glow) covered = path.Draw(corner, 1 / UnitsPerPixel, {area.Width(), area.Height()}, stroke.Line);
  // With 512 pixels of 2 units and patches of 64, the noise repeats after 1024 / 64 = 16 patches,
  // so that the sides of a tiled picture meet.
  const int period = Clamp ? 0 : RoundToInt(float(Width()) * UnitsPerPixel / stroke.Patch.X);

  for (int y = 0; y < area.Height(); ++y) {
    const float down = corner.Y + (float(y) + 0.5f) * UnitsPerPixel;
    // The gradient spans the height of the shape, not of the picture.
    const Color paint = PaintAt(stroke.Paint, InverseLerp(around.Min.Y, around.Max.Y, down));
    // Rows are stored from the bottom up: in a picture 256 high, the top row has index 255.
    uint8_t* pixel = &Pixels()[size_t((Height() - 1 - area.Min.Y - y) * Width() + area.Min.X) * 4];
    for (int x = 0; x < area.Width(); ++x, pixel += 4) {
      const Vec2 point{corner.X + (float(x) + 0.5f) * UnitsPerPixel, down};
      float amount =
          paint.A * (stroke.Glow ? GlowAt(point, *stroke.Glow) : float(covered[size_t(y * area.Width() + x)]) / 255);
      if (amount > 0 && stroke.Mottle > 0)
        amount *= 1 - stroke.Mottle * ValueNoise::Smooth(point / stroke.Patch, seed, period);
      if (amount <= 0) continue;
      const Color32 mixed = Mixed(Color::FromBytes(pixel[0], pixel[1], pixel[2], pixel[3]), paint, amount, stroke.Mix);
      std::memcpy(pixel, &mixed, 4);
    }
  }
}

void DrawnPicture::Stroke::Describe(Fields& f) {
  f("path", Path);
  f("line", Line);
  f("glow", Glow);
  f("paint", Paint);
  f("mix", Mix);
  f("mottle", Mottle);
  f("patch", Patch);
}

void DrawnPicture::Describe(Fields& f) {
  Texture::Describe(f);
  f("unitsPerPixel", UnitsPerPixel);
  f("strokes", Strokes);
}

void DrawnPicture::Validate(Checker& check) const {
  check.Expect(Width() > 0 && Height() > 0 && UnitsPerPixel > 0, "has no size");
  for (auto& stroke : Strokes) {
    // Parsing is the whole check: a malformed path throws, and the result is dropped.
    try {
      VectorPath{stroke.Path};
    } catch (const std::invalid_argument& error) { check.Problem(error.what()); }
  }
}
