// Shows the selected letter in full.
#pragma once
#include "game/ui/kit/widgets/row_pool.hpp"
#include "game/ui/windows/mail/ui_mail_letter_row.hpp"

class UiScroll;

class UIMailLetterPanel : public Component {
 public:
  Event<const MailEntry&> ClaimClicked;

  void Present(const MailEntry& entry);
  const MailEntry& Entry() const { return _entry; }

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void ShowLetter();
  void ShowLines();
  void ShowRewards();

  Ref<UiScroll> _scroll;
  Ref<UILocalizedLabel> _title, _owner, _date, _body, _lineTemplate, _who;
  Ref<Transform> _lines, _rewardsGrid;
  Ref<SceneObject> _rewards, _rewardTemplate, _received;
  Ref<UiButton> _claim;
  MailOwnerColors _colors;

  RowPool _rows{Object()};  // the lines and the rewards
  MailEntry _entry{};
};
