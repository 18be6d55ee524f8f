#include "engine/assets/scene_reader.hpp"

#include <fmt/format.h>

#include "engine/scene/scene.hpp"

SceneReader::SceneReader(AssetIndex& index, const AssetInfo& info, const JsonDocument& document, Scene& scene)
    : _content(index), _tree(_content, info.File), _scene(scene) {
  JsonNode record = document.Root();
  if (record.Kind() == JsonKind::List) {
    size_t i = 0;
    document.Root().Items([&](const JsonNode& item) {
      if (i++ == info.IndexInFile) record = item;
    });
  }
  record.Members([&](std::string_view name, const JsonNode& value) {
    if (name == "roots")
      value.Items([&](const JsonNode& root) { _roots.push_back(root); });
    else if (!ContentReader::IsHeader(name))
      Problems().push_back(fmt::format("{}: {} has no field \"{}\"", info.File, info.Name, name));
  });
}

bool SceneReader::Next() {
  if (_next == _roots.size()) return _tree.ReadNextValues();
  _tree.Build(_roots[_next++], &_scene);
  return true;
}
