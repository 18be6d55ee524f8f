#include "game/app/rewards/window_received_item.hpp"

#include <fmt/format.h>

#include "engine/data/types.hpp"
#include "engine/render/sprite.hpp"
#include "engine/scene/clone.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/core/transform_extensions.hpp"
#include "game/items/views/i_inventory_item.hpp"

REGISTER_TYPE(Window_ReceivedItem);

namespace {
template <class T> T& PartOf(SceneObject& line, std::string_view name) {
  return *Ref<Transform>(TransformExtensions::FindDeepChildD(line.Tf(), name))->Find<T>();
}

Task<> Present(SceneObject& line, Ptr<IInventoryItem> item) {
  const auto counted = item->SelectedCount() ? item->SelectedCount() : item->Count();
  const int count = counted ? counted->Value() : 0;
  PartOf<UILocalizedLabel>(line, "title").Subscribe(item->Name());
  PartOf<UILocalizedLabel>(line, "count").SetText(count > 1 ? fmt::format("x{}", count) : "");
  line.SetActive(true);

  const Ptr<Sprite> icon = co_await item->IconProvider();
  if (line.Alive()) PartOf<UiImage>(line, "icon").Show(icon);
}
}  // namespace

void Window_ReceivedItem::Initialize(const std::vector<Ptr<IInventoryItem>>& rewards) {
  Transform& holder = *_presenter->Tf().Parent();
  TransformExtensions::DestroyAllChild(holder, [&](Transform& line) { return &line != &_presenter->Tf(); });
  for (auto& item : rewards) Present(Clone(*_presenter, Place::Under(holder)), item).Detach();
}

void Window_ReceivedItem::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("presenter", _presenter, Fill::Required);
  f("preRegisterThanks", _preRegisterThanks, Fill::Required);
}
