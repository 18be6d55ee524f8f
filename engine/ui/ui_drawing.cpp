#include "engine/ui/ui_drawing.hpp"

void UiDrawing::Show(Ptr<Texture> picture) {
  const auto first = uint32_t(Indices.size());
  if (!_runs.empty() && _runs.back().FirstIndex == first) _runs.pop_back();
  if (_runs.empty() ? picture.Id() != 0 : _runs.back().Picture != picture) _runs.push_back({std::move(picture), first});
}

bool UiDrawing::DiffersInVerticesAlone(const UiDrawing& other) const {
  return Vertices.size() == other.Vertices.size() && Indices == other.Indices && _runs == other._runs;
}

void UiDrawing::Clear() {
  UiMesh::Clear();
  _runs.clear();
}
