// Values that shaders read, by their names.
#pragma once
#include <optional>
#include <span>
#include <utility>
#include <variant>
#include <vector>

#include "engine/core/name.hpp"
#include "engine/math/color.hpp"
#include "engine/math/matrix.hpp"
#include "engine/render/texture.hpp"

class DataReader;
class DataWriter;
class JsonNode;

using PropertyValue = std::variant<float, Color, Vec4, Mat4, Ptr<Texture>, std::vector<Vec4>>;

// The value if it has this type. Four numbers count as a colour too: that is how files write colours brighter than 1.
template <class T> std::optional<T> As(const PropertyValue* value) {
  if (!value) return std::nullopt;
  if (const T* typed = std::get_if<T>(value)) return *typed;
  if constexpr (std::is_same_v<T, Color>)
    if (const Vec4* numbers = std::get_if<Vec4>(value)) return Color{numbers->X, numbers->Y, numbers->Z, numbers->W};
  return std::nullopt;
}

// A short list: shaders have a dozen properties at most. Copies are independent.
class PropertySet {
 public:
  void Set(Name property, PropertyValue value);
  void Remove(Name property);
  void Clear() { _values.clear(); }

  const PropertyValue* Find(Name property) const;  // null if it isn't set
  bool Has(Name property) const { return Find(property); }
  template <class T> std::optional<T> Get(Name property) const { return As<T>(Find(property)); }

  bool IsEmpty() const { return _values.empty(); }
  const std::vector<std::pair<Name, PropertyValue>>& All() const { return _values; }

 private:
  std::vector<std::pair<Name, PropertyValue>> _values;
};

void ReadValue(PropertySet& to, const JsonNode& from, DataReader& reader);
void WriteValue(const PropertySet& from, DataWriter& writer);
