#include "engine/ui/theme/painted_sprite.hpp"

#include <cstring>

#include "engine/assets/assets.hpp"
#include "engine/data/types.hpp"
#include "engine/ui/theme/vector_path.hpp"

REGISTER_TYPE(PaintedSprite);

namespace {
constexpr int Side = 128;  // in pixels
constexpr float Extent = 24, EdgeWidth = 0.45f;
constexpr float Brightest = 1.25f, Darkest = 0.7f;
constexpr Color Ink = Color::FromBytes(0x1b, 0x14, 0x12);

// Paints one stroke. Colours aren't premultiplied by alpha. Transparent pixels keep the colour of ink, so that mipmaps
// get no pale fringe.
void Cover(std::vector<Color>& canvas, const std::vector<uint8_t>& coverage, Color paint, bool isLit) {
  for (size_t i = 0; i < canvas.size(); ++i) {
    if (coverage[i] == 0) continue;
    const float alpha = paint.A * float(coverage[i]) / 255, below = canvas[i].A * (1 - alpha);
    const float light = isLit ? Lerp(Brightest, Darkest, float(i % Side + i / Side) / (2 * Side)) : 1;
    if (alpha > 0) canvas[i] = Lerp(canvas[i], paint * light, alpha / (alpha + below)).WithAlpha(alpha + below);
  }
}

// Visits the pixels diagonal by diagonal: the light is the same along each, so this gives the longest runs.
void AlongDiagonals(auto visit) {
  for (size_t sum = 0; sum <= 2 * (Side - 1); ++sum)
    for (size_t y = sum < Side ? 0 : sum - Side + 1; y <= std::min<size_t>(sum, Side - 1); ++y)
      visit(y * Side + sum - y);
}

// One run of the game shows only some of its icons, so their pixels are made when they are first drawn.
class PaintedPicture : public Texture {
 public:
  void Begin(std::vector<PaintedSprite::Run> runs) {
    SetSize(Side, Side, PixelFormat::Rgba8);
    _runs = std::move(runs);
  }
  void Want() override {
    std::vector<uint8_t> pixels(Side * Side * 4);
    auto run = _runs.begin();
    uint32_t drawn = 0;
    AlongDiagonals([&](size_t place) {
      const size_t row = Side - 1 - place / Side;
      std::memcpy(&pixels[(row * Side + place % Side) * 4], &run->Paint, 4);
      if (++drawn < run->Length) return;
      ++run;
      drawn = 0;
    });
    Take(Side, Side, std::move(pixels));
  }

 private:
  std::vector<PaintedSprite::Run> _runs;
};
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
  AlongDiagonals([&](size_t place) {
    const Color32 paint = canvas[place];
    if (_runs.empty() || _runs.back().Paint != paint) _runs.push_back({paint, 0});
    ++_runs.back().Length;
  });
  _runs.shrink_to_fit();
}

void PaintedSprite::OnLoaded() {
  const Ptr<PaintedPicture> picture = Assets::Create<PaintedPicture>({});
  picture->Begin(std::exchange(_runs, {}));
  Picture = picture;
}
