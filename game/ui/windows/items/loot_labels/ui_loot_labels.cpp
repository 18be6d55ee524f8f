/*
 * Keeps one label for each revealed thing that has a name, and reuses labels through _pool. After
 * the cameras of a frame, UpdateAllLabels calls Update on the enabled instances, which matches
 * _labels with the source's things and then lays them out. UpdateEnabled switches the component on
 * and off; switching off returns its labels to the pool, and the next update assigns them again.
 */
#include "game/ui/windows/items/loot_labels/ui_loot_labels.hpp"

#include <algorithm>

#include "engine/core/frame_loop.hpp"
#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "engine/ui/ui_rect.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/player/interaction/interactable.hpp"
#include "game/player/interaction/player_loot_reveal.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/map_indicator.hpp"
#include "game/ui/windows/dialogue/dialogue_token.hpp"
#include "game/ui/windows/items/loot_labels/ui_loot_label.hpp"

REGISTER_TYPE(UILootLabels);

namespace {
std::vector<UILootLabels*> enabledLabels;

void UpdateAllLabels() {
  for (UILootLabels* labels : enabledLabels) Guarded(labels, [&] { labels->Update(); });
}

// The labels are updated after the cameras. In OnLateFrame, which comes before, they would lag one frame behind.
const FrameSystem afterCameras{Phase::Cameras, 1000, &UpdateAllLabels};

// The lowest SortingOrder wins, and the first among equals.
Ref<IInteraction> GetFirstInteraction(IInteractable& thing) {
  const auto all = thing.Interactions();
  if (all.empty()) return nullptr;
  return *std::ranges::min_element(all, {}, [](const auto& interaction) { return interaction->SortingOrder(); });
}

// A character's own name comes first, then the title of a map pin, then the name of the
// interaction; an unset result leaves the thing without a label.
LocString GetName(IInteractable& thing, Ref<IInteraction> first) {
  if (const auto* character = As<ICharacter>(&thing); character && character->CharacterName().IsSet())
    return character->CharacterName();
  if (const auto* pin = As<IMapIndicator>(&thing); pin && pin->Title().IsSet()) return pin->Title();
  return first ? first->Name() : LocString();
}
}  // namespace

void UILootLabels::Describe(Fields& f) {
  f("root", _root, Fill::Self);
  f("labelTemplate", _labelTemplate, Fill::Required);
  f("heightAboveItem", _heightAboveItem);
  f("gap", _gap);
  f("defaultColor", _defaultColor);
  f("lineWidth", _lineWidth);
  f("lineOpacity", _lineOpacity);
}

LootLabels& UILootLabels::LabelSettings() { return Facade::Storage->SharedStorage->Settings.LootLabels; }

// The subscriptions start here and not in OnEnabled, since a disabled component must hear of the
// setting that enables it again.
void UILootLabels::OnCreated() {
  LootLabels& settings = LabelSettings();
  settings.Enabled.ValueChanged.Add(this, [this](const auto&) { UpdateEnabled(); });
  for (auto* look : {&settings.Scale, &settings.BackgroundOpacity})
    look->ValueChanged.Add(this, [this](const auto&) { OnLookChanged(); });
}

void UILootLabels::OnEnabled() { enabledLabels.push_back(this); }

void UILootLabels::OnFirstFrame() {
  if (!_source && Facade::Player) SetSource(Facade::Player->Find<PlayerLootReveal>());
}

void UILootLabels::OnDisabled() {
  std::erase(enabledLabels, this);
  for (auto& [thing, assigned] : _labels) Release(assigned.Label);
  _labels.Clear();
  HideLines(0);
}

void UILootLabels::SetSource(Ref<ILootLabelSource> source) {
  _source = source;
  _sourceWatch = nullptr;
  if (_source) _sourceWatch = _source->ActiveChanged.Subscribe(this, &UILootLabels::UpdateEnabled);
  // ActiveChanged tells only of later changes, so the present state is applied here.
  UpdateEnabled();
}

void UILootLabels::UpdateEnabled() { SetEnabled(_source && _source->IsActive() && LabelSettings().Enabled.Value()); }

void UILootLabels::OnLookChanged() {
  for (auto& [thing, assigned] : _labels)
    if (assigned.Label) ApplyLook(*assigned.Label);
  // Pooled labels too, because TakeLabel applies the look only to new ones.
  for (auto label : _pool) ApplyLook(*label);
}

void UILootLabels::ApplyLook(UILootLabel& label) {
  label.SetLook(LabelSettings().BackgroundOpacity);
}

void UILootLabels::Update() {
  if (!_source) return;
  SyncLabels();
  Layout();
}

// Marks the labelled things that are still revealed, releases the rest, then adds the new ones. If
// A and B have labels and B and C are revealed, B is marked, A's label goes to the pool and C
// takes it.
void UILootLabels::SyncLabels() {
  for (const auto& thing : _source->Revealed())
    if (Assigned* known = thing ? _labels.Find(thing) : nullptr) known->IsRevealed = true;

  // Labels that are free return to the pool first, to be reused for new things.
  _labels.RemoveIf([this](const Ref<IInteractable>& thing, Assigned& assigned) {
    const bool isNameless = thing && !assigned.Label;  // stays, so that its name isn't looked for again
    // The exchange must stay on the left of ||, so that the mark is cleared for the next update
    // even where isNameless keeps the entry.
    if (std::exchange(assigned.IsRevealed, false) || isNameless) return false;
    Release(assigned.Label);
    return true;
  });

  for (const auto& thing : _source->Revealed())
    if (thing && !_labels.Has(thing)) _labels.Add(thing, {Assign(*thing)});
}

// Returns null for a thing without a name or one that isn't a Component, which the label needs as
// its target; SyncLabels stores that null as well.
Ref<UILootLabel> UILootLabels::Assign(IInteractable& thing) {
  const auto first = GetFirstInteraction(thing);
  const LocString name = GetName(thing, first);
  if (!name.IsSet() || !As<Component>(&thing)) return nullptr;
  const Ref<ItemStyle> style = first ? first->Style() : nullptr;
  UILootLabel& label = TakeLabel();
  label.Show(thing, style ? style->GradientColor().WithAlpha(1) : _defaultColor, name);
  return &label;
}

UILootLabel& UILootLabels::TakeLabel() {
  if (_pool.empty()) {
    UILootLabel& label = Clone(*_labelTemplate, Place::Under(*_root));
    label.Object().Name = "lootLabel";
    ApplyLook(label);
    return label;
  }
  // This refers to the label itself and not to the pool's entry, so it stays valid after pop_back.
  UILootLabel& label = *_pool.back();
  _pool.pop_back();
  return label;
}

void UILootLabels::Release(Ref<UILootLabel> label) {
  if (!label) return;
  label->Hide();
  _pool.push_back(label);
}
