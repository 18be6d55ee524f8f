// The outcomes of a seal side by side, each with what the piece would lose by it. The player takes one.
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
  // The texts are snapshots, and the first result is what the item is now. Ends when the window has closed, with 0
  // unless another one was taken.
  Task<int> Choose(const Ptr<IInventoryItem>& item, const SealData& seal, std::string_view before,
                   std::span<const std::string> results);
  void Take(int index);

  // The piece as the snapshot has it, in a record that belongs to no save. None of what is no stored equipment.
  static Ptr<StoreItemAsInventoryItem> DetachedCopy(const Ptr<IInventoryItem>& item, std::string_view snapshot);
  static std::vector<LocString> LostLines(const Ptr<IInventoryItem>& was, const Ptr<IInventoryItem>& result);

  bool AwaitsAnswer() const override { return !_choice.Task().Done(); }
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Ref<UILocalizedLabel> _title;
  std::vector<Ref<UIItemDetails>> _panels;           // which hold the copies, and end with the window
  std::vector<Ref<UILocalizedLabel>> _resultLabels;  // one for each

  CompletionSource<int> _choice{this};
  int _taken = 0;
};
