#include "game/ui/kit/widgets/click_thresholds.hpp"

#include "engine/data/types.hpp"
#include "engine/render/texture.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/ui_raw_image.hpp"

REGISTER_TYPE(ImageAlphaClickThreshold);
REGISTER_TYPE(ImageRChannelClickThreshold);

static float RedAt(const Texture& texture, Vec2 uv) {
  const Vec2 pixel = uv * Vec2{float(texture.Width()), float(texture.Height())} - Vec2{0.5f, 0.5f};
  const int x = FloorToInt(pixel.X), y = FloorToInt(pixel.Y);
  auto red = [&](int column, int row) { return texture.At(column, row).R; };
  auto along = [&](int row) { return Lerp(red(x, row), red(x + 1, row), pixel.X - float(x)); };
  return Lerp(along(y), along(y + 1), pixel.Y - float(y));
}

// The mean of nine places, about what the image shows there if a shader has blurred its texture.
static float SoftRedAt(const Texture& texture, Vec2 uv, float blur) {
  if (blur <= 0) return RedAt(texture, uv);
  const Vec2 step = Vec2{blur, blur} / Vec2{float(texture.Width()), float(texture.Height())};
  float sum = 0;
  for (int y = -1; y <= 1; ++y)
    for (int x = -1; x <= 1; ++x) sum += RedAt(texture, uv + Vec2{float(x), float(y)} * step);
  return sum / 9;
}

void ImageAlphaClickThreshold::OnCreated() { _image->LeastAlpha = _minAlphaForClick; }

void ImageRChannelClickThreshold::Describe(Fields& f) {
  f("image", _image, Fill::Self);
  f("minRForClick", _minRForClick);
  f("blur", _blur);
  f("texture", Texture);
}

bool ImageRChannelClickThreshold::LetsHit(Vec2 screen, const Camera* camera) const {
  if (_minRForClick <= 0) return true;
  if (_minRForClick > 1 || !Texture) return false;
  const auto point = _image->Area().ScreenToLocal(screen, camera);
  if (!point) return false;
  const Rect area = _image->Area().LocalRect();
  return !Texture->IsThere() || SoftRedAt(*Texture, (*point - area.Min) / area.Size(), _blur) >= _minRForClick;
}
