/*
 * Chooses the text each time the component is enabled: one key while an endless descent is
 * running, another otherwise. A text already shown doesn't follow a later change of that state.
 */
#include "game/ui/windows/dungeons/parts/ui_dungeon_leave_message.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/dungeons/endless/dungeon_endless.hpp"
#include "game/ui/windows/dungeons/dungeon_ui_text.hpp"

REGISTER_TYPE(UIDungeonLeaveMessage);

void UIDungeonLeaveMessage::Describe(Fields& f) { f("label", _label, Fill::Self); }

void UIDungeonLeaveMessage::OnEnabled() {
  constexpr Name StageKey = "Dungeon Leave No Record", EndlessKey = "Exit Dungeon Message";
  _label->Subscribe(DungeonUIText::Key(DungeonEndless::IsRunning() ? EndlessKey : StageKey));
}
