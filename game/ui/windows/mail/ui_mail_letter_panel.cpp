#include "game/ui/windows/mail/ui_mail_letter_panel.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "engine/ui/widgets/ui_scroll.hpp"
#include "game/economy/mail/mail_texts.hpp"
#include "game/items/views/reward_as_inventory_item.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item.hpp"

REGISTER_TYPE(UIMailLetterPanel);

void UIMailLetterPanel::Describe(Fields& f) {
  f("scroll", _scroll, Fill::Child);
  f("title", _title, Fill::Required);
  f("owner", _owner, Fill::Required);
  f("date", _date, Fill::Required);
  f("body", _body, Fill::Required);
  f("lines", _lines, Fill::Required);
  f("lineTemplate", _lineTemplate, Fill::Required);
  f("rewards", _rewards, Fill::Required);
  f("rewardsGrid", _rewardsGrid, Fill::Required);
  f("rewardTemplate", _rewardTemplate, Fill::Required);
  f("who", _who, Fill::Required);
  f("claim", _claim, Fill::Required);
  f("received", _received, Fill::Required);
  f("colors", _colors);
}

void UIMailLetterPanel::OnCreated() {
  _lineTemplate->Object().SetActive(false);
  _rewardTemplate->SetActive(false);
  _claim->Clicked.Add(this, [this] { ClaimClicked.RaiseGuarded(_entry); });
}

void UIMailLetterPanel::Present(const MailEntry& entry) {
  const bool isOther = _entry.Letter != entry.Letter;
  _entry = entry;
  if (isOther) ShowLetter();

  const MailLetter& letter = *entry.Letter;
  _who->Object().SetActive(letter.IsClaimable());
  _claim->Object().SetActive(letter.IsClaimable());
  _claim->SetInteractable(MailService::CanClaim(entry.Letter));
  _received->SetActive(letter.HasRewards() && letter.Claimed);
}

void UIMailLetterPanel::ShowLetter() {
  const MailLetter& letter = *_entry.Letter;
  MailTexts::Title(letter).ApplyTo(*_title);
  _colors.Show(*_owner, MailTexts::LetterOwner(_entry.Owner), _entry.Owner);
  MailTexts::Date(letter).ApplyTo(*_date);
  const MailText body = MailTexts::Body(letter);
  _body->Object().SetActive(!body.IsEmpty());
  body.ApplyTo(*_body);

  _rows.ReturnAll();
  ShowLines();
  ShowRewards();
  _who->Subscribe(MailTexts::ClaimFor());
  _scroll->SetPosition(Axis::Y, 1);
}

void UIMailLetterPanel::ShowLines() {
  const auto lines = MailTexts::Lines(*_entry.Letter);
  _lines->Object().SetActive(!lines.empty());
  for (const MailText& line : lines)
    line.ApplyTo(*_rows.Take(_lineTemplate->Object(), *_lines).Find<UILocalizedLabel>());
}

void UIMailLetterPanel::ShowRewards() {
  const auto rewards = MailService::RewardsOf(_entry.Letter);
  _rewards->SetActive(!rewards.empty());
  for (const Reward& reward : rewards) {
    const auto cell = _rows.Take(*_rewardTemplate, *_rewardsGrid).FindBelow<UIInventoryItem>(true);
    cell->Present(Make<UIInventoryItemAdapter>(Make<RewardAsInventoryItem>(reward)));
  }
}
