/*
 * Draws one slot of the window: the tiles to choose from, the portrait of the standing skeleton,
 * and the locked field. The window calls SetNumber once, then ShowOpen or ShowLocked on a refresh,
 * and for open rows one of ShowEmpty, ShowFromCorpse and ShowWithoutCorpse each frame. Selection
 * and openness are kept in the active flags of scene objects, which IsSelected and IsOpen read
 * back. The portrait calls therefore need ShowOpen first, because MarkNext looks at the selected
 * tile.
 */
#include "game/ui/windows/masteries/skeletons/window_skeleton_slots_row.hpp"

#include "engine/data/types.hpp"
#include "engine/render/sprite.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"

REGISTER_TYPE(Window_SkeletonSlots_Tile);
REGISTER_TYPE(Window_SkeletonSlots_Portrait);
REGISTER_TYPE(Window_SkeletonSlots_Row);

void Window_SkeletonSlots_Tile::Describe(Fields& f) {
  f("button", _button, Fill::Self);
  f("canvasGroup", _canvasGroup, Fill::Self);
  f("type", _type);
  f("selected", _selected, Fill::Required);
  f("lock", _lock, Fill::Required);
  f("next", _next, Fill::Required);
  f("lockedAlpha", _lockedAlpha);
}

// The marker's active flag is the only record of the choice, so anything else that toggles the
// marker would change the answer.
bool Window_SkeletonSlots_Tile::IsSelected() const { return _selected->ActiveSelf(); }

// A locked tile is dimmed, to 0.37 by default, but its button stays enabled so that a click can
// explain the lock.
void Window_SkeletonSlots_Tile::Set(bool isSelected, bool isLocked) {
  _selected->SetActive(isSelected);
  _lock->SetActive(isLocked);
  _canvasGroup->SetAlpha(isLocked ? _lockedAlpha : 1);
}

void Window_SkeletonSlots_Tile::SetNext(bool isNext) { _next->SetActive(isNext); }

void Window_SkeletonSlots_Portrait::Describe(Fields& f) {
  f("empty", _empty, Fill::Required);
  f("face", _face, Fill::Required);
  f("type", _type, Fill::Required);
  f("fromCorpse", _fromCorpse, Fill::Required);
  f("withoutCorpse", _withoutCorpse, Fill::Required);
  f("timeRing", _timeRing, Fill::Required);
  f("timeLeft", _timeLeft, Fill::Required);
  f("withoutCorpseLift", _withoutCorpseLift);
}

void Window_SkeletonSlots_Portrait::ShowEmpty() {
  _empty->SetActive(true);
  _face->Object().SetActive(false);
  _fromCorpse->SetActive(false);
  _withoutCorpse->SetActive(false);
}

// The part shared by both kinds of skeleton. The caller then switches on one of _fromCorpse and
// _withoutCorpse and switches off the other, since the portrait may have shown the other kind a
// frame ago.
void Window_SkeletonSlots_Portrait::ShowFace(Ptr<Sprite> type, float lift) {
  _empty->SetActive(false);
  _face->Object().SetActive(true);
  _face->SetAnchoredPosition({0, lift});
  _type->Show(std::move(type));
}

void Window_SkeletonSlots_Portrait::ShowFromCorpse(Ptr<Sprite> type) {
  ShowFace(std::move(type), 0);
  _fromCorpse->SetActive(true);
  _withoutCorpse->SetActive(false);
}

void Window_SkeletonSlots_Portrait::ShowWithoutCorpse(Ptr<Sprite> type, float timeLeft, float lifetime) {
  ShowFace(std::move(type), _withoutCorpseLift);
  _fromCorpse->SetActive(false);
  _withoutCorpse->SetActive(true);
  // The ring shows the share of time left: 30 s of 120 s fill a quarter. A lifetime of 0 gives an
  // empty ring instead of a division by zero.
  _timeRing->SetFill(lifetime > 0 ? Clamp01(timeLeft / lifetime) : 0);
  // Rounded up, so 0:00 doesn't appear while time remains: 0.4 s reads 0:01, and 65.2 s becomes 66
  // and reads 1:06.
  const int seconds = int(std::ceil(timeLeft));
  // This runs each frame, but the text is rebuilt only when the whole second changes.
  // _shownSeconds starts at -1, so the first count is written even if it is 0. ShowEmpty leaves
  // both the number and the text alone, so they still match later.
  if (std::exchange(_shownSeconds, seconds) != seconds)
    _timeLeft->SetText(fmt::format("{}:{:02}", seconds / 60, seconds % 60));
}

void Window_SkeletonSlots_Row::Describe(Fields& f) {
  f("label", _label, Fill::Required);
  f("openColor", _openColor);
  f("lockedColor", _lockedColor);
  f("corpseOrHealth", _corpseOrHealth, Fill::Required);
  f("badge", _badge, Fill::Required);
  f("badgeLabel", _badgeLabel, Fill::Required);
  f("open", _open, Fill::Required);
  f("tiles", _tiles, Fill::Child);
  f("portrait", _portrait, Fill::Child);
  f("locked", _locked, Fill::Required);
  f("lockedHint", _lockedHint, Fill::Required);
  f("lockedHeart", _lockedHeart, Fill::Required);
}

bool Window_SkeletonSlots_Row::IsOpen() const { return _open->ActiveSelf(); }
// Returns the hint last passed to ShowLocked, so it has meaning only for a row that has been
// locked.
const LocString& Window_SkeletonSlots_Row::LockedHint() const { return _lockedHint->Key(); }

void Window_SkeletonSlots_Row::SetNumber(int number, bool special) {
  _label->Subscribe(LocString("Mastery", "skeleton-slots-slot", number));
  _badge->Object().SetActive(special);
  _lockedHeart->SetActive(special);
}

void Window_SkeletonSlots_Row::SetBadge(LocString text) { _badgeLabel->Subscribe(std::move(text)); }

// Keeps the open part and the locked field exclusive, and sets the flag that IsOpen reads. The
// portrait goes with the open part, so a locked row shows no skeleton.
void Window_SkeletonSlots_Row::ShowPart(bool open) {
  _open->SetActive(open);
  _portrait->Object().SetActive(open);
  _locked->Object().SetActive(!open);
  _label->Label().SetTint(open ? _openColor : _lockedColor);
}

void Window_SkeletonSlots_Row::ShowOpen(SummonedSkeletonType selected,
                                        FunctionRef<bool(SummonedSkeletonType)> isLearned, bool corpseOrHealth) {
  ShowPart(true);
  _corpseOrHealth->SetActive(corpseOrHealth);
  // The two flags are independent: a chosen kind whose node isn't active shows both the selection
  // and the lock.
  for (auto tile : _tiles) tile->Set(tile->Type() == selected, !isLearned(tile->Type()));
}

void Window_SkeletonSlots_Row::ShowLocked(LocString hint) {
  ShowPart(false);
  // ShowPart doesn't touch this mark, so it would otherwise remain from the time when the row was
  // open.
  _corpseOrHealth->SetActive(false);
  _lockedHint->Subscribe(std::move(hint));
}

void Window_SkeletonSlots_Row::MarkNext(std::optional<SummonedSkeletonType> standing) {
  // Marks the chosen tile while another kind stands in the slot. With Archer chosen and Melee
  // standing, Archer is marked; once an Archer stands there, or the slot is empty, no tile is.
  for (auto tile : _tiles) tile->SetNext(tile->IsSelected() && standing && *standing != tile->Type());
}

void Window_SkeletonSlots_Row::ShowEmpty() {
  _portrait->ShowEmpty();
  MarkNext(std::nullopt);
}

void Window_SkeletonSlots_Row::ShowFromCorpse(SummonedSkeletonType type, Ptr<Sprite> icon) {
  _portrait->ShowFromCorpse(std::move(icon));
  MarkNext(type);
}

// The type serves only the mark on the tiles; the portrait knows nothing but the icon and the
// times.
void Window_SkeletonSlots_Row::ShowWithoutCorpse(SummonedSkeletonType type, Ptr<Sprite> icon, float timeLeft,
                                                 float lifetime) {
  _portrait->ShowWithoutCorpse(std::move(icon), timeLeft, lifetime);
  MarkNext(type);
}
