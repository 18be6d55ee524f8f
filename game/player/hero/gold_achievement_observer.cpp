#include "game/player/hero/gold_achievement_observer.hpp"

#include "game/platform/achievements_provider.hpp"
#include "game/save/schema/hero/character_storage.hpp"
#include "game/services/facade.hpp"

namespace {
struct GoldGoal {
  std::string_view Id;
  int Gold, Steps;
};
constexpr GoldGoal Goals[] = {{"achievement-gold-1", 10'000, 10'000},
                              {"achievement-gold-2", 500'000, 100},
                              {"achievement-gold-3", 1'000'000, 100}};
constexpr double Delay = 3;
}  // namespace

GoldAchievementObserver::GoldAchievementObserver(const Entity& whole, CharacterStorage& characterStorage)
    : Entity(&whole), _characterStorage(&characterStorage) {
  characterStorage.Wallet[CurrencyType::Gold].Amount.ValueChanged.Add(
      this, [this](const ObservablePropertyChangedEventArgs<Decimal>&) { ReportSoon().Detach(); });
}

Task<> GoldAchievementObserver::ReportSoon() {
  if (std::exchange(_scheduled, true)) co_return;
  Finally done{[&] { _scheduled = false; }};
  co_await Wait::Seconds(Delay, this, Clock::Unscaled);
  const double gold = _characterStorage->Wallet[CurrencyType::Gold].Amount.Value().ToDouble();
  for (const GoldGoal& goal : Goals) {
    const int reached = std::min(FloorToInt(gold * goal.Steps / goal.Gold), goal.Steps);
    auto& steps = _characterStorage->Progress.Achievements[goal.Id].Steps;
    steps = std::max(steps.Value(), reached);  // spending gold takes no steps back
    if (steps > 0 && Facade::AchievementsProvider)
      Facade::AchievementsProvider->SetStepsAtLeast(std::string(goal.Id), steps).Detach();
  }
}
