// Trees, rocks and buildings on the map. They stand up from it, as on old maps: each is its own model, seen from the
// south, in a few flat tones with ink around it.
#include "engine/math/quaternion.hpp"
#include "game/ui/windows/map/drawing/map_picture.hpp"
#include "game/ui/windows/map/drawing/map_survey.hpp"

namespace {
constexpr float Rise = 0.6f;  // how far up the page a metre of height goes
constexpr int Fine = 2;       // dots along the side of a pixel, for smooth edges

// The drawing of one thing, made of dots that are smaller than the picture's pixels.
class Sketch {
 public:
  void Begin(RectInt pixels) {
    _pixels = pixels;
    _width = pixels.Width() * Fine;
    _height = pixels.Height() * Fine;
    _dots.assign(size_t(_width * _height), {});
  }

  // x and y of the corners are pixels of the picture, z is the height in metres: what is higher lies in front.
  void Add(std::array<Vec3, 3> corners, MapPicture::Paint paint, Vec3 normal) {
    for (Vec3& corner : corners)
      corner = {(corner.X - float(_pixels.Min.X)) * Fine, (corner.Y - float(_pixels.Min.Y)) * Fine, corner.Z};
    const auto& [a, b, c] = corners;
    const float area = (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);
    if (std::abs(area) < 1e-4f) return;
    const Vec3 least = Min(a, Min(b, c)), most = Max(a, Max(b, c));
    for (int y = std::max(FloorToInt(least.Y), 0); y <= std::min(FloorToInt(most.Y), _height - 1); ++y)
      for (int x = std::max(FloorToInt(least.X), 0); x <= std::min(FloorToInt(most.X), _width - 1); ++x) {
        const Vec2 at{float(x) + 0.5f - a.X, float(y) + 0.5f - a.Y};
        const float ofB = (at.X * (c.Y - a.Y) - at.Y * (c.X - a.X)) / area,
                    ofC = (at.Y * (b.X - a.X) - at.X * (b.Y - a.Y)) / area;
        if (ofB < 0 || ofC < 0 || ofB + ofC > 1) continue;
        const float height = a.Z + (b.Z - a.Z) * ofB + (c.Z - a.Z) * ofC;
        if (Dot& dot = _dots[size_t(y * _width + x)]; height > dot.Height) dot = {height, paint, normal};
      }
  }

  void PaintOn(MapPicture& picture, int inkDots, float inkStrength) const {
    for (int y = std::max(_pixels.Min.Y, 0); y < std::min(_pixels.Max.Y, picture.Height); ++y)
      for (int x = std::max(_pixels.Min.X, 0); x < std::min(_pixels.Max.X, picture.Width); ++x) {
        const MapPicture::Paint under = picture.At(x, y);
        MapPicture::Paint sum;
        for (int i = 0; i < Fine * Fine; ++i) {
          const int dotX = (x - _pixels.Min.X) * Fine + i % Fine, dotY = (y - _pixels.Min.Y) * Fine + i / Fine;
          const Dot& dot = At(dotX, dotY);
          sum +=
              LerpUnclamped(dot.IsSet() ? dot.Paint : under, MapPicture::Ink, InkAt(dotX, dotY, inkDots) * inkStrength);
        }
        picture.Set(x, y, sum / (Fine * Fine));
      }
  }

 private:
  struct Dot {
    float Height = Buried;
    MapPicture::Paint Paint;
    Vec3 Normal;
    bool IsSet() const { return Height > Buried; }
  };
  static constexpr float Buried = -0.05f;

  const Dot& At(int x, int y) const {
    static constexpr Dot Nothing{Buried, {}, {}};
    return x >= 0 && y >= 0 && x < _width && y < _height ? _dots[size_t(y * _width + x)] : Nothing;
  }

  // Returns the strength of the ink at a dot: strong around the whole thing, weaker where one part stands in front of
  // another and at sharp edges.
  float InkAt(int x, int y, int inkDots) const {
    constexpr float Step = 0.55f, Corner = 0.45f;
    const Dot& dot = At(x, y);
    if (!dot.IsSet())
      return At(x - inkDots, y).IsSet() || At(x + inkDots, y).IsSet() || At(x, y - inkDots).IsSet() ||
             At(x, y + inkDots).IsSet();
    float ink = 0;
    for (const Dot* beside : {&At(x + 1, y), &At(x, y + 1)}) {
      if (!beside->IsSet()) continue;
      if (std::abs(beside->Height - dot.Height) > Step) return 0.8f;
      if (::Dot(beside->Normal, dot.Normal) < Corner) ink = 0.55f;
    }
    return ink;
  }

  RectInt _pixels;
  int _width = 0, _height = 0;
  std::vector<Dot> _dots;
};

MapPicture::Paint ToneOf(Color color, Vec3 normal) {
  constexpr Vec3 ToLight{-0.62f, 0.76f, -0.2f};
  const float light = Dot(normal, ToLight);
  const MapPicture::Paint own{color.R, color.G, color.B};
  return LerpUnclamped(MapPicture::Paper, own, 0.68f) * (light > 0.62f ? 1.03f : light > 0.1f ? 0.9f : 0.75f);
}

void SketchThing(const MapSurvey::Model& model, const PlacedCopy& thing, Vec2 foot, float scale, Sketch& sketch) {
  const Quat turn = Quat::Euler(0, thing.Turn, 0);
  for (const MapSurvey::Face& face : model.Faces) {
    std::array<Vec3, 3> corners;
    for (size_t i = 0; i < 3; ++i) corners[i] = turn * (face.Corners[i] * thing.Scale);
    Vec3 normal = Normalized(Cross(corners[1] - corners[0], corners[2] - corners[0]));
    if (Dot(normal, {0, 1, -Rise}) < 0) normal = -normal;  // leaves and sails are seen from either side
    for (Vec3& corner : corners)
      corner = {foot.X + corner.X * scale, foot.Y + (corner.Z + corner.Y * Rise) * scale, corner.Y};
    sketch.Add(corners, ToneOf(face.Paint, normal), normal);
  }
}
}  // namespace

void PaintMapThings(const MapSurvey& survey, MapPicture& picture) {
  constexpr float LeastPixels = 9, FinePen = 4;
  const float scale = picture.PixelsPerMetre;
  Sketch sketch;
  for (const PlacedCopy& thing : survey.Things) {
    const MapSurvey::Model& model = survey.Models[size_t(thing.Kind)];
    const float radius = model.Radius * std::max(thing.Scale.X, thing.Scale.Z) * scale;
    const float height = model.Height * thing.Scale.Y * scale * Rise;
    if (radius + height < LeastPixels) continue;

    const Vec2 foot = (FromAbove(thing.Position) - picture.Origin) * scale;
    const RectInt pixels{{FloorToInt(foot.X - radius) - 2, FloorToInt(foot.Y - radius) - 2},
                         {FloorToInt(foot.X + radius) + 3, FloorToInt(foot.Y + radius + height) + 3}};
    if (pixels.Max.X <= 0 || pixels.Max.Y <= 0 || pixels.Min.X >= picture.Width || pixels.Min.Y >= picture.Height)
      continue;
    sketch.Begin(pixels);
    SketchThing(model, thing, foot, scale, sketch);
    sketch.PaintOn(picture, scale > FinePen ? 2 : 1, 0.85f);
  }
}
