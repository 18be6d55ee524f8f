/*
 * Reads the theme, resolves its colour names and makes it available to the whole interface.
 * Reading stores just the names in each Paint; OnLoaded looks them up once the colours are known,
 * fills in the values used for drawing and makes this theme the current one. Validate walks the
 * same paints through EachPaint and reports names that can't be found. UiPresets checks its
 * additions against the current theme, so that has to be loaded first.
 */
#include "engine/ui/theme/theme.hpp"

#include <fmt/format.h>

#include <charconv>

#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"

REGISTER_TYPE(Theme);
REGISTER_TYPE(UiPresets);

static Ref<Theme> current;

const Theme& Theme::Current() {
  // Stands in until a theme is loaded, so that callers get a valid reference whose lookups by name
  // find nothing.
  static auto& none = *new Ptr<Theme>(Make<Theme>());
  return current ? *current : *none;
}

void ReadValue(Paint& to, const JsonNode& from, DataReader& reader) {
  std::vector<std::string> names(1);
  if (from.Kind() == JsonKind::List)
    reader.Read(names, from);
  else
    reader.Read(names[0], from);
  if (names.empty() || names.size() > 2) {
    reader.Expected("a colour, or two");
    return;
  }
  // A single name is both front and back, so "bronze" gives a gradient between equal colours.
  // WriteValue therefore writes two names even for one colour.
  to.Upper = names.front();
  to.Lower = names.back();
}
void WriteValue(const Paint& from, DataWriter& writer) { writer.Write(std::vector{from.Upper, from.Lower}); }

void ShapeLayer::Describe(Fields& f) {
  f("paint", Paint);
  f("inset", Inset);
  f("offset", Offset);
  f("line", Line);
  f("bevel", Bevel);
  f("soft", Soft);
  f("ornament", Ornament);
  f("tile", Tile);
  f("sides", Sides);
}
void ShapeChange::Describe(Fields& f) {
  f("brightness", Brightness);
  f("alpha", Alpha);
  f("offset", Offset);
  f("over", Over);
}
void ShapeStyle::Describe(Fields& f) {
  f("corner", Corner);
  f("radius", Radius);
  f("layers", Layers);
  f("hovered", Hovered);
  f("selected", Selected);
  f("pressed", Pressed);
  f("disabled", Disabled);
}

void Theme::Describe(Fields& f) {
  f("colors", _colors);
  f("shapes", _shapes);
  f("texts", _texts);
  f("measures", _measures);
  f("presets", _presets);
}

std::optional<Color> Theme::FindColor(std::string_view text) const {
  const size_t slash = text.find('/');
  const std::string_view name = text.substr(0, slash);
  // Text that is a colour in itself comes before the names of the theme.
  std::optional<Color> color = Color::Parse(name);
  if (!color)
    if (auto* known = _colors.Find(Name(name))) color = *known;
  if (!color || slash == text.npos) return color;
  int percent = 0;
  const char* end = text.data() + text.size();
  // Anything after the number makes the whole text invalid, as in "bronze/40x". Otherwise the
  // percentage scales the opacity that the colour already has: 40 turns an alpha of 0.5 into 0.2.
  if (std::from_chars(text.data() + slash + 1, end, percent).ptr != end) return std::nullopt;
  return color->WithAlpha(color->A * float(percent) / 100);
}

// Taking self as a parameter lets one body serve both callers: OnLoaded gets paints that it can
// change, Validate constant ones.
template <class F> void Theme::EachPaint(this auto& self, F visit) {
  auto visitAll = [&](auto& layers) {
    for (auto& layer : layers) visit(layer.Paint);
  };
  for (auto& [name, style] : self._shapes.All) {
    visitAll(style.Layers);
    for (auto* change : {&style.Hovered, &style.Selected, &style.Pressed, &style.Disabled})
      if (*change) visitAll((*change)->Over);
  }
  // Paints of texts may be left out. Those without a name are skipped and keep their values,
  // instead of being reported or coloured as unknown.
  for (auto& [name, style] : self._texts.All)
    for (auto* paint : {&style.Paint, &style.OutlinePaint, &style.ShadowPaint})
      if (!paint->Upper.empty()) visit(*paint);
}

void Theme::OnLoaded() {
  // A missing colour shows up as bright magenta, but doesn't stop the theme from loading.
  constexpr Color Unknown{1, 0, 1, 1};
  EachPaint([&](Paint& paint) {
    paint.Above = FindColor(paint.Upper).value_or(Unknown);
    paint.Below = FindColor(paint.Lower).value_or(Unknown);
  });
  current = this;
}

void Theme::Validate(Checker& check) const {
  EachPaint([&](const Paint& paint) {
    for (auto& name : {paint.Upper, paint.Lower})
      check.Expect(FindColor(name).has_value(), fmt::format("has no colour \"{}\"", name));
  });
}

void UiPresets::Validate(Checker& check) const {
  for (auto& [name, addition] : _additions.All)
    check.Expect(Theme::Current().HasPreset(name),
                 fmt::format("adds to \"{}\", which the theme doesn't have", name.Text()));
}
