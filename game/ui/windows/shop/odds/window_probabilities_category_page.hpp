// Lists the items of one kind, or of one or several tiers, that a chest may hold. At first it shows only the rarest; a
// button adds the others.
#pragma once
#include <vector>

#include "game/ui/windows/shop/odds/window_probabilities_rarity_label.hpp"

class IInventoryItem;
class UIProbabilityPresenter;
class UiButton;

class Window_ProbabilitiesCategoryPage : public Component {
 public:
  using Items = std::vector<Ptr<IInventoryItem>>;
  static constexpr size_t InitialItemsToShow = 6;

  Task<> Initialize(std::vector<RarityHeader> headers, Items items);

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Task<> AddRows(size_t from, size_t to);  // adds one row a frame
  Task<> Expand();

  Ref<Transform> _headerHolder, _holder;
  Ref<Window_ProbabilitiesRarityLabel> _headerRarityTemplate;
  Ref<UIProbabilityPresenter> _rowTemplate;
  Ref<UiButton> _expandButton;
  Items _items;
};
