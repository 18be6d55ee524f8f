/*
 * Sets its object active if _showIf contains the quest's current state; an empty list hides it.
 */
#include "game/world/dressing/quest_state.hpp"

#include "engine/data/types.hpp"
#include "game/core/collection_extensions.hpp"

REGISTER_TYPE(QuestState);

void QuestState::Initialize(const Quest& quest) { Object().SetActive(Contains(_showIf, quest.State.Value())); }
