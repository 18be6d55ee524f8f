// The letters of the player and of the hero who is played: a list, the selected one, and what can be done with them.
#pragma once
#include <array>
#include <string>
#include <vector>

#include "engine/ui/layout_size.hpp"
#include "game/economy/mail/mail_window_logic.hpp"
#include "game/ui/kit/small_windows/window_yes_no_dialogue.hpp"

class UIMailLetterPanel;
class UIMailLetterRow;
class UiScroll;
class UiToggle;
class UILocalizedLabel;

class Window_Mail : public KorvaneWindow, public IResized {
 public:
  void OnCreated() override;
  void OnResized() override;  // a wide screen has room for a wide list
  void Describe(Fields& f) override;

 private:
  void OnOpening();
  void ShowTab(MailTab tab);
  void Refresh();
  void ShowRows(const std::vector<MailEntry>& shown, int selected);
  Ptr<Sprite> IconOf(std::string_view kind) const;

  void Select(UIMailLetterRow& row);
  void FollowFocus();
  Task<> FocusFirstRow();

  Task<> Claim(MailEntry entry);
  Task<> ClaimAll();
  static Task<bool> Confirm(LocString body);

  std::vector<Ref<UiToggle>> _tabs;  // in the order of MailTab
  Ref<UILocalizedLabel> _characterTab;
  Ref<UiRect> _list, _panelRect;
  Ref<UiScroll> _listScroll;
  Ref<UIMailLetterRow> _rowTemplate;
  Ref<UIMailLetterPanel> _panel;
  Ref<SceneObject> _empty;
  Ref<UiButton> _deleteRead, _claimAll;
  std::vector<Ptr<Sprite>> _icons;  // in the order of MailIcon
  float _listWidth = 1000, _narrowListWidth = 820, _wideCanvasWidth = 2100, _panelGap = 30;

  std::vector<Ref<UIMailLetterRow>> _rows;  // the last ones may be hidden
  MailTab _tab = MailTab::All;
  std::string _selectedId;
  bool _busy = false;  // while rewards are being claimed
};

// Asks whether the current hero is the one who shall get the account's rewards.
class Window_MailClaimConfirmation : public Window_YesNoDialogue {
 public:
  Window_MailClaimConfirmation& Initialize(const LocString& title, const LocString& body);  // before it is opened
  void Describe(Fields& f) override;

 private:
  Ref<UILocalizedLabel> _title, _body;
};
