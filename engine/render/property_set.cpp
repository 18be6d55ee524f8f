/*
 * Keeps shader values as a list of name and value pairs, and reads and writes such a list as a
 * JSON object. Set replaces the value of a name that is already there, so each name occurs once,
 * and Find can stop at the first match. Reading adds to the set it is given: values that the
 * object doesn't name stay.
 */
#include "engine/render/property_set.hpp"

#include "engine/data/data_reader.hpp"
#include "engine/data/data_writer.hpp"

void PropertySet::Set(Name property, PropertyValue value) {
  for (auto& [name, old] : _values)
    if (name == property) {
      // The new value may have another type than the old one; the entry keeps its place in the
      // list.
      old = std::move(value);
      return;
    }
  _values.emplace_back(property, std::move(value));
}

void PropertySet::Remove(Name property) {
  std::erase_if(_values, [&](auto& value) { return value.first == property; });
}

const PropertyValue* PropertySet::Find(Name property) const {
  for (auto& [name, value] : _values)
    if (name == property) return &value;
  // A pointer from here points into the list, so it must not be kept across a later Set, Remove or
  // Clear.
  return nullptr;
}

// In files, a value is a number, a colour as text, a list of four numbers, or a texture as {"texture": "its address"}.
void ReadValue(PropertySet& to, const JsonNode& from, DataReader& reader) {
  if (from.Kind() != JsonKind::Object) {
    reader.Expected("an object with the values of a shader");
    return;
  }
  from.Members([&](std::string_view name, const JsonNode& value) {
    DataReader::Step step(reader, name);
    // The first argument only supplies the type to read and its starting value.
    auto read = [&]<class T>(T typed, const JsonNode& node) {
      reader.Read(typed, node);
      to.Set(Name(name), typed);
    };
    // The form of the JSON value decides the type, not the shader. [2, 1, 0, 1] is stored as a
    // Vec4 even if it is meant as a colour; As<Color> converts it when it is asked for.
    switch (value.Kind()) {
      case JsonKind::Number: return read(0.f, value);
      case JsonKind::Text: return read(Color(), value);
      case JsonKind::List: return read(Vec4(), value);
      case JsonKind::Object:
        if (JsonNode texture = value["texture"]) return read(Ptr<Texture>(), texture);
        // An object without "texture" is reported like any other unsuitable value, and nothing is
        // set for its name.
        [[fallthrough]];
      default: reader.Expected("a number, a colour, four numbers or {\"texture\": \"its address\"}");
    }
  });
}

void WriteValue(const PropertySet& from, DataWriter& writer) {
  writer.Json.BeginObject();
  for (auto& [name, value] : from.All()) {
    writer.Json.Name(name.Text());
    if (auto* number = std::get_if<float>(&value))
      writer.Write(*number);
    else if (auto* color = std::get_if<Color>(&value))
      writer.Write(*color);
    else if (auto* vector = std::get_if<Vec4>(&value))
      writer.Write(*vector);
    else if (auto* texture = std::get_if<Ptr<Texture>>(&value)) {
      // The wrapping object tells a texture from a colour, which is also written as text.
      writer.Json.BeginObject();
      writer.Json.Name("texture");
      writer.Write(*texture);
      writer.Json.EndObject();
    } else
      writer.Json.Raw("null");  // matrices and lists come from code alone
  }
  writer.Json.EndObject();
}
