#include "game/ui/windows/mail/window_mail.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "engine/ui/widgets/ui_scroll.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/economy/mail/mail_texts.hpp"
#include "game/ui/kit/scheduler.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/mail/mail_alert_source.hpp"
#include "game/ui/windows/mail/ui_mail_letter_panel.hpp"

REGISTER_TYPE(Window_Mail);
REGISTER_TYPE(Window_MailClaimConfirmation);
REGISTER_TYPE(MailAlertSource);

void Window_Mail::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("tabs", _tabs, Fill::Required);
  f("characterTab", _characterTab, Fill::Required);
  f("list", _list, Fill::Required);
  f("listScroll", _listScroll, Fill::Required);
  f("rowTemplate", _rowTemplate, Fill::Required);
  f("panelRect", _panelRect, Fill::Required);
  f("panel", _panel, Fill::Child);
  f("empty", _empty, Fill::Required);
  f("deleteRead", _deleteRead, Fill::Required);
  f("claimAll", _claimAll, Fill::Required);
  f("icons", _icons);
  f("listWidth", _listWidth);
  f("narrowListWidth", _narrowListWidth);
  f("wideCanvasWidth", _wideCanvasWidth);
  f("panelGap", _panelGap);
}

void Window_Mail::OnCreated() {
  KorvaneWindow::OnCreated();
  _rowTemplate->Object().SetActive(false);
  for (size_t i = 0; i < _tabs.size(); ++i)
    _tabs[i]->Changed.Add(this, [this, tab = MailTab(i)](bool isOn) {
      if (isOn && tab != _tab) ShowTab(tab);
    });
  _panel->ClaimClicked.Add(this, &Window_Mail::Claim);
  _claimAll->Clicked.Add(this, &Window_Mail::ClaimAll);
  _deleteRead->Clicked.Add(this, [] { MailService::DeleteRead(); });
  MailService::Changed.Add(this, [this] { Scheduler::Schedule(this, &Window_Mail::Refresh); });
  Opening.Add(this, [this](WindowBase&) { OnOpening(); });
}

void Window_Mail::OnOpening() {
  _tab = MailTab::All;
  _selectedId.clear();
  _tabs.front()->SetOn(true);
  _characterTab->Subscribe(MailTexts::CharacterTab());
  OnResized();
  Refresh();
  if (auto* events = UiEvents::Current()) events->SelectionChanged.Add(this, &Window_Mail::FollowFocus);
  FocusFirstRow().Detach();
}

void Window_Mail::ShowTab(MailTab tab) {
  _tab = tab;
  _selectedId.clear();
  _listScroll->SetPosition(Axis::Y, 1);
  Refresh();
}

void Window_Mail::OnResized() {
  const bool isWide = Canvas().Area().Length(Axis::X) >= _wideCanvasWidth;
  const float listWidth = isWide ? _listWidth : _narrowListWidth;
  _list->SetLength(Axis::X, listWidth);
  _panelRect->SetOffsets({listWidth + _panelGap, _panelRect->OffsetMin().Y}, _panelRect->OffsetMax());
}

void Window_Mail::Refresh() {
  if (IsClosingOrClosed()) return;
  const auto visible = MailService::Visible(), shown = MailWindowLogic::InTab(visible, _tab);
  const int selected = MailWindowLogic::SelectedIndex(shown, _selectedId);
  _selectedId = selected < 0 ? std::string() : std::string(shown[size_t(selected)].Letter->Id());

  ShowRows(shown, selected);
  _list->Object().SetActive(!shown.empty());
  _panelRect->Object().SetActive(!shown.empty());
  _empty->SetActive(shown.empty());
  if (selected >= 0) _panel->Present(shown[size_t(selected)]);
  _claimAll->SetInteractable(!MailWindowLogic::Claimable(visible, _tab).empty());
  _deleteRead->SetInteractable(MailWindowLogic::CanDeleteRead(visible));
}

void Window_Mail::ShowRows(const std::vector<MailEntry>& shown, int selected) {
  while (_rows.size() < shown.size()) {
    _rows.push_back(&Clone(*_rowTemplate, Place::Under(*_rowTemplate->Tf().Parent())));
    _rows.back()->Clicked.Add(this, &Window_Mail::Select);
  }
  for (size_t i = 0; i < _rows.size(); ++i) {
    _rows[i]->Object().SetActive(i < shown.size());
    if (i < shown.size()) _rows[i]->Bind(shown[i], IconOf(shown[i].Letter->Kind.Value()), int(i) == selected);
  }
  // A new letter moves the others down, so the focus moves with the selected letter.
  const bool isOnRow = std::ranges::any_of(_rows, [this](auto& row) { return &row->Object() == Focus.Get(); });
  if (isOnRow && selected >= 0) WindowFocus::Offer(&_rows[size_t(selected)]->Object());
}

Ptr<Sprite> Window_Mail::IconOf(std::string_view kind) const {
  const auto index = size_t(MailWindowLogic::IconOf(kind));
  return index < _icons.size() ? _icons[index] : nullptr;
}

// The selection

void Window_Mail::Select(UIMailLetterRow& row) {
  const Ptr<MailLetter> letter = row.Entry().Letter;
  _selectedId = letter->Id();
  Refresh();
  MailService::MarkRead(letter);
}

// With keys and gamepads, moving the focus to a letter that isn't selected yet selects it, and so marks it as read.
void Window_Mail::FollowFocus() {
  const auto row = std::ranges::find_if(_rows, [focus = UiEvents::Current()->Selected()](auto& candidate) {
    return candidate->Object().ActiveInTree() && &candidate->Object() == focus;
  });
  if (row == _rows.end()) return;
  UiCanvas::FlushAll();  // the rows may be new
  _listScroll->ScrollTo(static_cast<UiRect&>((*row)->Tf()));
  if ((*row)->Entry().Letter->Id() != _selectedId) Select(**row);
}

Task<> Window_Mail::FocusFirstRow() {
  co_await Wait::NextFrame(this);
  if (IsClosingOrClosed()) co_return;
  const bool hasLetters = !_rows.empty() && _rows.front()->Object().ActiveInTree();
  WindowFocus::Offer(hasLetters ? &_rows.front()->Object() : &_tabs.front()->Object());
}

// Claims

Task<> Window_Mail::Claim(MailEntry entry) {
  if (std::exchange(_busy, true)) co_return;
  const Finally done{[&] { _busy = false; }};
  if (MailWindowLogic::ClaimAsks(entry) && !co_await Confirm(MailTexts::ConfirmOne(*entry.Letter))) co_return;
  co_await MailService::ClaimAsync(entry.Letter);
}

Task<> Window_Mail::ClaimAll() {
  if (std::exchange(_busy, true)) co_return;
  const Finally done{[&] { _busy = false; }};
  const auto visible = MailService::Visible();
  const int ofAccount = MailWindowLogic::AccountLettersToClaim(visible, _tab);
  auto letters = MailWindowLogic::Claimable(visible, _tab);
  if (ofAccount > 0 && !co_await Confirm(MailTexts::ConfirmMany(ofAccount))) co_return;
  co_await MailService::ClaimAsync(std::move(letters));
}

Task<bool> Window_Mail::Confirm(LocString body) {
  const auto question = co_await WindowManager::CreateWindowAsync(WindowOf<Window_MailClaimConfirmation>);
  question->Initialize(MailTexts::ConfirmTitle(), body).Open();
  co_return co_await question->WaitForResult();
}

void Window_MailClaimConfirmation::Describe(Fields& f) {
  Window_YesNoDialogue::Describe(f);
  f("title", _title, Fill::Required);
  f("body", _body, Fill::Required);
}

Window_MailClaimConfirmation& Window_MailClaimConfirmation::Initialize(const LocString& title, const LocString& body) {
  _title->Subscribe(title);
  _body->Subscribe(body);
  return *this;
}
