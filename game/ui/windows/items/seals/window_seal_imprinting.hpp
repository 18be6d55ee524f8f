// The two places of a SealBench: a window of its own, and a page of the window about one piece.
#pragma once
#include <string>
#include <vector>

#include "game/ui/kit/windows/korvane_window.hpp"
#include "game/ui/windows/items/equipment/window_equipment_details_pages.hpp"

class SealBench;
class SealData;

// It offers no choice of outcomes, and shows the piece afterwards.
class Window_SealImprinting : public KorvaneWindow {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 protected:
  void InternalBack() override;  // the bench's Back comes first

 private:
  Task<> Imprint(Ptr<SealData> seal, Ptr<IInventoryItem> item);

  Ref<SealBench> _bench;
};

class Window_EquipmentDetails_SealImprintingPage : public Window_EquipmentDetails_PageBase {
 public:
  void Initialize(Ptr<IInventoryItem> item) override;
  bool Back() override;

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Task<> Imprint(Ptr<SealData> seal, Ptr<IInventoryItem> item);
  Task<int> PresentChoice(Ptr<SealData> seal, Ptr<IInventoryItem> item, std::string before,
                          std::vector<std::string> results);

  Ref<SealBench> _bench;
};
