// Shows what a chest of the shop can hold, and how likely each thing is.
#pragma once
#include "game/ui/kit/windows/korvane_window.hpp"

class DonateChestData;
class UILocalizedLabel;
class Window_ProbabilitiesCategoryPage;
class Window_ProbabilitiesPityInfoPage;
class Window_ProbabilitiesRarityLabel;

class Window_Probabilities : public KorvaneWindow {
 public:
  static Task<> Show(Ptr<DonateChestData> chestData);  // opens the window
  Task<> Initialize(Ptr<DonateChestData> chestData);
  void Describe(Fields& f) override;

 private:
  void ShowRanges(const DonateChestData& chest);
  Window_ProbabilitiesCategoryPage& AddPage();

  Ref<UILocalizedLabel> _title, _countLabel, _goldCountLabel, _crystalsCountLabel;
  Ref<Transform> _holder, _rarityHolder;
  Ref<Window_ProbabilitiesCategoryPage> _pageTemplate;
  Ref<Window_ProbabilitiesPityInfoPage> _pityInfoPage;
  Ref<Window_ProbabilitiesRarityLabel> _rarityTemplate;
};
