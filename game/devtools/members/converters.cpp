/*
 * Reads values from text typed by people. Vectors are split by GetComponents and each piece goes
 * through the converter of its number type; rotations and colours build on the vectors. Bad input
 * is reported by an exception, which TryConvert turns into nullopt where another form can still be
 * tried.
 */
#include "game/devtools/members/converters.hpp"

#include "game/core/collection_extensions.hpp"
#include "game/devtools/members/command_line_text.hpp"

using namespace CommandLineText;

namespace {
constexpr std::string_view Yes[]{"+", "1", "y", "yes", "on", "true", "apply", "approve"};
constexpr std::string_view No[]{"-", "0", "n", "no", "off", "false", "cancel", "discard"};
constexpr std::pair<std::string_view, Color> NamedColors[]{
    {"red", {1, 0, 0, 1}},   {"green", {0, 1, 0, 1}},         {"blue", {0, 0, 1, 1}},         {"white", {1, 1, 1, 1}},
    {"black", {0, 0, 0, 1}}, {"yellow", {1, 1, 0, 1}},        {"cyan", {0, 1, 1, 1}},         {"magenta", {1, 0, 1, 1}},
    {"clear", {0, 0, 0, 0}}, {"gray", {0.5f, 0.5f, 0.5f, 1}}, {"grey", {0.5f, 0.5f, 0.5f, 1}}};

// The first bracket must close at the very end. "(1,2),(3,4)" also begins and ends with brackets,
// but its first one closes at index 4, so nothing may be removed.
bool IsWrapped(std::string_view text, char open, char close) {
  if (!text.starts_with(open)) return false;
  int depth = 0;
  for (size_t i = 0; i < text.size(); ++i)
    if ((depth += (text[i] == open) - (text[i] == close)) == 0) return i + 1 == text.size();
  return false;
}

template <class V, class Number, size_t Count> V VectorFrom(std::string_view text) {
  const auto pieces = GetComponents(text);
  // A single piece is allowed here because it fills all components: "2" as a Vec3 gives 2, 2, 2.
  // No pieces leave zeros, and pieces beyond Count are ignored.
  if (pieces.size() > 1 && pieces.size() < Count)
    throw std::out_of_range(fmt::format("'{}' has fewer than {} components", text, Count));
  std::array<Number, Count> numbers{};
  for (size_t i = 0; i < Count && !pieces.empty(); ++i)
    numbers[i] = ConvertFromString<Number>(pieces[pieces.size() == 1 ? 0 : i]);
  return std::apply([](auto... all) { return V{all...}; }, numbers);
}

template <class T> std::optional<T> TryConvert(std::string_view text) try {
  return ConvertFromString<T>(text);
} catch (const std::exception&) { return std::nullopt; }
}  // namespace

std::vector<std::string_view> GetComponents(std::string_view text) {
  if (IsWrapped(text, '(', ')') || IsWrapped(text, '[', ']')) text = text.substr(1, text.size() - 2);
  std::vector<std::string_view> pieces;
  int depth = 0;
  for (size_t start = 0, i = 0; i <= text.size(); ++i) {
    if (i < text.size()) {
      // Both kinds of brackets share one depth, and separators count only at depth 0. So
      // "[[1,2],[3,4]]", without its outer pair, gives "[1,2]" and "[3,4]", which a nested vector
      // converter can split again.
      depth += (text[i] == '(' || text[i] == '[') - (text[i] == ')' || text[i] == ']');
      if (depth != 0 || (text[i] != ',' && text[i] != ' ')) continue;
    }
    // The comma and blank in "1, 2" leave an empty piece between them, which is dropped.
    if (i > start) pieces.push_back(text.substr(start, i - start));
    start = i + 1;
  }
  return pieces;
}

bool MeansNone(std::string_view text) { return Lower(text) == "null"; }

bool Converter<bool>::FromText(std::string_view text) {
  const std::string word = Lower(text);
  // Ignores case. A word in neither list throws, so a typing error isn't read as false.
  if (Contains(Yes, word) || Contains(No, word)) return Contains(Yes, word);
  throw std::invalid_argument("Not a valid input for Boolean: " + std::string(text));
}

std::array<int, 3> ThreeWholeNumbers(std::string_view text) { return VectorFrom<std::array<int, 3>, int, 3>(text); }
Vec2Int Converter<Vec2Int>::FromText(std::string_view text) { return VectorFrom<Vec2Int, int, 2>(text); }
Vec2 Converter<Vec2>::FromText(std::string_view text) { return VectorFrom<Vec2, float, 2>(text); }
Vec3 Converter<Vec3>::FromText(std::string_view text) { return VectorFrom<Vec3, float, 3>(text); }
Vec4 Converter<Vec4>::FromText(std::string_view text) { return VectorFrom<Vec4, float, 4>(text); }
// The text is read as a Vec3 of angles, so a single number sets all three.
Quat Converter<Quat>::FromText(std::string_view text) { return Quat::Euler(ConvertFromString<Vec3>(text)); }

Color Converter<Color>::FromText(std::string_view text) {
  // Four numbers are tried before three, because Vec3 ignores a fourth and the alpha would be
  // lost. "1 0 0" is too short for Vec4, so it is read as a Vec3 and gets an alpha of 1. Names and
  // codes fail both attempts and go on to the steps below.
  if (auto four = TryConvert<Vec4>(text)) return {four->X, four->Y, four->Z, four->W};
  if (auto three = TryConvert<Vec3>(text)) return {three->X, three->Y, three->Z, 1};
  for (auto& [name, color] : NamedColors)
    if (name == Lower(text)) return color;
  if (auto coded = Color::Parse(text)) return *coded;
  throw std::invalid_argument("Cant convert Color from input: " + std::string(text));
}

Color32 Converter<Color32>::FromText(std::string_view text) {
  const auto color = ConvertFromString<Color>(text);
  // Scales a channel from 0..1 to 0..255.
  auto byte = [](float channel) { return uint8_t(ToWhole(channel * 255)); };
  return {byte(color.R), byte(color.G), byte(color.B), byte(color.A)};
}

Ref<SceneObject> Converter<Ref<SceneObject>>::FromText(std::string_view name) {
  // A SceneObject is no component, so it is found through the Transform of that name. Both "null"
  // and an unknown name give null, without an exception.
  auto place = ConvertFromString<Ref<Transform>>(name);
  return place ? &place->Object() : nullptr;
}

// Keeps one decimal, in a form that GetComponents can split again. 0.16 is written as 0.2, so a
// vector read back may differ slightly.
std::string ConvertToString(Vec3 value) { return fmt::format("({:.1f}, {:.1f}, {:.1f})", value.X, value.Y, value.Z); }
