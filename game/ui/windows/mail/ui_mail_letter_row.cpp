#include "game/ui/windows/mail/ui_mail_letter_row.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/economy/mail/mail_texts.hpp"
#include "game/items/views/reward_as_inventory_item.hpp"

REGISTER_TYPE(UIMailLetterRow);

void MailOwnerColors::Describe(Fields& f) {
  f("account", Account);
  f("character", Character);
}

void MailOwnerColors::Show(UILocalizedLabel& label, const LocString& words, MailOwner owner) const {
  label.Subscribe(words);
  label.Label().SetTint(owner == MailOwner::Account ? Account : Character);
}

void UIMailLetterRow::Describe(Fields& f) {
  f("button", _button, Fill::Self);
  f("selected", _selected, Fill::Required);
  f("unread", _unread, Fill::Required);
  f("content", _content, Fill::Required);
  f("doneAlpha", _doneAlpha);
  f("icon", _icon, Fill::Required);
  f("title", _title, Fill::Required);
  f("owner", _owner, Fill::Required);
  f("date", _date, Fill::Required);
  f("colors", _colors);
  f("rewards", _rewards, Fill::Required);
  f("rewardIcons", _rewardIcons);
  f("received", _received, Fill::Required);
}

void UIMailLetterRow::OnCreated() {
  _button->Clicked.Add(this, [this] { Clicked.RaiseGuarded(*this); });
}

void UIMailLetterRow::Bind(const MailEntry& entry, Ptr<Sprite> icon, bool selected) {
  const bool isOther = _entry.Letter != entry.Letter;
  _entry = entry;
  if (isOther) ShowLetter(std::move(icon));

  const MailLetter& letter = *entry.Letter;
  _unread->SetActive(!letter.Read);
  _content->SetAlpha(letter.IsDone() ? _doneAlpha : 1);
  _received->SetActive(letter.HasRewards() && letter.Claimed);
  _rewards->SetActive(letter.IsClaimable());
  _selected->SetActive(selected);
}

void UIMailLetterRow::ShowLetter(Ptr<Sprite> icon) {
  _icon->SetEnabled(bool(icon));
  _icon->Show(std::move(icon));
  MailTexts::Title(*_entry.Letter).ApplyTo(*_title);
  _colors.Show(*_owner, MailTexts::Owner(_entry.Owner), _entry.Owner);
  MailTexts::Date(*_entry.Letter).ApplyTo(*_date);
  LoadRewardIcons();
}

void UIMailLetterRow::LoadRewardIcons() {
  ++_iconsVersion;
  for (auto& slot : _rewardIcons) slot->Object().SetActive(false);
  const std::vector<Reward> rewards = MailService::RewardsOf(_entry.Letter);
  for (size_t i = 0; i < std::min(rewards.size(), _rewardIcons.size()); ++i)
    ShowRewardIcon(_rewardIcons[i], rewards[i]).Detach();
}

Task<> UIMailLetterRow::ShowRewardIcon(Ref<UiImage> slot, Reward reward) {
  const int version = _iconsVersion;
  const Ptr<Sprite> icon = co_await Make<RewardAsInventoryItem>(std::move(reward))->IconProvider();
  if (!slot || version != _iconsVersion) co_return;
  slot->Show(icon);
  slot->Object().SetActive(bool(icon));
}
