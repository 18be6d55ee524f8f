/*
 * Runs a pop-up that fills one skill slot. Show remembers the slot, rebuilds the entries, places
 * the panel and starts Enter, which hands over the focus after the animation. A click on an entry
 * ends in Choose, which closes the panel and writes the GUID to the remembered slot. Enter and
 * Leave can overlap if the panel is reopened or closed in the middle of an animation; `_isLeaving`
 * tells them which request came last.
 */
#include "game/ui/windows/masteries/ui_mastery_skills_slots_selection_panel.hpp"

#include "engine/data/types.hpp"
#include "engine/render/sprite.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/masteries/mastery_active_skill_data.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/animation/panel_animation.hpp"
#include "game/ui/kit/windows/window_base.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/windows/masteries/ui_skill_slot.hpp"

REGISTER_TYPE(UIMasterySkillsSlotsSelectionPanel);

void UIMasterySkillsSlotsSelectionPanel::Describe(Fields& f) {
  f("unequipEntry", _unequipEntry, Fill::Required);
  f("equipEntry", _equipEntry, Fill::Required);
  f("cancel", _cancel, Fill::Required);
  f("content", _content, Fill::Required);
  f("panel", _panel, Fill::Required);
  f("box", _box, Fill::Required);
  f("empty", _empty, Fill::Required);
}

void UIMasterySkillsSlotsSelectionPanel::OnCreated() {
  _empty->SetActive(false);
  _cancel->Clicked.Add(this, &UIMasterySkillsSlotsSelectionPanel::Hide);
  if (!_slot) Object().SetActive(false);  // unless Show has just activated it
}

bool UIMasterySkillsSlotsSelectionPanel::IsInSelection() const { return Object().ActiveInTree(); }

void UIMasterySkillsSlotsSelectionPanel::Show(UISkillSlot& slot) {
  // Set before the activation, because OnCreated may run during it and deactivates the object
  // while there is no slot.
  _slot = &slot;
  _isLeaving = false;
  Object().SetActive(true);
  while (!_content->Children().empty()) _content->Children().back()->Object().DestroyNow();
  _panel->SetPosition(slot.Tf().Position());

  // The slot's own skill counts as well. If it is the only active one, the list holds just the
  // entry that empties the slot.
  const bool knowsAny = std::ranges::any_of(Facade::MasterySkills, [](auto& skill) { return skill->IsActive(); });
  _empty->SetActive(!knowsAny);
  if (knowsAny) OfferSkills(slot);
  PlaceBeside(slot);
  Enter().Detach();
}

Task<> UIMasterySkillsSlotsSelectionPanel::Enter() {
  co_await UITweenExtensions::EnterAnimations(_panel->Object());
  // During the animation the panel may have been destroyed, hidden or told to leave, and then it
  // must not take the focus.
  if (!Alive() || !IsInSelection() || _isLeaving) co_return;
  WindowFocus::Offer(_content->Children().empty() ? &_cancel->Object() : &_content->Children().front()->Object());
}

void UIMasterySkillsSlotsSelectionPanel::OfferSkills(const UISkillSlot& slot) {
  if (slot.SkillData()) Clone(*_unequipEntry, Place::Under(*_content)).Clicked.Add(this, [this] { Choose({}); });
  // Skills in other slots are offered too; only the one already in this slot is left out.
  for (const auto& skill : Facade::MasterySkills)
    if (skill->IsActive() && skill.Get() != slot.SkillData().Get()) Offer(skill);
}

// Places the panel left of the slot, above it, right of it or below it: on the first side that keeps the slot visible.
void UIMasterySkillsSlotsSelectionPanel::PlaceBeside(const UISkillSlot& slot) {
  // The entries have just been cloned, so the box has its final size only after a rebuild.
  UiCanvas::RebuildNow(*_box);
  const Rect box = _box->ScreenRect(), screen = static_cast<UiRect&>(Tf()).ScreenRect(),
             beside = static_cast<UiRect&>(slot.Tf()).ScreenRect();
  const Vec2 size = box.Size(), middle = beside.Center() - size * 0.5f, gap = beside.Size() * 0.15f;
  // Each is the lower left corner of the box. For a slot from (500, 300) to (600, 400) and a box
  // of 200 by 300, the gap is 15 and the left side gives (285, 200).
  const Vec2 sides[]{{beside.Min.X - gap.X - size.X, middle.Y},
                     {middle.X, beside.Max.Y + gap.Y},
                     {beside.Max.X + gap.X, middle.Y},
                     {middle.X, beside.Min.Y - gap.Y - size.Y}};
  auto onScreen = [&](Vec2 corner) {
    // The upper limit never falls below the lower one, as std::clamp requires. A box larger than
    // the screen is aligned with the screen's minimum edge.
    return Vec2{std::clamp(corner.X, screen.Min.X, std::max(screen.Min.X, screen.Max.X - size.X)),
                std::clamp(corner.Y, screen.Min.Y, std::max(screen.Min.Y, screen.Max.Y - size.Y))};
  };
  // Tested after clamping: with a slot at X 100, that box would start at -115, is pushed back to
  // 0, then covers the slot, and the next side is tried.
  auto isFree = [&](Vec2 corner) { return !Rect{onScreen(corner), onScreen(corner) + size}.Touches(beside); };
  const Vec2* free = std::ranges::find_if(sides, isFree);
  // If no side is free, the box goes left and may cover the slot, but is still clamped to the
  // screen.
  const Vec2 way = onScreen(free != std::end(sides) ? *free : sides[0]) - box.Min;
  // The box is measured but the panel is moved, so the panel is shifted by the distance the box
  // has to go.
  _panel->SetPosition(_panel->Position() + Vec3{way.X, way.Y, 0});
}

void UIMasterySkillsSlotsSelectionPanel::Offer(Ptr<MasteryActiveSkillData> skill) {
  UiButton& entry = Clone(*_equipEntry, Place::Under(*_content));
  entry.Clicked.Add(this, [this, skill] { Choose(skill->Guid()); });
  ShowIcon(entry.Tf().Children().front()->Find<UiImage>(), skill).Detach();
}

Task<> UIMasterySkillsSlotsSelectionPanel::ShowIcon(Ref<UiImage> image, Ptr<MasteryActiveSkillData> skill) {
  // Hidden until the icon has loaded, and it stays hidden if there is none.
  image->SetEnabled(false);
  const Ptr<Sprite> icon = co_await skill->Icon.LoadSafe(&Object());
  // Show destroys the old entries, so the image may be gone before its icon arrives.
  if (!image) co_return;
  image->Show(icon);
  image->SetEnabled(bool(icon));
}

// A skill that sits in another slot moves here. An empty GUID empties the slot.
void UIMasterySkillsSlotsSelectionPanel::Choose(const std::string& guid) {
  Hide();
  // Has to run before the new value is written; afterwards the chosen slot would match as well and
  // be reset.
  for (auto& other : Facade::Storage->CurrentCharacterStorage().Progress.Player.Masteries.ActiveSkillSlots.Items())
    if (other.Value() == guid) other.RestoreToDefaultValue();
  _slot->Slot() = guid;
}

Task<> UIMasterySkillsSlotsSelectionPanel::Leave() {
  // A second call during the exit animation stops here, so Hiding is raised once per closing.
  if (!IsInSelection() || std::exchange(_isLeaving, true)) co_return;
  Hiding.Raise();
  // The focus returns to the slot only if it was inside the panel; a selection elsewhere is left
  // alone.
  if (const UiEvents* events = UiEvents::Current();
      events && events->Selected() && events->Selected()->Tf().IsUnder(Tf()))
    WindowFocus::Offer(&_slot->Object());
  co_await UITweenExtensions::ExitAnimations(_panel->Object());
  if (Alive() && _isLeaving) Object().SetActive(false);  // unless it has been opened again meanwhile
}
