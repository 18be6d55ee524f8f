#include "engine/land/landform.hpp"

#include "engine/render/value_noise.hpp"

namespace {
constexpr float BinSize = 16;
constexpr float Faint = 0.02f;  // a weight that doesn't show

float Wandering(Vec2 at, float large, float small, uint32_t seed) {  // from -1 to 1
  return ValueNoise::Smooth({at.X * large, at.Y * large}, seed) * 1.4f +
         ValueNoise::Smooth({at.X * small, at.Y * small}, seed + 1) * 0.6f - 1;
}

// The camera looks north and down, so wild ground just south of open ground must not rise into its view.
float HighestBeside(const LandShape::Nearest& open, float outside, Vec2 at) {
  constexpr float Step = 0.7f, Southward = 0.62f, Northward = 4;
  const float x = at.X - open.Point.X, z = at.Y - open.Point.Y;
  const float southness = Softened(-z / std::max(std::sqrt(x * x + z * z), 0.01f) * 1.5f + 0.25f);
  const float far = outside / Landform::Reach, farther = far * far * far;  // the limit is gone at the end of the reach
  return open.Height + Step + Lerp(Northward, Southward, southness) * outside + 30 * farther * farther;
}
}  // namespace

float CoverStack::WeightOf(int cover) const {
  for (int i = 0; i < _count; ++i)
    if (_layers[i].Cover == cover) return _layers[i].Weight;
  return 0;
}

int CoverStack::Shown() const {
  int top = _count - 1;
  while (top > 0 && _layers[top].Weight < 0.5f) --top;
  return _layers[top].Cover;
}

void CoverStack::Lay(int cover, float weight) {
  int kept = 0;
  for (int i = 0; i < _count; ++i) {
    if (_layers[i].Cover > cover) _layers[i].Weight *= 1 - weight;
    if (_layers[i].Weight > Faint) _layers[kept++] = _layers[i];
  }
  _count = kept;
  // What shows through the thinned layers has to be this cover, not one that they were hiding.
  const bool liesUnder = _count == 0 || (_layers[_count - 1].Cover > cover && weight > Faint);
  Mix(cover, liesUnder ? std::min(1.f, weight * 4) : weight);
}

void CoverStack::Mix(int cover, float weight) {
  if (weight <= Faint) return;
  int place = 0;
  while (place < _count && _layers[place].Cover < cover) ++place;
  if (place < _count && _layers[place].Cover == cover) {
    _layers[place].Weight = std::max(_layers[place].Weight, weight);
  } else if (_count < Most) {
    std::copy_backward(_layers + place, _layers + _count, _layers + _count + 1);
    _layers[place] = {cover, weight};
    ++_count;
  }
}

Landform::Landform(Terrain relief, std::vector<GroundCover> covers, std::vector<LandShape> shapes)
    : _relief(std::move(relief)), _covers(std::move(covers)), _shapes(std::move(shapes)) {
  if (_covers.empty()) _covers.emplace_back();
  for (auto& cover : _covers)
    _followers.push_back({CoverNamed(cover.Patches), CoverNamed(cover.Shore), CoverNamed(cover.Steep)});
  std::ranges::stable_sort(_shapes, {}, &LandShape::Kind);
  for (int i = 0; auto& shape : _shapes) {
    if (shape.Kind == ShapeKind::Road) shape.RoundCorners();
    _coverOfShape.push_back(CoverNamed(shape.Cover));
    const float reach = std::max({shape.IsOpen() ? Reach : 0, shape.HasHeight() ? shape.Bank : 0, shape.Verge});
    _influence.push_back(Grown(shape.Box(), shape.Width / 2 + shape.Ragged + reach));
    PutIntoBins(i++);
  }
}

void Landform::PutIntoBins(int shape) {
  const Rect& box = _influence[size_t(shape)];
  if (!(box.Width() >= 0)) return;  // it has no points
  for (int x = FloorToInt(box.Min.X / BinSize); x <= FloorToInt(box.Max.X / BinSize); ++x)
    for (int z = FloorToInt(box.Min.Y / BinSize); z <= FloorToInt(box.Max.Y / BinSize); ++z)
      _bins[BinOf(x, z)].push_back(shape);
}

int Landform::CoverNamed(std::string_view name) const {
  const auto found = std::ranges::find(_covers, name, &GroundCover::Name);
  return name.empty() || found == _covers.end() ? -1 : int(found - _covers.begin());
}

LandSample Landform::At(Vec2 at) const {
  LandSample sample{.Height = _relief.Height(at), .Beyond = Reach};
  const auto bin = _bins.find(BinOf(FloorToInt(at.X / BinSize), FloorToInt(at.Y / BinSize)));
  if (bin == _bins.end()) return sample;
  const float rough = Wandering(at, 0.09f, 0.33f, 21), ragged = Wandering(at, 0.13f, 0.37f, 23);

  // Floors are laid over the wild ground, which they also limit: the height is wild * wildShare + laid.
  float wild = sample.Height, wildShare = 1, laid = 0;
  for (int number : bin->second) {
    if (!_influence[size_t(number)].Contains(at)) continue;
    const LandShape& shape = _shapes[size_t(number)];
    const LandShape::Nearest nearest = shape.At(at);
    const float outside = nearest.Outside + ragged * shape.Ragged;
    const float height = nearest.Height + rough * shape.Rough;
    const float share = Softened(1 - outside / std::max(shape.Bank, 0.01f));
    if (shape.IsOpen()) sample.Beyond = std::min(sample.Beyond, outside);
    switch (shape.Kind) {
      case ShapeKind::Wild: wild = Lerp(wild, height, share); break;
      case ShapeKind::Floor:
      case ShapeKind::Road:
        if (outside < Reach) wild = std::min(wild, HighestBeside(nearest, std::max(outside, 0.f), at));
        wildShare *= 1 - share;
        laid = Lerp(laid, height, share);
        break;
      case ShapeKind::Cut:
        if (height >= wild * wildShare + laid) break;
        wildShare *= 1 - share;
        laid = Lerp(laid, height, share);
        break;
      case ShapeKind::Water:
        if (outside <= 0) sample.Water = number;
        break;
      default: break;
    }
    if (const int cover = _coverOfShape[size_t(number)]; cover >= 0) {
      const float offCover = shape.Track > 0 ? nearest.Outside + (shape.Width - shape.Track) / 2 : outside;
      if (offCover < shape.Verge) sample.Covers.Lay(cover, Clamp01(0.5f - offCover / (2 * shape.Verge)));
    }
  }
  sample.Height = wild * wildShare + laid;
  return sample;
}

void Landform::AddNature(LandSample& sample, Vec2 at, Vec3 normal) const {
  constexpr float ShoreHeight = 1.25f, Steep = 0.76f;  // metres; Y of the normal
  const Followers& with = _followers[size_t(sample.Covers.Shown())];
  if (with.Patches >= 0) sample.Covers.Mix(with.Patches, Clamp01(Wandering(at, 0.11f, 0.29f, 25) * 1.6f - 0.05f));
  if (with.Shore >= 0) sample.Covers.Mix(with.Shore, Clamp01(0.5f + (_relief.SeaLevel + ShoreHeight - sample.Height)));
  if (with.Steep >= 0) sample.Covers.Mix(with.Steep, Clamp01(0.5f + (Steep - normal.Y) * 3));
}

LandSample Landform::Whole(Vec2 at) const {
  LandSample sample = At(at);
  const Vec3 normal{sample.Height - At(at + Vec2{1, 0}).Height, 1, sample.Height - At(at + Vec2{0, 1}).Height};
  AddNature(sample, at, Normalized(normal));
  return sample;
}

float Landform::Height(Vec2 at) const {
  const int x = FloorToInt(at.X), z = FloorToInt(at.Y);
  const float u = at.X - float(x), v = at.Y - float(z);
  auto corner = [&](int right, int up, float share) {
    return share > 0 ? At({float(x + right), float(z + up)}).Height * share : 0;
  };
  if (SplitsFromCorner(x, z)) {
    if (u > v) return corner(0, 0, 1 - u) + corner(1, 0, u - v) + corner(1, 1, v);
    return corner(0, 0, 1 - v) + corner(0, 1, v - u) + corner(1, 1, u);
  }
  if (u + v < 1) return corner(0, 0, 1 - u - v) + corner(1, 0, u) + corner(0, 1, v);
  return corner(1, 1, u + v - 1) + corner(1, 0, 1 - v) + corner(0, 1, 1 - u);
}

Color Landform::PaintOf(int cover, Vec2 at) const {
  const GroundCover& look = _covers[size_t(cover)];
  return Lerp(look.Paint, look.Mottle, ValueNoise::Smooth(at * 0.13f, 11 + uint32_t(cover)) * 1.8f - 0.4f);
}

float Landform::WaterDepth(const LandSample& sample) const {
  return sample.Water < 0 ? -Reach : _shapes[size_t(sample.Water)].Height - sample.Height;
}
