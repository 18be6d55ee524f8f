// One letter in the list.
#pragma once
#include <string>
#include <vector>

#include "engine/math/color.hpp"
#include "engine/scene/component.hpp"
#include "game/economy/mail/mail_service.hpp"

class Sprite;
class UILocalizedLabel;
class UiButton;
class UiGroup;
class UiImage;

// Shows whether a letter is for the account or for a hero, in words and by a colour.
struct MailOwnerColors {
  Color Account{0.62f, 0.784f, 1, 1}, Character{0.965f, 0.882f, 0.612f, 1};
  void Show(UILocalizedLabel& label, const LocString& words, MailOwner owner) const;
  void Describe(Fields& f);
};

class UIMailLetterRow : public Component {
 public:
  Event<UIMailLetterRow&> Clicked;

  void Bind(const MailEntry& entry, Ptr<Sprite> icon, bool selected);
  const MailEntry& Entry() const { return _entry; }
  UiButton& Button() const { return *_button; }

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void ShowLetter(Ptr<Sprite> icon);
  void LoadRewardIcons();
  Task<> ShowRewardIcon(Ref<UiImage> slot, Reward reward);

  Ref<UiButton> _button;
  Ref<SceneObject> _selected, _unread, _rewards, _received;
  Ref<UiGroup> _content;
  Ref<UiImage> _icon;
  Ref<UILocalizedLabel> _title, _owner, _date;
  std::vector<Ref<UiImage>> _rewardIcons;
  MailOwnerColors _colors;
  float _doneAlpha = 0.45f;

  MailEntry _entry{};
  int _iconsVersion = 0;  // an icon that is loaded after this has changed is dropped
};
