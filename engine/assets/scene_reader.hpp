// Makes the objects of a scene from its record in a file, piece by piece. They wake with the scene.
#pragma once
#include <string>
#include <vector>

#include "engine/assets/content_reader.hpp"

class SceneReader {
 public:
  SceneReader(AssetIndex& index, const AssetInfo& info, const JsonDocument& document, Scene& scene);

  bool Next();  // false when everything is there
  std::vector<std::string>& Problems() { return _tree.Problems(); }
  std::vector<MissingGuid>& MissingGuids() { return _tree.MissingGuids; }

 private:
  ContentReader _content;
  TreeReader _tree;
  Scene& _scene;
  std::vector<JsonNode> _roots;
  size_t _next = 0;
};
