#include "game/ui/windows/progression/ascension/window_ascending.hpp"

#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/app/rewards/window_received_item.hpp"
#include "game/items/views/reward_as_inventory_item.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_handlers.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/windows/progression/ascension/ascension_gains.hpp"
#include "game/ui/windows/progression/ascension/ui_ascension_cost.hpp"

REGISTER_TYPE(Window_Ascending);

namespace {
ExperienceLevel& HeroLevel() { return Facade::Storage->CurrentCharacterStorage().Progress.Player.Level; }

// Only shows what the hero has already received. This task may outlive the window that started it.
Task<> ConfirmAscension(int shards) {
  const auto window = co_await WindowManager::CreateWindowAsync(WindowHandlers::AscensionConfirmation);
  Reward points;
  points.MasteryPoints = AscensionGains::MasteryPoints;
  window->Initialize({Make<RewardAsInventoryItem>(Reward(CurrencyAmount{CurrencyType::ShardOfFate, shards})),
                      Make<RewardAsInventoryItem>(points)});
  window->Open();
}
}  // namespace

void Window_Ascending::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("ascend", _ascend, Fill::Required);
  f("reachMaxLevelOverlay", _reachMaxLevelOverlay, Fill::Required);
  f("reachMaxLevelLabel", _reachMaxLevelLabel, Fill::Required);
  f("maxLevelIncreaseLabel", _maxLevelIncreaseLabel, Fill::Required);
  f("cost", _cost, Fill::Child);
  f("statPresenters", _statPresenters, Fill::Child);
  f("ascensionSettingsPerLevel", _ascensionSettingsPerLevel);
}

void Window_Ascending::Validate(Checker& check) const {
  check.Expect(_statPresenters.size() == AscensionGains::CommonRows + 2, "needs six rows");
  check.Expect(!_ascensionSettingsPerLevel.empty(), "needs the price of at least one ascension");
}

void Window_Ascending::OnCreated() {
  KorvaneWindow::OnCreated();
  const int ascension = HeroLevel().AscendingLevel;
  _settings = PlayerAscensionSettings::ForNextAscension(_ascensionSettingsPerLevel, ascension);
  Opening.Add(this, [this](WindowBase&) { ShowWhatIsAsked(); });
  _ascend->Clicked.Add(this, &Window_Ascending::Ascend);
  AscensionGains::Show(ascension, *_maxLevelIncreaseLabel, _statPresenters);
  _statPresenters[4]->Initialize(LocString("Master", "Mastery Points"), AscensionGains::MasteryPoints);
  _statPresenters[5]->Initialize(LocString("Master", "ShardOfFate"), ascension + 1);
}

void Window_Ascending::ShowWhatIsAsked() {
  const bool isAtCap = HeroLevel().ReadyForAscension();
  _ascend->Object().SetActive(isAtCap);
  _reachMaxLevelOverlay->SetActive(!isAtCap);
  if (!isAtCap)
    _reachMaxLevelLabel->Subscribe(
        LocString("Master", "Reach Max Level To Ascend", HeroLevel().MaxLevelInCurrentAscending()));
  _cost->Present(_settings->GoldPrice(), _settings->RequiredResources());
}

void Window_Ascending::Ascend() {
  if (State() != WindowState::Opened) return;  // a second finger has pressed in the same frame
  if (!_cost->TryPay()) return;
  CharacterStorage& hero = Facade::Storage->CurrentCharacterStorage();
  HeroLevel().AscendingLevel += 1;
  const int shards = HeroLevel().AscendingLevel;
  hero.Progress.Player.Masteries.AvailableMasteriesCount += AscensionGains::MasteryTrees;
  hero.Progress.Player.Masteries.FreePoints += AscensionGains::MasteryPoints;
  hero.Wallet[CurrencyType::ShardOfFate].Amount += shards;
  Close();
  ConfirmAscension(shards).Detach();
}
