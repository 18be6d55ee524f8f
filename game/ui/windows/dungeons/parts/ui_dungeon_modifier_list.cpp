/*
 * Turns picked modifiers into tinted rows of text, taken from a pool that copies a hidden
 * template. ShowAsync waits until the modifiers are prepared and hands the floor's picks to Show,
 * which can also be called directly. Show returns the old rows first, so calls don't add up.
 */
#include "game/ui/windows/dungeons/parts/ui_dungeon_modifier_list.hpp"

#include "engine/data/types.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/dungeons/modifiers/dungeon_floor_modifier_pool.hpp"
#include "game/dungeons/modifiers/dungeon_run_modifiers.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/ui/windows/dungeons/dungeon_ui_text.hpp"

REGISTER_TYPE(UIDungeonModifierList);

void UIDungeonModifierList::Describe(Fields& f) {
  f("template", _template, Fill::Required);
  f("empty", _empty);
  f("withDescription", _withDescription);
  f("positiveColor", _positiveColor);
  f("negativeColor", _negativeColor);
}

void UIDungeonModifierList::OnCreated() { _template->Object().SetActive(false); }

Task<> UIDungeonModifierList::ShowAsync(Ref<DungeonSettings> dungeon, int floor) {
  // Marks this call as the newest. If another call raises _version from 1 to 2 during the wait
  // below, this one finds that 1 is no longer current and shows nothing.
  const int version = ++_version;
  const auto modifiers = DungeonRunModifiers::Instance;
  if (!modifiers || !dungeon) {
    Show(nullptr, {});
    co_return;
  }
  co_await modifiers->PrepareAsync(dungeon);
  // The component may be destroyed during the wait, so Alive() has to come before _version is
  // read.
  if (Alive() && version == _version) Show(dungeon->Modifiers.Get(), modifiers->ForFloor(dungeon, floor));
}

void UIDungeonModifierList::Show(const DungeonFloorModifierPool* pool, std::span<const PickedModifier> picks) {
  _rows.ReturnAll();
  bool isEmpty = true;
  for (const PickedModifier& pick : picks) {
    const auto* definition = pool ? pool->Find(pick.Id) : nullptr;
    if (!definition) continue;
    LocString text = definition->Title;
    if (_withDescription)
      text = DungeonUIText::ModifierLine(text, DungeonUIText::ModifierDescription(definition->Description, pick));
    // A pick without a definition or a text gets no row and leaves isEmpty true.
    if (!text.IsSet()) continue;

    isEmpty = false;
    const auto row = _rows.Take(_template->Object(), *_template->Tf().Parent()).Find<UILocalizedLabel>();
    row->Subscribe(text);
    row->Label().SetTint(pick.Polarity == ModifierPolarity::Positive ? _positiveColor : _negativeColor);
  }
  if (_empty) _empty->SetActive(isEmpty);
}
