// The window in which the player chooses between the outcomes of a seal, which changes the modifiers of an item. Each
// outcome also lists the modifiers that the item would lose.
#pragma once
#include <span>
#include <string>
#include <vector>

#include "engine/localisation/loc_string.hpp"
#include "game/ui/kit/windows/asks_player.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"

class IInventoryItem;
class SealData;
class StoreItemAsInventoryItem;
class UIItemDetails;
class UILocalizedLabel;

class Window_SealChoice : public KorvaneWindow, public IAsksPlayer {
 public:
  // `before` and `results` are texts of SealSnapshot; the first result is the item's present state. Once the window has
  // closed, this returns the index of the result that was taken, or 0 if none was.
  Task<int> Choose(const Ptr<IInventoryItem>& item, const SealData& seal, std::string_view before,
                   std::span<const std::string> results);
  void Take(int index);

  // A copy of the piece as the snapshot has it, which belongs to no save. Null if the item isn't stored equipment.
  static Ptr<StoreItemAsInventoryItem> DetachedCopy(const Ptr<IInventoryItem>& item, std::string_view snapshot);
  static std::vector<LocString> LostLines(const Ptr<IInventoryItem>& was, const Ptr<IInventoryItem>& result);

  bool AwaitsAnswer() const override { return !_choice.Task().Done(); }
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Ref<UILocalizedLabel> _title;
  std::vector<Ref<UIItemDetails>> _panels;           // own the copies of the item that they show
  std::vector<Ref<UILocalizedLabel>> _resultLabels;  // one for each panel

  CompletionSource<int> _choice{this};
  int _taken = 0;
};
