#include "game/ui/windows/progression/ascension/ascension_gains.hpp"

#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/player/stats/player_stats.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(Window_Ascending_StatPresenter);
REGISTER_TYPE(Window_Ascending_ConfirmationAnimations);

void Window_Ascending_StatPresenter::Describe(Fields& f) {
  f("title", _title, Fill::Required);
  f("valueFrom", _valueFrom, Fill::Required);
  f("valueTo", _valueTo, Fill::Required);
  f("increased", _increased, Fill::Required);
  f("arrow", _arrow, Fill::Required);
}

void Window_Ascending_StatPresenter::Initialize(LocString title, int from, int to) {
  _title->Subscribe(std::move(title));
  _valueFrom->SetText(std::to_string(from));
  _valueTo->SetText(std::to_string(to));
  ShowGrowth(true);
}

void Window_Ascending_StatPresenter::Initialize(LocString title, int gain) {
  _title->Subscribe(std::move(title));
  _valueTo->SetText(fmt::format("+{}", gain));
  ShowGrowth(false);
}

void Window_Ascending_StatPresenter::ShowGrowth(bool shown) {
  _valueFrom->Object().SetActive(shown);
  _arrow->Object().SetActive(shown);
  _increased->SetEnabled(shown);
}

void AscensionGains::Show(int fromAscension, UILocalizedLabel& maxLevel,
                          const std::vector<Ref<Window_Ascending_StatPresenter>>& rows) {
  const int newCap = 20 + 10 * fromAscension;
  maxLevel.Subscribe(LocString("Master", "Max Level Restriction Increase", newCap));
  auto grows = [&](size_t row, Name title, int base, int step) {
    rows[row]->Initialize(LocString("Master", title), base + step * fromAscension, base + step * (fromAscension + 1));
  };
  grows(0, "Base Health", PlayerStats::The_BaseHealth, PlayerStats::AscensionIncrease_BaseHealth);
  grows(1, "Base Stamina", PlayerStats::The_BaseStamina, PlayerStats::AscensionIncrease_BaseStamina);
  grows(2, "Base Mana", PlayerStats::The_BaseMana, PlayerStats::AscensionIncrease_BaseMana);
  rows[3]->Initialize(LocString("Master", "Mastery Access"), MasteryTrees);
}

void Window_Ascending_ConfirmationAnimations::Describe(Fields& f) {
  f("maxLevelIncreaseLabel", _maxLevelIncreaseLabel, Fill::Required);
  f("statPresenters", _statPresenters, Fill::Child);
}

void Window_Ascending_ConfirmationAnimations::Validate(Checker& check) const {
  check.Expect(_statPresenters.size() == AscensionGains::CommonRows, "needs four rows");
}

void Window_Ascending_ConfirmationAnimations::OnFirstFrame() {
  const int reached = Facade::Storage->CurrentCharacterStorage().Progress.Player.Level.AscendingLevel;
  AscensionGains::Show(reached - 1, *_maxLevelIncreaseLabel, _statPresenters);
}
