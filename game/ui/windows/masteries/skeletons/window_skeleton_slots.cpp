/*
 * Lets the player choose a skeleton kind for each slot, and mirrors the choices on the button that
 * opens the window. Refresh rebuilds rows, hints and notes from the mastery data when the window
 * opens and after a choice, while RefreshRaised runs each frame to follow the skeletons that stand
 * now. Pick stores the choice, refreshes, then raises SlotChanged, on which the button redraws its
 * icons. Slots count from 0 and equal the index in _rows and _icons, so the order of those lists
 * matters.
 */
#include "game/ui/windows/masteries/skeletons/window_skeleton_slots.hpp"

#include "engine/data/types.hpp"
#include "engine/render/sprite.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/health/health.hpp"
#include "game/masteries/skills/spirit/corpseless_skeleton.hpp"
#include "game/masteries/skills/spirit/skill_summon_skeleton.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/tell_hero.hpp"
#include "game/ui/kit/overlays/tooltip.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/masteries/skeletons/window_skeleton_slots_row.hpp"

REGISTER_TYPE(Window_SkeletonSlots);
REGISTER_TYPE(SkeletonSlotsButton);

using Type = SummonedSkeletonType;

namespace {
constexpr Name Texts = "Mastery";

// Any type other than Mage or Archer falls to the melee node.
const MasterySkillData& NodeOf(Type type) {
  const SpiritMasteryData& spirit = Window_SkeletonSlots::Spirit();
  if (type == Type::Mage) return *spirit.SummonMageSkeleton;
  if (type == Type::Archer) return *spirit.SummonArcherSkeleton;
  return *spirit.SummonMeleeSkeleton;
}

LocString Learn(const MasterySkillData& node, Name key = "skeleton-slots-learn") { return {Texts, key, node.Name}; }

// Names the node to learn for a locked slot. For a special slot the node for corpseless skeletons
// comes first: while it is inactive, slots 3 and 4 both name it, and only then their own node.
// Slots 2 and 4 have their own wording.
LocString SlotHint(int slot) {
  const SpiritMasteryData& spirit = Window_SkeletonSlots::Spirit();
  const bool isSpecial = slot >= Window_SkeletonSlots::CorpseSlots;
  if (isSpecial && !spirit.CorpselessSkeletons->IsActive()) return Learn(*spirit.CorpselessSkeletons);
  const MasterySkillData& node = *spirit.SkeletonSlotNode(slot);
  if (slot == 2) return Learn(node, "skeleton-slots-learn-second-skeleton");
  if (slot == 4) return Learn(node, "skeleton-slots-learn-second-slot");
  return Learn(node);
}

void ShowTypeNote(SceneObject& note, UILocalizedLabel& label, Name type, const MasterySkillData& node) {
  note.SetActive(!node.IsActive());
  label.Subscribe(LocString(Texts, "skeleton-slots-type-note", LocString(Texts, type), node.Name));
}
}  // namespace

const SpiritMasteryData& Window_SkeletonSlots::Spirit() { return *Facade::GetMasteryData<SpiritMasteryData>(); }

void Window_SkeletonSlots::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("title", _title, Fill::Required);
  f("rows", _rows, Fill::Child);
  f("typeIcons", _typeIcons);
  f("specialRule", _specialRule, Fill::Required);
  f("info", _info, Fill::Required);
  f("tooltip", _tooltip, Fill::Child);
  f("tooltipAnchor", _tooltipAnchor, Fill::Required);
  f("archerNote", _archerNote, Fill::Required);
  f("mageNote", _mageNote, Fill::Required);
  f("archerNoteLabel", _archerNoteLabel, Fill::Required);
  f("mageNoteLabel", _mageNoteLabel, Fill::Required);
  f("lockedSfx", _lockedSfx);
}

void Window_SkeletonSlots::OnCreated() {
  KorvaneWindow::OnCreated();
  _title->Subscribe(LocString(Texts, "skeleton-slots-title", LocString("Master", "Masteries")));
  // The index is captured by value in each handler. Players see it plus one, so index 3, the first
  // special slot, is shown as number 4.
  for (int slot = 0; slot < int(_rows.size()); ++slot) {
    Window_SkeletonSlots_Row& row = *_rows[size_t(slot)];
    row.SetNumber(slot + 1, slot >= CorpseSlots);
    row.LockedField().Clicked.Add(this, [this, slot] { OnLockedSlotClicked(slot); });
    row.Badge().Clicked.Add(this, &Window_SkeletonSlots::ShowInfo);
    for (auto tile : row.Tiles())
      tile->Button().Clicked.Add(this, [this, slot, type = tile->Type()] { Pick(slot, type); });
  }
  _info->Clicked.Add(this, &Window_SkeletonSlots::ShowInfo);
  Opening.Add(this, [this](WindowBase&) { Refresh(); });
}

void Window_SkeletonSlots::Refresh() {
  constexpr float SecondsPerMinute = 60;
  const SpiritMasteryData& spirit = Spirit();
  const SpiritMastery_CorpselessSkeletons& corpseless = *spirit.CorpselessSkeletons;
  // Turns a fraction into a whole percentage, 0.15 into 15. Rounding matters because a float
  // product just under 15 would be cut to 14.
  const int lockedPercent = RoundToInt(corpseless.MaxHealthLock() * 100);
  const auto isLearned = [](Type type) { return NodeOf(type).IsActive(); };

  for (int slot = 0; slot < int(_rows.size()); ++slot) {
    Window_SkeletonSlots_Row& row = *_rows[size_t(slot)];
    const bool isSpecial = slot >= CorpseSlots;
    // The last argument is true for an ordinary slot once corpseless skeletons are learned, as it
    // can then be filled either way. Special slots never get that mark.
    if (spirit.IsSkeletonSlotOpen(slot))
      row.ShowOpen(spirit.GetSkeletonSlot(slot), isLearned, corpseless.IsActive() && !isSpecial);
    else
      row.ShowLocked(SlotHint(slot));
    if (isSpecial) row.SetBadge(LocString(Texts, "skeleton-slots-badge", lockedPercent));
  }
  _specialRule->Subscribe(
      LocString(Texts, "skeleton-slots-special-rule", corpseless.Lifetime() / SecondsPerMinute, lockedPercent));
  ShowTypeNote(*_archerNote, *_archerNoteLabel, "skeleton-slots-archer", *spirit.SummonArcherSkeleton);
  ShowTypeNote(*_mageNote, *_mageNoteLabel, "skeleton-slots-mage", *spirit.SummonMageSkeleton);
  // Must come last: it skips rows that aren't open, and its marks depend on the selection that
  // ShowOpen has just set.
  RefreshRaised();
}

void Window_SkeletonSlots::RefreshRaised() {
  for (size_t slot = 0; slot < _rows.size(); ++slot)
    if (_rows[slot]->IsOpen()) ShowRaised(*_rows[slot], slot);
}

void Window_SkeletonSlots::ShowRaised(Window_SkeletonSlots_Row& row, size_t slot) {
  const auto skill = Facade::Player ? Facade::Player->Find<Skill_SummonSkeleton>() : nullptr;
  // The list of summons may be shorter than the rows, and there may be no player or no skill. Each
  // of these cases ends as an empty slot.
  const Ref<Health> raised = skill && slot < skill->SlotSummons().size() ? skill->SlotSummons()[slot] : nullptr;
  // A skeleton at zero health may still be referenced here, and counts as gone.
  if (!raised || raised->Value() <= 0) {
    row.ShowEmpty();
    return;
  }
  // This is the kind that stands in the slot, not the one chosen for it. They differ after a new
  // choice until the skeleton is replaced. The skill can't be null here, since `raised` came from
  // it.
  const Type type = skill->SlotTypes()[slot];
  const Ptr<Sprite>& icon = _typeIcons.at(size_t(type));
  // The component on the skeleton decides the look, not the number of the slot, so an ordinary
  // slot can also show a time limit.
  if (const auto corpseless = raised->Find<CorpselessSkeleton>())
    row.ShowWithoutCorpse(type, icon, corpseless->TimeLeft(), corpseless->Lifetime);
  else
    row.ShowFromCorpse(type, icon);
}

// Tiles of kinds not yet learned still take clicks, and answer with what to learn.
void Window_SkeletonSlots::Pick(int slot, Type type) {
  if (!NodeOf(type).IsActive()) {
    Warn(Learn(NodeOf(type)));
    return;
  }
  // If the slot doesn't accept the kind, nothing is redrawn and SlotChanged stays silent.
  if (!Spirit().SetSkeletonSlot(slot, type)) return;
  Refresh();
  SlotChanged.RaiseGuarded();
}

// A locked special slot opens the general explanation. The others warn with the hint that Refresh
// put in the row, so message and row agree.
void Window_SkeletonSlots::OnLockedSlotClicked(int slot) {
  if (slot >= CorpseSlots)
    ShowInfo();
  else
    Warn(_rows[size_t(slot)]->LockedHint());
}

void Window_SkeletonSlots::ShowInfo() {
  _tooltip->Tf().SetPosition(_tooltipAnchor->Position());
  _tooltip->Show(LocString(Texts, "skeleton-slots-info"));
}

void Window_SkeletonSlots::Warn(const LocString& message) {
  TellHero(message);
  SoundManager::PlaySfx2D(Ref(_lockedSfx));
}

void SkeletonSlotsButton::Describe(Fields& f) {
  f("button", _button, Fill::Required);
  f("icons", _icons);
  f("specialDivider", _specialDivider, Fill::Required);
  f("typeIcons", _typeIcons);
}

// The icons follow the level and both temporary point values of each slot node, so they change
// while points are being moved, not just when a slot is picked. The last call sets the initial
// state.
void SkeletonSlotsButton::OnCreated() {
  _button->Clicked.Add(this, &SkeletonSlotsButton::Open);
  for (auto node : Window_SkeletonSlots::Spirit().SkeletonSlotNodes()) {
    MasterySkill& record = node->StoreMasterySkill();
    for (auto* value : {&record.Level, &record.TemporaryMasteryPoints, &record.TemporaryRemoveMasteryPoints})
      value->ValueChanged.Add(this, [this](const auto&) { Refresh(); });
  }
  Refresh();
}

void SkeletonSlotsButton::Refresh() {
  const SpiritMasteryData& spirit = Window_SkeletonSlots::Spirit();
  _button->Object().SetActive(spirit.SummonMeleeSkeleton->IsActive());
  bool anySpecial = false;
  for (int slot = 0; slot < int(_icons.size()); ++slot) {
    const bool isOpen = spirit.IsSkeletonSlotOpen(slot);
    // The divider appears as soon as one special slot, index 3 or higher, is open.
    anySpecial |= isOpen && slot >= Window_SkeletonSlots::CorpseSlots;
    _icons[size_t(slot)]->Object().SetActive(isOpen);
    if (isOpen) _icons[size_t(slot)]->Show(_typeIcons.at(size_t(spirit.GetSkeletonSlot(slot))));
  }
  _specialDivider->SetActive(anySpecial);
}

Task<> SkeletonSlotsButton::Open() {
  const auto window = co_await WindowManager::OpenWindowAsync(WindowOf<Window_SkeletonSlots>);
  // The button may have been destroyed while the window was loading, so it subscribes only if it
  // is still alive.
  if (Alive()) window->SlotChanged.Add(this, &SkeletonSlotsButton::Refresh);
}
