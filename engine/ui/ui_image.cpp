#include "engine/ui/ui_image.hpp"

#include "engine/data/types.hpp"
#include "engine/render/sprite.hpp"

REGISTER_TYPE(UiImage);

namespace {
constexpr Rect WholeUv{{0, 0}, {1, 1}};
constexpr int MostTiles = 64;  // along an axis

float PixelOf(const Sprite& sprite) { return 100 / std::max(sprite.PixelsPerUnit, 0.01f); }  // a pixel's size in units

Vec2 Within(const Rect& area, Vec2 share) { return area.Min + area.Size() * share; }
Rect Within(const Rect& area, const Rect& share) { return {Within(area, share.Min), Within(area, share.Max)}; }
}  // namespace

void UiImage::Describe(Fields& f) {
  UiGraphic::Describe(f);
  f("sprite", _sprite);
  f("mode", _mode);
  f("fill", _fill);
  f("fillFrom", _fillFrom);
  f("keepsAspect", _keepsAspect);
  f("leastAlpha", LeastAlpha);
}

void UiImage::Show(Ptr<Sprite> sprite) {
  if (sprite == _sprite) return;
  _sprite = std::move(sprite);
  MarkMesh();
}

void UiImage::SetFill(float share) {
  share = Clamp01(share);
  if (std::exchange(_fill, share) != share) MarkMesh();
}

Rect UiImage::Place() const {
  Rect area = Area().LocalRect();
  const Vec2 picture = _keepsAspect && _sprite ? _sprite->Pixels().Size() : Vec2{};
  if (picture.X <= 0 || picture.Y <= 0) return area;
  const Vec2 size = picture * std::min(area.Width() / picture.X, area.Height() / picture.Y);
  const Vec2 min = area.Min + (area.Size() - size) * Area().Pivot();
  return {min, min + size};
}

bool UiImage::IsHit(Vec2 point) const {
  if (LeastAlpha <= 0 || !_sprite || !_sprite->Picture) return true;
  const Rect place = Place(), pixels = _sprite->Pixels();
  const Vec2 at = Within(pixels, (point - place.Min) / place.Size());
  return _sprite->Picture->At(FloorToInt(at.X), FloorToInt(at.Y)).A >= LeastAlpha;
}

void UiImage::BuildMesh(UiDrawing& mesh) {
  if (_keepsAspect && !_sprite) return;  // an icon without a sprite shows nothing
  const Rect place = Place();
  if (_sprite) mesh.Show(_sprite->Picture);
  switch (_mode) {
    case ImageMode::Plain: mesh.AddQuad(place, _sprite ? _sprite->Uv() : WholeUv, Tint()); return;
    case ImageMode::Sliced: AddSliced(mesh, place); return;
    case ImageMode::Tiled: AddTiled(mesh, place); return;
    case ImageMode::Filled: AddFilled(mesh, place); return;
  }
}

void UiImage::AddSliced(UiDrawing& mesh, const Rect& place) const {
  if (!_sprite) {
    mesh.AddQuad(place, WholeUv, Tint());
    return;
  }
  const Rect uv = _sprite->Uv();
  const Vec2 pixels = _sprite->Pixels().Size();
  const Vec4 border = _sprite->Border;
  const float unit = PixelOf(*_sprite);
  // If the image is too small for the sprite's borders, they shrink.
  const float shrinkX = std::min(1.f, place.Width() / std::max((border.X + border.Z) * unit, 0.01f));
  const float shrinkY = std::min(1.f, place.Height() / std::max((border.Y + border.W) * unit, 0.01f));
  const float x[]{place.Min.X, place.Min.X + border.X * unit * shrinkX, place.Max.X - border.Z * unit * shrinkX,
                  place.Max.X};
  const float y[]{place.Min.Y, place.Min.Y + border.Y * unit * shrinkY, place.Max.Y - border.W * unit * shrinkY,
                  place.Max.Y};
  const float u[]{0, border.X / pixels.X, 1 - border.Z / pixels.X, 1};
  const float v[]{0, border.Y / pixels.Y, 1 - border.W / pixels.Y, 1};
  for (int row = 0; row < 3; ++row)
    for (int column = 0; column < 3; ++column)
      if (x[column + 1] > x[column] && y[row + 1] > y[row])
        mesh.AddQuad({{x[column], y[row]}, {x[column + 1], y[row + 1]}},
                     Within(uv, Rect{{u[column], v[row]}, {u[column + 1], v[row + 1]}}), Tint());
}

void UiImage::AddTiled(UiDrawing& mesh, const Rect& place) const {
  if (!_sprite) {
    mesh.AddQuad(place, WholeUv, Tint());
    return;
  }
  const float unit = PixelOf(*_sprite);
  Vec2 tile = _sprite->Pixels().Size() * unit;
  tile = {std::max({tile.X, place.Width() / MostTiles, 1.f}), std::max({tile.Y, place.Height() / MostTiles, 1.f})};
  for (float y = place.Min.Y; y < place.Max.Y; y += tile.Y)
    for (float x = place.Min.X; x < place.Max.X; x += tile.X) {
      const Vec2 size{std::min(tile.X, place.Max.X - x), std::min(tile.Y, place.Max.Y - y)};
      mesh.AddQuad({{x, y}, Vec2{x, y} + size}, Within(_sprite->Uv(), Rect{{}, size / tile}), Tint());
    }
}

void UiImage::AddFilled(UiDrawing& mesh, const Rect& place) const {
  const Rect uv = _sprite ? _sprite->Uv() : WholeUv;
  if (_fill <= 0) return;
  Rect share = WholeUv;
  switch (_fillFrom) {
    case FillFrom::Left: share.Max.X = _fill; break;
    case FillFrom::Right: share.Min.X = 1 - _fill; break;
    case FillFrom::Lower: share.Max.Y = _fill; break;
    case FillFrom::Upper: share.Min.Y = 1 - _fill; break;
    default:
      if (_fill < 1) {
        AddWedge(mesh, place, uv);
        return;
      }
  }
  mesh.AddQuad(Within(place, share), Within(uv, share), Tint());
}

// Adds a wedge around the centre that starts at the middle of the upper edge. The corners of the image lie at 1/8, 3/8,
// 5/8 and 7/8 of a full turn.
void UiImage::AddWedge(UiDrawing& mesh, const Rect& place, const Rect& uv) const {
  const bool clockwise = _fillFrom == FillFrom::Clockwise;
  auto edgeAt = [&](float turn) {
    const float angle = turn * 2 * Pi;
    Vec2 way{std::sin(angle), std::cos(angle)};
    way = way / std::max(std::abs(way.X), std::abs(way.Y)) * 0.5f;
    return Vec2{0.5f + (clockwise ? way.X : -way.X), 0.5f + way.Y};
  };
  auto add = [&](Vec2 share) {
    const Vec2 at = Within(place, share);
    mesh.Vertices.push_back({{at.X, at.Y, 0}, Within(uv, share), Tint()});
    return uint32_t(mesh.Vertices.size() - 1);
  };
  const uint32_t center = add({0.5f, 0.5f});
  uint32_t last = add(edgeAt(0));
  for (float corner : {0.125f, 0.375f, 0.625f, 0.875f, 1.f}) {
    const uint32_t next = add(edgeAt(std::min(corner, _fill)));
    mesh.AddTriangle(center, last, next);
    last = next;
    if (corner >= _fill) break;
  }
}
