/*
 * Keeps a list of canvases and renderers with a remembered order for each. UpdateSortingOrder
 * shifts the remembered orders and writes them, while Compress writes closer ones without
 * remembering them, so that Restore can undo it.
 */
#include "game/ui/kit/windows/sorting_order.hpp"

#include <set>

#include "engine/render/sprite_mask.hpp"
#include "engine/ui/ui_canvas.hpp"

int SortingOrder::Target::Read() const { return Canvas ? Canvas->Order() : Drawn->SortingOrder; }

void SortingOrder::Target::Write(int order) const {
  if (Canvas) Canvas->SetOrder(order);
  if (Drawn) Drawn->SortingOrder = order;
}

SortingOrder::SortingOrder(SceneObject& root) {
  for (auto canvas : root.FindAllBelow<UiCanvas>(true)) {
    // The root's own canvas is taken in either case, an inner one only if it has an order of its
    // own.
    if (&canvas->Object() != &root && !canvas->SortsItself()) continue;
    canvas->SetSortingLayer("UI");
    _targets.push_back({canvas, nullptr, canvas->Order()});
  }
  for (auto renderer : root.FindAllBelow<Renderer>(true))
    _targets.push_back({nullptr, renderer, renderer->SortingOrder});
  RecalculateCurrentOrders();
}

// Returns the highest order that a renderer affects. A mask also cuts sprites above its own order.
static int UpperOrder(int order, const Renderer* drawn) {
  const auto* mask = As<const SpriteMask>(drawn);
  return mask ? order + mask->Reach : order;
}

void SortingOrder::RecalculateCurrentOrders() {
  _lastMinSortingOrder = _targets.empty() ? 0 : std::ranges::min(_targets, {}, &Target::Order).Order;
  // Starts at the lowest int, so that the maximum is right even if all orders are negative.
  _lastMaxSortingOrder = _targets.empty() ? 0 : std::numeric_limits<int>::min();
  for (const Target& target : _targets)
    _lastMaxSortingOrder = std::max(_lastMaxSortingOrder, UpperOrder(target.Order, target.Drawn.Get()));
}

void SortingOrder::UpdateSortingOrder(int minSortingOrder) {
  // Compress may have replaced the lowest order, so it is taken from the remembered ones again
  // before the distance is worked out.
  RecalculateCurrentOrders();
  const int amount = minSortingOrder - _lastMinSortingOrder;
  _lastMinSortingOrder += amount;
  _lastMaxSortingOrder += amount;
  // Orders 3, 5 and 9 with a new minimum of 20 move by 17, to 20, 22 and 26.
  for (Target& target : _targets) target.Write(target.Order += amount);
}

void SortingOrder::Compress(int minSortingOrder, int sortingOrderSpacing) {
  _lastMinSortingOrder = minSortingOrder;
  std::set<int> distinct;
  for (const Target& target : _targets)
    if (target.Exists()) distinct.insert(target.Read());
  for (const Target& target : _targets) {
    // Read would follow a null reference if the target has been destroyed.
    if (!target.Exists()) continue;
    // Equal orders share a rank: 3, 9, 9 and 40 become 100, 102, 102 and 104 with a minimum of 100
    // and a spacing of 2.
    const int rank = int(std::distance(distinct.begin(), distinct.find(target.Read())));
    target.Write(minSortingOrder + sortingOrderSpacing * rank);
  }
}

void SortingOrder::Restore() {
  for (const Target& target : _targets) target.Write(target.Order);
  RecalculateCurrentOrders();
}
