#include "game/ui/kit/widgets/row_pool.hpp"

#include <ranges>

#include "engine/scene/clone.hpp"
#include "engine/scene/scene.hpp"
#include "engine/ui/ui_rect.hpp"

SceneObject& RowPool::Take(SceneObject& model, Transform& column) {
  auto& idle = _idle[&model];
  Ref<SceneObject> row;
  for (; !row && !idle.empty(); idle.pop_back()) row = idle.back();  // skips rows that were destroyed by other code
  if (!row) row = &Clone(model, Place::Under(Root()));
  row->Tf().SetParent(&column, Keep::Local);
  row->SetActive(true);
  _taken.push_back({row, &model});
  return *row;
}

void RowPool::ReturnAll() {
  for (auto& [row, model] : _taken | std::views::reverse) {
    if (!row) continue;
    row->SetActive(false);
    row->Tf().SetParent(&Root(), Keep::Local);
    _idle[model].push_back(row);
  }
  _taken.clear();
}

Transform& RowPool::Root() {
  if (!_root) _root = &_owner.InScene()->Create<UiRect>("[RowPool]", &_owner.Tf(), false).Tf();
  return *_root;
}
