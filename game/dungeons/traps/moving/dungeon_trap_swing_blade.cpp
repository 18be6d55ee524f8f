#include "game/dungeons/traps/moving/dungeon_trap_swing_blade.hpp"

#include "game/audio/sound_manager.hpp"
#include "game/core/animator_events.hpp"
#include "game/dungeons/hooks/dungeon_trap_blockable.hpp"
#include "game/quests/scripts/damage_trigger.hpp"

REGISTER_TYPE(DungeonTrapSwingBlade);

void DungeonTrapSwingBlade::OnCreated() {
  _damage->CustomDamageData.Add(DungeonTrapBlockable{.Trap = &Object()});
  _lastBladePosition = _damage->Tf().Position();
  _events->EventFired.Add(this, &DungeonTrapSwingBlade::OnEvent);
}

// The tag is shared by all hits of the blade, so it is kept up to date rather than made anew.
void DungeonTrapSwingBlade::OnLateFrame() {
  const Vec3 position = _damage->Tf().Position();
  _damage->CustomDamageData.Get<DungeonTrapBlockable>()->Travel = position - _lastBladePosition;
  _lastBladePosition = position;
}

void DungeonTrapSwingBlade::OnEvent(const AnimationEvent& event) const {
  constexpr Name swing = "swing";
  if (event.Text == swing) SoundManager::PlaySfx(Tf().Position(), _swingSfx);
}

void DungeonTrapSwingBlade::Describe(Fields& f) {
  f("events", _events, Fill::Child);
  f("damage", _damage, Fill::Child);
  f("swingSfx", _swingSfx);
}
