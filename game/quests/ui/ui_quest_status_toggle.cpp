/*
 * Registers the filter and binds its toggle and status to data.
 */
#include "game/quests/ui/ui_quest_status_toggle.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(UIQuestStatusToggle);

void UIQuestStatusToggle::Describe(Fields& f) {
  f("toggle", _toggle, Fill::Self);
  f("status", _status);
}
