/*
 * Looks up colour and alpha in separate lists of keys and joins the results. In files, a plain
 * list of colours supplies both: reading copies the alphas out of the colours, and writing goes
 * back to the plain list if that would restore the same alphas. The lookup is a binary search, so
 * reading refuses keys that aren't in order.
 */
#include "engine/math/gradient.hpp"

#include "engine/data/data_reader.hpp"
#include "engine/data/data_writer.hpp"

namespace {
// Needs at least one key, which Gradient::At checks beforehand.
template <class Key> auto ValueAt(const std::vector<Key>& keys, float place, bool isStepped) {
  auto next = std::ranges::upper_bound(keys, place, {}, &Key::Place);
  if (next == keys.end()) return keys.back().Value;
  // Before the first key its value holds. With steps at 0.5 and 1, place 0.3 takes the first
  // value, but 0.5 itself already takes the second, because the search looks for a later key.
  if (next == keys.begin() || isStepped) return next->Value;
  const Key &a = next[-1], &b = *next;
  // The next key lies strictly beyond the place, so this never divides by 0. Between 0.2 and 0.6,
  // place 0.3 gives 0.1 / 0.4 = 0.25.
  return LerpUnclamped(a.Value, b.Value, (place - a.Place) / (b.Place - a.Place));
}

template <class Key> void ReadKey(Key& to, const JsonNode& from, DataReader& reader) {
  if (from.Kind() != JsonKind::List || from.Count() != 2) return reader.Expected("[place, value]");
  bool isPlace = true;
  from.Items([&](const JsonNode& item) {
    // The exchange yields true for the first item and false for the second.
    std::exchange(isPlace, false) ? reader.Read(to.Place, item) : reader.Read(to.Value, item);
  });
}
template <class Key> void WriteKey(const Key& from, DataWriter& writer) {
  writer.Json.BeginList().Value(from.Place);
  writer.Write(from.Value);
  writer.Json.EndList();
}

}  // namespace

// These four stand in the namespace of Gradient, because argument-dependent lookup doesn't search
// the unnamed one inside it.
static void ReadValue(Gradient::ColorKey& to, const JsonNode& from, DataReader& reader) { ReadKey(to, from, reader); }
static void ReadValue(Gradient::AlphaKey& to, const JsonNode& from, DataReader& reader) { ReadKey(to, from, reader); }
static void WriteValue(const Gradient::ColorKey& from, DataWriter& writer) { WriteKey(from, writer); }
static void WriteValue(const Gradient::AlphaKey& from, DataWriter& writer) { WriteKey(from, writer); }

namespace {
struct WholeGradient {
  Gradient Is;
  void Describe(Fields& f) { f("colors", Is.Colors), f("alphas", Is.Alphas), f("stepped", Is.IsStepped); }
};

std::vector<Gradient::AlphaKey> AlphasOf(const std::vector<Gradient::ColorKey>& colors) {
  std::vector<Gradient::AlphaKey> alphas;
  for (auto& key : colors) alphas.push_back({key.Place, key.Value.A});
  return alphas;
}
}  // namespace

Color Gradient::At(float place) const {
  Color color = Colors.empty() ? Color::White : ValueAt(Colors, place, IsStepped);
  // Replaces the alpha that came with the colour.
  return color.WithAlpha(Alphas.empty() ? 1 : ValueAt(Alphas, place, IsStepped));
}

void ReadValue(Gradient& to, const JsonNode& from, DataReader& reader) {
  WholeGradient whole;
  Gradient& read = whole.Is;
  if (from.Kind() == JsonKind::List) {
    reader.Read(read.Colors, from);
    read.Alphas = AlphasOf(read.Colors);
  } else
    reader.Read(whole, from);
  // Equal places pass, and make a hard edge between two colours.
  bool isOrdered = std::ranges::is_sorted(read.Colors, {}, &Gradient::ColorKey::Place) &&
                   std::ranges::is_sorted(read.Alphas, {}, &Gradient::AlphaKey::Place);
  // If the order is wrong, `to` keeps its old value.
  isOrdered ? void(to = std::move(read)) : reader.Expected("ordered by their places");
}

void WriteValue(const Gradient& from, DataWriter& writer) {
  // The places of the alphas must match as well as their values. An empty gradient is plain, too,
  // and becomes an empty list.
  bool isPlain = !from.IsStepped && from.Alphas == AlphasOf(from.Colors);
  isPlain ? writer.Write(from.Colors) : writer.Write(WholeGradient{from});
}
