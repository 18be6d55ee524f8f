// The look of the whole interface, in one file: colours, measures, shapes, text styles and common presets.
#pragma once
#include "engine/assets/asset.hpp"
#include "engine/assets/late_content.hpp"
#include "engine/core/name.hpp"
#include "engine/data/data_reader.hpp"
#include "engine/data/data_writer.hpp"
#include "engine/text/text_style.hpp"
#include "engine/ui/theme/shape_style.hpp"

template <class T> struct ByName {  // values with names; in files, an object whose members may have any name
  std::vector<std::pair<Name, T>> All;
  const T* Find(Name name) const {
    for (auto& [known, value] : All)
      if (known == name) return &value;
    return nullptr;
  }
};
template <class T> void ReadValue(ByName<T>& to, const JsonNode& from, DataReader& reader) {
  if (from.Kind() != JsonKind::Object) {
    reader.Expected("an object");
    return;
  }
  to.All.clear();
  from.Members([&](std::string_view name, const JsonNode& value) {
    DataReader::Step step(reader, name);
    reader.Read(to.All.emplace_back(Name(name), T()).second, value);
  });
}

template <class T> void WriteValue(const ByName<T>& from, DataWriter& writer) {
  writer.Json.BeginObject();
  for (auto& [name, value] : from.All) {
    writer.Json.Name(name.Text());
    writer.Write(value);
  }
  writer.Json.EndObject();
}

struct ForTemplates {};  // a part that isn't stored here, since only short_form.hpp reads it
inline void ReadValue(ForTemplates&, const JsonNode&, DataReader&) {}
inline void WriteValue(const ForTemplates&, DataWriter& writer) { writer.Json.Raw("null"); }

class Theme : public Asset, public ReadAtStart {
 public:
  static const Theme& Current();  // an empty one until a file has defined one

  std::optional<Color> FindColor(std::string_view text) const;  // "bronze", "bronze/40" or "#b07a3c"
  const ShapeStyle* FindShape(Name name) const { return _shapes.Find(name); }
  const TextStyle* FindText(Name name) const { return _texts.Find(name); }
  bool HasPreset(Name name) const { return _presets.Find(name); }

  void OnLoaded() override;
  void Validate(Checker& check) const override;
  void Describe(Fields& f) override;

 private:
  template <class F> void EachPaint(this auto& self, F visit);
  ByName<Color> _colors;
  ByName<ShapeStyle> _shapes;
  ByName<TextStyle> _texts;
  ForTemplates _measures;
  ByName<ForTemplates> _presets;
};

// Presets that aren't in the theme, such as those of a single window. All templates can use them, so no two may have
// the same name. "additions" extends presets of the theme, by their names, wherever they are used. The game uses it to
// add components that the engine doesn't know.
class UiPresets : public Asset {
 public:
  void Validate(Checker& check) const override;
  void Describe(Fields& f) override {
    f("presets", _presets);
    f("additions", _additions);
  }

 private:
  ForTemplates _presets;
  ByName<ForTemplates> _additions;
};
