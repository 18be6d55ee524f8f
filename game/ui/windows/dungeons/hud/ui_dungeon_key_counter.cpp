/*
 * Polls the counts in each frame and touches the label only when they differ from those last
 * shown.
 */
#include "game/ui/windows/dungeons/hud/ui_dungeon_key_counter.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/dungeons/keys/dungeon_fragments.hpp"
#include "game/dungeons/keys/dungeon_keys.hpp"
#include "game/ui/windows/dungeons/dungeon_ui_text.hpp"

REGISTER_TYPE(UIDungeonKeyCounter);

void UIDungeonKeyCounter::Describe(Fields& f) { f("label", _label, Fill::Required); }

UIDungeonKeyCounter::Count UIDungeonKeyCounter::Now() {
  const int keys = DungeonKeys::Required(), fragments = DungeonFragments::Required();
  // Keys take precedence: a stage that requires 2 keys and 3 fragments counts keys.
  if (keys == 0 && fragments > 0) return {true, DungeonFragments::Found(), fragments};
  return {false, DungeonKeys::Found(), keys};
}

void UIDungeonKeyCounter::OnFrame() {
  const Count now = Now();
  // _shown starts with counts of -1, so even a first result of 0 of 0 is a change and hides the
  // label.
  if (now == _shown) return;
  _shown = now;
  _label->Object().SetActive(now.Required > 0);
  if (now.Required == 0) return;
  const Name entry = now.AreFragments ? Name("Dungeon Fragments Counter") : Name("Dungeon Keys Counter");
  _label->Subscribe(DungeonUIText::Key(entry, now.Found, now.Required));
}
