#include "engine/ui/theme/painted_sprite.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/theme/vector_path.hpp"

REGISTER_TYPE(PaintedSprite);

namespace {
constexpr int Side = 128;  // in pixels
constexpr float Extent = 24, EdgeWidth = 0.45f;
constexpr float Brightest = 1.25f, Darkest = 0.7f;
constexpr Color Ink = Color::FromBytes(0x1b, 0x14, 0x12);

// The colours are not multiplied by alpha. What is clear stays ink, so that smaller copies get no pale fringe.
void Cover(std::vector<Color>& canvas, const std::vector<uint8_t>& coverage, Color paint, bool isLit) {
  for (size_t i = 0; i < canvas.size(); ++i) {
    if (coverage[i] == 0) continue;
    const float alpha = paint.A * float(coverage[i]) / 255, below = canvas[i].A * (1 - alpha);
    const float light = isLit ? Lerp(Brightest, Darkest, float(i % Side + i / Side) / (2 * Side)) : 1;
    if (alpha > 0) canvas[i] = Lerp(canvas[i], paint * light, alpha / (alpha + below)).WithAlpha(alpha + below);
  }
}
}  // namespace

void PaintedSprite::Stroke::Describe(Fields& f) {
  f("path", Path);
  f("paint", Paint);
  f("line", Line);
  f("edged", Edged);
}

void PaintedSprite::Describe(Fields& f) {
  Sprite::Describe(f);
  f("strokes", Strokes);
  f("turn", Turn);
}

void PaintedSprite::Prepare() {
  std::vector<Color> canvas(Side * Side, Ink.WithAlpha(0));
  for (const Stroke& stroke : Strokes) {
    VectorPath path(stroke.Path);
    path.Turn(Turn, {Extent / 2, Extent / 2});
    if (stroke.Edged) Cover(canvas, path.Draw(Extent, Side, stroke.Line + 2 * EdgeWidth), Ink, false);
    Cover(canvas, path.Draw(Extent, Side, stroke.Line), stroke.Paint, true);
  }
  _pixels.resize(canvas.size() * 4);
  uint8_t* byte = _pixels.data();
  for (size_t row = Side; row-- > 0;)
    for (size_t column = 0; column < Side; ++column) {
      const Color32 pixel = canvas[row * Side + column];
      for (uint8_t channel : {pixel.R, pixel.G, pixel.B, pixel.A}) *byte++ = channel;
    }
}

void PaintedSprite::OnLoaded() {
  Picture = Texture::Create(Side, Side);
  Picture->Pixels = std::exchange(_pixels, {});
  Picture->Changed();
}
