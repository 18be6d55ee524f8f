/*
 * Shows a pack of money with its bonus and lets the player take it. The amounts are read once in
 * Initialize, while the button and the optional taken mark are refreshed after each PackTaken
 * event.
 */
#include "game/ui/windows/offers/ui_iap_presenter.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/economy/offers/offers_provider.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(UIIapPresenter);

void UIIapPresenter::Describe(Fields& f) {
  f("button", _button, Fill::Child);
  f("countLabel", _countLabel, Fill::Required);
  f("bonus", _bonus, Fill::Required);
  f("bonusCountLabel", _bonusCountLabel, Fill::Required);
  f("taken", _taken);
}

static void ShowMoney(UILocalizedLabel& label, const Reward& reward) {
  std::string text;
  AppendNumber(text, reward.Currency ? reward.Currency->Amount : 0, "n0");
  label.SetText(text);
}

void UIIapPresenter::Initialize(Ptr<DonatePack> pack) {
  const auto& rewards = pack->Rewards();
  // The first reward is the amount, so the pack needs at least one. A second reward counts as the
  // bonus only if it has a currency.
  ShowMoney(*_countLabel, rewards.front());
  const bool hasBonus = rewards.size() > 1 && rewards[1].Currency;
  _bonus->SetActive(hasBonus);
  if (hasBonus) ShowMoney(*_bonusCountLabel, rewards[1]);

  const auto update = [this, pack] {
    _button->SetInteractable(!pack->IsTaken());
    if (_taken) _taken->SetActive(pack->IsTaken());
  };
  _button->Clicked.Add(this, [pack] { Facade::OffersProvider->TakePack(pack).Detach(); });
  // The event may be about another pack, so the state is read from this card's own pack.
  Facade::OffersProvider->PackTaken.Add(this, [update](DonatePack&) { update(); });
  update();
}
