#include "engine/ui/ui_drawing.hpp"

void UiDrawing::Show(Ptr<Texture> picture) {
  const auto first = uint32_t(Indices.size());
  if (!_runs.empty() && _runs.back().FirstIndex == first) _runs.pop_back();
  if (_runs.empty() ? picture.Id() != 0 : _runs.back().Picture != picture) _runs.push_back({std::move(picture), first});
}

void UiDrawing::Clear() {
  UiMesh::Clear();
  _runs.clear();
}
