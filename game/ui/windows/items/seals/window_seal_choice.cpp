/*
 * Shows the possible results of a seal side by side and reports which one the player took. Choose
 * fills a panel for each result, using detached copies so that the real item isn't changed by the
 * preview, and returns a task. Take only notes the index and closes the window; the Closed handler
 * then completes the task.
 */
#include "game/ui/windows/items/seals/window_seal_choice.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/core/observable_tree_serializer.hpp"
#include "game/items/modifiers/item_modifier_base.hpp"
#include "game/items/seals/seal_data.hpp"
#include "game/items/seals/seal_snapshot.hpp"
#include "game/items/views/store_item_as_inventory_item.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/windows/items/details/ui_item_details.hpp"

REGISTER_TYPE(Window_SealChoice);

void Window_SealChoice::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("title", _title, Fill::Required);
  f("panels", _panels, Fill::Child);
  f("resultLabels", _resultLabels);
}

void Window_SealChoice::OnCreated() {
  KorvaneWindow::OnCreated();
  // Answering here rather than in Take means that closing the window in another way completes the
  // task too, with the initial 0.
  Closed.Add(this, [this](WindowBase&) { _choice.TrySet(_taken); });
}

// Not a coroutine: `before` and `results` are read before it returns, so they needn't outlive the
// call.
Task<int> Window_SealChoice::Choose(const Ptr<IInventoryItem>& item, const SealData& seal, std::string_view before,
                                    std::span<const std::string> results) {
  _title->Subscribe(MasterText("Seal Tyche Title", seal.Name()));
  const Ptr<IInventoryItem> was = DetachedCopy(item, before);
  // Runs over the panels, not the results: with three panels and two results, the third panel and
  // its label are hidden. Each panel needs a label, or at() throws.
  for (size_t i = 0; i < _panels.size(); ++i) {
    const bool isOffered = i < results.size();
    _panels[i]->Object().SetActive(isOffered);
    _resultLabels.at(i)->Object().SetActive(isOffered);
    if (!isOffered) continue;

    const Ptr<IInventoryItem> shown = i == 0 ? item : Ptr<IInventoryItem>(DetachedCopy(item, results[i]));
    auto take = [this, i](Ptr<IInventoryItem>) { Take(int(i)); };
    const ContextButton button{ContextButtonType::Main, "Seal Tyche Take This", {this, take}};
    // Labels count from 1 but Take from 0, so the panel labelled 2 answers 1.
    _resultLabels[i]->Subscribe(MasterText("Seal Tyche Result", i + 1));
    _panels[i]->Initialize(shown, std::vector{button}, LostLines(was, shown));
  }
  WindowFocus::Offer(_panels.front()->LastButton());
  return _choice.Task();
}

void Window_SealChoice::Take(int index) {
  _taken = index;
  Close();
}

Ptr<StoreItemAsInventoryItem> Window_SealChoice::DetachedCopy(const Ptr<IInventoryItem>& item,
                                                              std::string_view snapshot) {
  const auto stored = item.As<StoreItemAsInventoryItem>();
  const auto* original = stored ? As<InventoryItemEquipment>(&stored->Item()) : nullptr;
  if (!original) return nullptr;

  ObservableTreeSerializer serializer;
  const auto record = Make<InventoryItemEquipment>(original->Key());
  // The trip through JSON fills the new record with the original's state; Restore then puts the
  // snapshot's state over it.
  serializer.FromJsonOverride(serializer.ToJson(*original, SkipStorageAll), *record, SkipStorageAll);
  const auto copy = Make<StoreItemAsInventoryItem>(record);  // GetOrCreate would keep this copy in its cache
  SealSnapshot::Restore(*copy, snapshot);
  return copy;
}

std::vector<LocString> Window_SealChoice::LostLines(const Ptr<IInventoryItem>& was, const Ptr<IInventoryItem>& result) {
  std::vector<LocString> lines;
  if (!was || !result || !was->Modifiers() || !result->Modifiers()) return lines;
  for (auto modifier : was->ModifiersData()) {
    // Matches by Guid alone. If the item had A and B and the result has B and C, only the lines of
    // A are returned; a B with other values isn't listed.
    if (result->Modifiers()->Find(modifier->Guid().ToString())) continue;
    for (auto& line : modifier->GetLocalizedStats(*was)) lines.push_back(line);
  }
  return lines;
}
