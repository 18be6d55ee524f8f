// How curves, gradients and paths are written in files; their headers describe the forms.
#include "engine/data/data_reader.hpp"
#include "engine/data/data_writer.hpp"
#include "engine/math/baked_path.hpp"
#include "engine/math/gradient.hpp"

namespace {
struct CurveKeys {
  std::vector<CurveKey> All;
};

std::vector<CurveKey> Straightened(const std::vector<CurveKey>& keys) {
  std::vector<Vec2> points;
  for (auto& key : keys) points.push_back({key.Time, key.Value});
  return Curve::Straight(points).Keys;
}

void ReadValue(CurveKeys& to, const JsonNode& from, DataReader& reader) {
  std::vector<CurveKey> keys;
  size_t numbers = 0;  // how many numbers each key has
  reader.ReadItems(from, [&](size_t, const JsonNode& item) {
    std::vector<float> key;
    reader.Read(key, item);
    if (key.size() != 2 && key.size() != 4) {
      reader.Expected("[time, value] or [time, value, slope before, slope after]");
      return;
    }
    if (numbers && numbers != key.size()) {
      reader.Expected("as long as the one before");
      return;
    }
    if (!keys.empty() && key[0] < keys.back().Time) {
      reader.Expected("later than the one before");
      return;
    }
    numbers = key.size();
    key.resize(4);
    keys.push_back({key[0], key[1], key[2], key[3]});
  });
  to.All = numbers == 2 ? Straightened(keys) : std::move(keys);
}
void WriteValue(const CurveKeys& from, DataWriter& writer) {
  const bool isStraight = from.All == Straightened(from.All);
  writer.Json.BeginList();
  for (auto& key : from.All) {
    writer.Json.BeginList().Value(key.Time).Value(key.Value);
    if (!isStraight) writer.Json.Value(key.SlopeIn).Value(key.SlopeOut);
    writer.Json.EndList();
  }
  writer.Json.EndList();
}

struct WholeCurve {
  CurveKeys Keys;
  CurveEnd Before = CurveEnd::Hold, After = CurveEnd::Hold;
  void Describe(Fields& f) {
    f("keys", Keys);
    f("before", Before);
    f("after", After);
  }
};

// Written as [0.5, value].
template <class Key> struct GradientKey : Key {
  friend void ReadValue(GradientKey& to, const JsonNode& from, DataReader& reader) {
    if (from.Kind() != JsonKind::List || from.Count() != 2) {
      reader.Expected("[place, value]");
      return;
    }
    bool isPlace = true;
    from.Items([&](const JsonNode& item) {
      if (std::exchange(isPlace, false))
        reader.Read(to.Place, item);
      else
        reader.Read(to.Value, item);
    });
  }
  friend void WriteValue(const GradientKey& from, DataWriter& writer) {
    writer.Json.BeginList().Value(from.Place);
    writer.Write(from.Value);
    writer.Json.EndList();
  }
};

struct WholeGradient {
  std::vector<GradientKey<Gradient::ColorKey>> Colors;
  std::vector<GradientKey<Gradient::AlphaKey>> Alphas;
  bool IsStepped = false;
  void Describe(Fields& f) {
    f("colors", Colors);
    f("alphas", Alphas);
    f("stepped", IsStepped);
  }
};

struct WholePath {
  BakedPath Is;
  void Describe(Fields& f) {
    f("x", Is.Position[0]);
    f("y", Is.Position[1]);
    f("z", Is.Position[2]);
    f("xForward", Is.Forward[0]);
    f("yForward", Is.Forward[1]);
    f("zForward", Is.Forward[2]);
    f("xUp", Is.Up[0]);
    f("yUp", Is.Up[1]);
    f("zUp", Is.Up[2]);
    f("totalLength", Is.Length);
  }
};
}  // namespace

void ReadValue(Curve& to, const JsonNode& from, DataReader& reader) {
  if (auto number = from.Number()) {
    to = Curve::Constant(float(*number));
    return;
  }
  WholeCurve read;
  if (from.Kind() == JsonKind::Object)
    reader.Read(read, from);
  else
    reader.Read(read.Keys, from);
  to = {std::move(read.Keys.All), read.Before, read.After};
}
void WriteValue(const Curve& from, DataWriter& writer) {
  const WholeCurve written{{from.Keys}, from.Before, from.After};
  const bool isPlain = from.Before == CurveEnd::Hold && from.After == CurveEnd::Hold;
  if (isPlain)
    writer.Write(written.Keys);
  else
    writer.Write(written);
}

void ReadValue(Gradient& to, const JsonNode& from, DataReader& reader) {
  WholeGradient read;
  const bool isPlain = from.Kind() == JsonKind::List;
  if (isPlain)
    reader.Read(read.Colors, from);
  else
    reader.Read(read, from);
  Gradient made;
  made.IsStepped = read.IsStepped;
  for (auto& key : read.Colors) {
    made.Colors.push_back(key);
    if (isPlain) made.Alphas.push_back({key.Place, key.Value.A});
  }
  for (auto& key : read.Alphas) made.Alphas.push_back(key);
  const bool isOrdered = std::ranges::is_sorted(made.Colors, {}, &Gradient::ColorKey::Place) &&
                         std::ranges::is_sorted(made.Alphas, {}, &Gradient::AlphaKey::Place);
  if (isOrdered)
    to = std::move(made);
  else
    reader.Expected("ordered by their places");
}
void WriteValue(const Gradient& from, DataWriter& writer) {
  WholeGradient written{.IsStepped = from.IsStepped};
  for (auto& key : from.Colors) written.Colors.push_back({key});
  for (auto& key : from.Alphas) written.Alphas.push_back({key});
  const bool isPlain = !from.IsStepped && std::ranges::equal(from.Colors, from.Alphas, [](auto& color, auto& alpha) {
    return color.Place == alpha.Place && color.Value.A == alpha.Value;
  });
  if (isPlain)
    writer.Write(written.Colors);
  else
    writer.Write(written);
}

void ReadValue(BakedPath& to, const JsonNode& from, DataReader& reader) {
  if (from.Kind() == JsonKind::List) {
    std::vector<Vec3> points;
    reader.Read(points, from);
    if (points.size() < 2)
      reader.Expected("two points at least");
    else
      to = BakedPath::Through(points);
  } else {
    WholePath read;
    reader.Read(read, from);
    to = std::move(read.Is);
  }
}
void WriteValue(const BakedPath& from, DataWriter& writer) { writer.Write(WholePath{from}); }
