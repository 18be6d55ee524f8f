// Links the controls of a dungeon's window for keys and gamepads. This can't be left to their positions: the chests lie
// on top of their cards, so the focus would reach each chest only from its own card, not from the chest beside it.
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/windows/dungeons/overview/ui_dungeon_endless_card.hpp"
#include "game/ui/windows/dungeons/overview/ui_dungeon_level_presenter.hpp"
#include "game/ui/windows/dungeons/overview/ui_dungeon_stage_presenter.hpp"
#include "game/ui/windows/dungeons/overview/window_dungeon.hpp"

namespace {
using Links = UiSelectable::Links;
using Controls = std::vector<Ref<UiSelectable>>;

Ref<UiSelectable> At(const Controls& controls, size_t index) {
  return index < controls.size() ? controls[index] : nullptr;
}
}  // namespace

void Window_Dungeon::LinkFloors() {
  Controls faces, chests;
  for (auto& card : _cards)
    if (card->Object().ActiveSelf()) {
      faces.push_back(&card->Face());
      chests.push_back(card->Chest());
    }
  if (_endless) faces.push_back(&_endless->Face());
  for (size_t i = 0; i < faces.size(); ++i)
    faces[i]->Navigate(Links{At(faces, i - 1), CloseButton(), At(faces, i + 1), At(chests, i)});
  for (size_t i = 0; i < chests.size(); ++i)
    if (chests[i]) chests[i]->Navigate(Links{At(chests, i - 1), faces[i], At(chests, i + 1), nullptr});
}

void Window_Dungeon::LinkStages() {
  Controls column;
  if (_back) column.push_back(_back);
  for (auto& row : _stagePresenters)
    if (row->Object().ActiveSelf() && row->IsUnlocked()) column.push_back(&row->Toggle());
  column.push_back(_enter);

  const Ref<UiSelectable> chest = _endlessShown ? nullptr : _selectedLevelPresenter->Chest();
  for (size_t i = 0; i < column.size(); ++i)
    column[i]->Navigate(
        Links{chest, i == 0 ? Ref<UiSelectable>(CloseButton()) : column[i - 1], CloseButton(), At(column, i + 1)});
  if (chest) chest->Navigate(Links{nullptr, column.front(), At(column, 1), _enter});
}

// The focus returns to the card whose page the player has left.
void Window_Dungeon::FocusOnFloors() {
  if (_endlessShown && _endless) WindowFocus::Offer(&_endless->Face().Object());
  if (_endlessShown) return;
  for (auto& card : _cards)
    if (card->Floor() == _selectedLevelPresenter->Floor()) WindowFocus::Offer(&card->Face().Object());
}
