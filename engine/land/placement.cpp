#include "engine/land/placement.hpp"

#include "engine/core/quick_random.hpp"
#include "engine/data/data_reader.hpp"
#include "engine/data/data_writer.hpp"
#include "engine/render/value_noise.hpp"

namespace {
constexpr float ShortestStep = 0.25f;  // in metres; a typing error must not make millions of copies

class Placer {
 public:
  Placer(const Placement& how, const Landform& land, std::span<const ThingSize> kinds, std::vector<TakenGround>& taken)
      : _how(how), _land(land), _kinds(kinds), _taken(taken) {}

  std::vector<PlacedCopy> All;

  void Stand(const Stands::One& place) {
    PlacedCopy one = Choose(place.At);
    one.Turn = place.Turn.value_or(one.Turn);
    if (place.Size) one.Scale = Vec3::One * *place.Size;
    Put(one);
  }

  void Follow(const PlacedRow& row) {
    for (size_t i = 0; i + 1 < row.Line.size(); ++i) {
      const Vec2 from = row.Line[i], way = row.Line[i + 1] - from;
      const int count = std::max(RoundToInt(Length(way) / std::max(row.Every, ShortestStep)), 1);
      const bool withEnd = !row.Fits && i + 2 == row.Line.size() && row.Line.back() != row.Line.front();
      for (int k = 0; k < count + withEnd; ++k) {
        PlacedCopy one = Choose(from + way * ((float(k) + (row.Fits ? 0.5f : 0)) / float(count)));
        if (_how.Turn || !Varies()) one.Turn += ToDegrees(std::atan2(-way.Y, way.X));
        if (row.Fits) one.Scale.X = Length(way) / float(count) / row.Every;
        Put(one);
      }
    }
  }

  void Strew(const Strewing& strewing) {
    if (strewing.In.size() < 3) return;
    const Rect box = BoxAround(strewing.In);
    const float step = std::max(strewing.Every, ShortestStep);
    // The random seed depends only on the strewing's own numbers, so that adding scenery to a LandSquare
    // doesn't shuffle the copies that are there.
    QuickRandom chance(SeedAt(box.Min) + SeedAt({strewing.Every, strewing.Beyond.Y}) * 31);
    const uint32_t patches = chance.Next();
    for (float z = box.Min.Y; z < box.Max.Y; z += step)
      for (float x = box.Min.X; x < box.Max.X; x += step) {
        const Vec2 at{x + chance.Share() * step, z + chance.Share() * step};
        if (!IsInside(strewing.In, at) || ValueNoise::Smooth(at * 0.12f, patches) < strewing.Clumps) continue;
        if (const PlacedCopy one = Choose(at); Suits(one, strewing)) Put(one);
      }
  }

 private:
  static uint64_t SeedAt(Vec2 at) { return uint64_t(RoundToInt(at.X * 16)) << 32 ^ uint32_t(RoundToInt(at.Y * 16)); }
  bool Varies() const { return _how.Size.X != _how.Size.Y; }
  float RadiusOf(const PlacedCopy& one) const { return _kinds[size_t(one.Kind)].Radius * one.Scale.Z; }

  // The random seed is the place itself, so that a new copy doesn't change the kind, turn or size of the others.
  PlacedCopy Choose(Vec2 at) const {
    QuickRandom chance(SeedAt(at));
    return {.Kind = int(chance.Next() % _kinds.size()),
            .Position = {at.X, 0, at.Y},
            .Turn = _how.Turn.value_or(Varies() ? chance.Between(0, 360) : 0),
            .Scale = Vec3::One * chance.Between(_how.Size.X, _how.Size.Y)};
  }

  void Put(PlacedCopy one) {
    one.Position.Y = _how.Level ? *_how.Level : _land.Height(FromAbove(one.Position));
    _taken.push_back({FromAbove(one.Position), RadiusOf(one)});
    All.push_back(one);
  }

  bool Suits(const PlacedCopy& one, const Strewing& strewing) const {
    const Vec2 at = FromAbove(one.Position);
    const LandSample ground = _land.At(at);
    const float depth = _land.WaterDepth(ground);
    if (ground.Beyond < strewing.Beyond.X || ground.Beyond > strewing.Beyond.Y) return false;
    if (depth < strewing.Depth.X || depth > strewing.Depth.Y) return false;
    for (auto layer : ground.Covers.Layers())
      if (_land.Covers()[size_t(layer.Cover)].IsWay) return false;
    const float radius = RadiusOf(one);
    for (const TakenGround& other : _taken) {
      const float x = other.At.X - at.X, z = other.At.Y - at.Y, apart = other.Radius + radius * 0.6f;
      if (x * x + z * z < apart * apart) return false;
    }
    const Vec2 slope{_land.At(at + Vec2{1, 0}).Height - ground.Height,
                     _land.At(at + Vec2{0, 1}).Height - ground.Height};
    if (ToDegrees(std::atan(Length(slope))) > strewing.Steepest) return false;
    return ground.Beyond < 0 || !Hides(at, ground.Height + _kinds[size_t(one.Kind)].Height * one.Scale.Y);
  }

  // Whether a thing that stands here hides open ground from the camera. Follows the view over its top down to the
  // ground.
  bool Hides(Vec2 at, float top) const {
    constexpr float Fall = 1.1f, Step = 1.5f, Waist = 1;  // in metres; Fall: how far the view falls per metre
    for (float north = Step; north < Landform::Reach; north += Step) {
      const LandSample behind = _land.At(at + Vec2{0, north});
      if (top - Fall * north < behind.Height + Waist) return false;
      if (behind.Beyond < -1) return true;
    }
    return false;
  }

  const Placement& _how;
  const Landform& _land;
  std::span<const ThingSize> _kinds;
  std::vector<TakenGround>& _taken;
};

void ReadStand(Stands& to, const JsonNode& from, DataReader& reader) {
  std::vector<float> numbers;
  reader.Read(numbers, from);
  if (numbers.size() < 2 || numbers.size() > 4) {
    reader.Expected("[x, z], perhaps with a turn and a size, or the name of a spot");
    return;
  }
  auto& one = to.Places.emplace_back(Vec2{numbers[0], numbers[1]});
  if (numbers.size() > 2) one.Turn = numbers[2];
  if (numbers.size() > 3) one.Size = numbers[3];
}
}  // namespace

std::vector<PlacedCopy> Placement::On(const Landform& land, std::span<const ThingSize> kinds,
                                      std::vector<TakenGround>& taken) const {
  if (kinds.empty()) return {};
  Placer placer(*this, land, kinds, taken);
  for (auto& place : At.Places) placer.Stand(place);
  if (Along) placer.Follow(*Along);
  if (Strewn) placer.Strew(*Strewn);
  return std::move(placer.All);
}

void ReadValue(Stands& to, const JsonNode& from, DataReader& reader) {
  to = {};
  bool isSeveral = false;
  from.Items([&](const JsonNode& item) { isSeveral |= item.Kind() == JsonKind::List; });
  if (auto name = from.Text())
    to.SpotName = *name;
  else if (isSeveral)
    reader.ReadItems(from, [&](size_t, const JsonNode& item) { ReadStand(to, item, reader); });
  else if (from.Kind() != JsonKind::List || from.Count() > 0)
    ReadStand(to, from, reader);
}

void WriteValue(const Stands& from, DataWriter& writer) {
  if (!from.SpotName.empty()) {
    writer.Json.Value(from.SpotName);
    return;
  }
  writer.Json.BeginList();
  for (auto& place : from.Places) {
    writer.Json.BeginList();
    writer.Json.Value(place.At.X);
    writer.Json.Value(place.At.Y);
    if (place.Turn) writer.Json.Value(*place.Turn);
    if (place.Size) writer.Json.Value(*place.Size);
    writer.Json.EndList();
  }
  writer.Json.EndList();
}

void LandSpot::Describe(Fields& f) {
  f("name", Name, Fill::Required);
  f("at", At);
  f("turn", Turn);
  f("room", Room);
}

void PlacedRow::Describe(Fields& f) {
  f("line", Line);
  f("every", Every);
  f("fits", Fits);
}

void Strewing::Describe(Fields& f) {
  f("in", In);
  f("every", Every);
  f("clumps", Clumps);
  f("beyond", Beyond);
  f("depth", Depth);
  f("steepest", Steepest);
}

void Placement::Describe(Fields& f) {
  f("at", At);
  f("along", Along);
  f("strewn", Strewn);
  f("turn", Turn);
  f("size", Size);
  f("level", Level);
}
