#include "game/enemies/bosses/boss_entrance.hpp"

#include "engine/data/types.hpp"
#include "game/enemies/controller/enemy_controller.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"

REGISTER_TYPE(BossEntrance);

void BossEntrance::Describe(Fields& f) {
  f("boss", _boss, Fill::Required);
  f("trigger", _trigger, Fill::Self);
}

void BossEntrance::OnCreated() { _trigger->Activator.Activated.Add(this, &BossEntrance::Enter); }

// A boss who already has a target makes no entrance.
void BossEntrance::Enter() {
  if (!_boss || _boss->TargetFinder()->Target() || std::exchange(_hasEntered, true)) return;
  _boss->Find<EnemyController>()->Appear().Detach();
}
