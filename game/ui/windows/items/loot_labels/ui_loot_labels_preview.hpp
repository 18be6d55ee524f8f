// A picture with dots that stand for loot, over which the real labels show what the settings do.
#pragma once
#include <vector>

#include "game/player/interaction/interactable.hpp"
#include "game/player/interaction/loot_label_source.hpp"
#include "game/ui/windows/items/loot_labels/ui_loot_label.hpp"

class IInventoryItem;
class LootLabelsPreviewItems;
class UILootLabels;

class UILootLabelsPreviewDot : public SingleInteractable, public ILootLabelAnchor {
 public:
  void Initialize(Ptr<IInventoryItem> item);

  // A dot that was given no item can't be interacted with.
  bool CanInteract() const override { return bool(_item); }
  LocString Name() const override;
  Ref<ItemStyle> Style() const override;
  // The dots are there to be labelled, so interacting with one does nothing.
  void Interact(IInteraction&, PlayerInteractor&) override {}
  std::optional<Vec2> TryGetScreenPoint() const override;

  void Describe(Fields& f) override;

 private:
  Ref<UiRect> _rect;
  Ptr<IInventoryItem> _item;
};

class UILootLabelsPreview : public Component, public ILootLabelSource {
 public:
  bool IsActive() const override { return true; }
  // The span looks straight into `_revealed`. FillDots may reallocate that vector, so don't keep
  // the span across frames.
  std::span<const Ref<IInteractable>> Revealed() const override { return _revealed; }

  void OnCreated() override;
  // Nobody awaits the task, so FillDots checks for itself that the preview is still alive.
  void OnFirstFrame() override { FillDots().Detach(); }
  void Describe(Fields& f) override;

 private:
  Task<> FillDots();

  Ref<UILootLabels> _labels;
  Ptr<LootLabelsPreviewItems> _items;
  // A dot's index is also the index of the item that it asks `_items` for.
  std::vector<Ref<UILootLabelsPreviewDot>> _dots;

  std::vector<Ref<IInteractable>> _revealed;
};
