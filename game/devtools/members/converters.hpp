// Converts the text of options to values, and results to text.
//
// Every type that can be a field in a data file can be an option, except a Ptr or Ref to an asset. To read a type in
// another form, specialise Converter.
#pragma once
#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/value_ops.hpp"
#include "engine/math/color.hpp"
#include "engine/math/quaternion.hpp"
#include "engine/scene/scene.hpp"

// FromText throws a std::exception if the text isn't a valid value.
template <class T> struct Converter {
  static T FromText(std::string_view text) {
    T value{};
    if (TypeOf<T>().Parse(text, &value)) return value;
    throw std::invalid_argument(fmt::format("'{}' is no {}", text, TypeOf<T>().Name));
  }
};
template <class T> T ConvertFromString(std::string_view text) { return Converter<T>::FromText(text); }

// Splits "1 2", "1,2", "(1, 2)" or "[[1,2],[3,4]]" into its parts. Removes the outer brackets, but no inner ones.
std::vector<std::string_view> GetComponents(std::string_view text);
bool MeansNone(std::string_view text);

// clang-format off
template <> struct Converter<bool> { static bool FromText(std::string_view text); };
template <> struct Converter<Vec2Int> { static Vec2Int FromText(std::string_view text); };  // one number sets all parts
template <> struct Converter<Vec2> { static Vec2 FromText(std::string_view text); };
template <> struct Converter<Vec3> { static Vec3 FromText(std::string_view text); };
template <> struct Converter<Vec4> { static Vec4 FromText(std::string_view text); };
template <> struct Converter<Quat> { static Quat FromText(std::string_view text); };        // degrees about x, y and z
template <> struct Converter<Color> { static Color FromText(std::string_view text); };      // numbers, a name or "#f80"
template <> struct Converter<Color32> { static Color32 FromText(std::string_view text); };
template <> struct Converter<Ref<SceneObject>> { static Ref<SceneObject> FromText(std::string_view name); };
// clang-format on

std::array<int, 3> ThreeWholeNumbers(std::string_view text);
template <class V> requires std::same_as<decltype(V::Z), int> struct Converter<V> {
  static V FromText(std::string_view text) {
    const auto [x, y, z] = ThreeWholeNumbers(text);
    return {x, y, z};
  }
};

template <class T> struct Converter<std::vector<T>> {
  static std::vector<T> FromText(std::string_view text) {
    std::vector<T> all;
    for (auto piece : GetComponents(text)) all.push_back(ConvertFromString<T>(piece));
    return all;
  }
};
template <class T> struct Converter<std::optional<T>> {
  static std::optional<T> FromText(std::string_view text) {
    return text.empty() ? std::nullopt : std::optional(ConvertFromString<T>(text));
  }
};
template <std::derived_from<Component> T>
struct Converter<Ref<T>> {  // found by the name of its object, which must be active; otherwise null
  static Ref<T> FromText(std::string_view name) {
    if (MeansNone(name)) return nullptr;
    for (auto component : Scenes::FindAll<T>())
      if (component->Object().Name == name) return component;
    return nullptr;
  }
};

// ConvertFromString can read the result.
inline std::string ConvertToString(bool value) { return value ? "True" : "False"; }
inline std::string ConvertToString(std::string text) { return text; }
std::string ConvertToString(Vec3 value);
template <class T> std::string ConvertToString(const T& value) {
  if constexpr (requires { value->Object().Name; })
    return value ? value->Object().Name : "";
  else
    return TypeOf<T>().Print(&value);
}
