// The rows that show what an ascension gives the hero: in the window that offers it, and in the one that confirms it.
#pragma once
#include <vector>

#include "engine/localisation/loc_string.hpp"
#include "engine/scene/component.hpp"

class UILocalizedLabel;
class UiImage;

class Window_Ascending_StatPresenter : public Component {
 public:
  void Initialize(LocString title, int from, int to);  // a value that grows
  void Initialize(LocString title, int gain);          // something that the hero gets

  void Describe(Fields& f) override;

 private:
  void ShowGrowth(bool shown);

  Ref<UILocalizedLabel> _title, _valueFrom, _valueTo;
  Ref<UiImage> _increased, _arrow;
};

namespace AscensionGains {
inline constexpr int MasteryTrees = 1, MasteryPoints = 4;
inline constexpr size_t CommonRows = 4;

// Shows the new level cap, and fills the first rows: health, stamina, mana, access to masteries.
void Show(int fromAscension, UILocalizedLabel& maxLevel, const std::vector<Ref<Window_Ascending_StatPresenter>>& rows);
}  // namespace AscensionGains

// Fills these rows in the window that confirms an ascension.
class Window_Ascending_ConfirmationAnimations : public Component {
 public:
  void OnFirstFrame() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  Ref<UILocalizedLabel> _maxLevelIncreaseLabel;
  std::vector<Ref<Window_Ascending_StatPresenter>> _statPresenters;
};
