#include "engine/ui/ui_group.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/scene_object.hpp"
#include "engine/ui/canvas_drawing.hpp"
#include "engine/ui/widgets/ui_selectable.hpp"

REGISTER_TYPE(UiGroup);

namespace {
template <class F> bool AllAbove(const Transform& what, F holds) {
  for (const Transform* at = &what; at; at = at->Parent())
    if (auto group = at->Object().Find<UiGroup>(); group && group->Enabled()) {
      if (!holds(*group)) return false;
      if (group->IgnoresParents()) break;
    }
  return true;
}
}  // namespace

void UiGroup::Describe(Fields& f) {
  f("alpha", _alpha);
  f("interactable", _interactable);
  f("blocksHits", _blocksHits);
  f("ignoresParents", _ignoresParents);
}

void UiGroup::SetAlpha(float alpha) {
  if (_alpha <= 0 && alpha > 0) _seenSince = Time::Now(Clock::Unscaled);
  if (std::exchange(_alpha, alpha) != alpha) CanvasDrawing::MarkOrder(Tf());
}

void UiGroup::SetInteractable(bool interactable) {
  if (std::exchange(_interactable, interactable) != interactable) ShowStates();
}

void UiGroup::ShowStates() {
  Object().Walk([](SceneObject& object) {
    if (auto control = object.ActiveInTree() ? object.Find<UiSelectable>() : nullptr) control->RefreshState();
  });
}

void UiGroup::OnEnabled() {
  CanvasDrawing::MarkOrder(Tf());
  ShowStates();
}
void UiGroup::OnDisabled() {
  CanvasDrawing::MarkOrder(Tf());
  if (!Object().Dying()) ShowStates();
}

bool UiGroup::InteractableAt(const Transform& what) {
  return AllAbove(what, [](const UiGroup& group) { return group.Interactable(); });
}
double UiGroup::SeenSince(const Transform& what) {
  double since = 0;
  AllAbove(what, [&](const UiGroup& group) {
    since = std::max(since, group._seenSince);
    return true;
  });
  return since;
}
bool UiGroup::BlocksHitsAt(const Transform& what) {
  return AllAbove(what, [](const UiGroup& group) { return group.BlocksHits(); });
}
