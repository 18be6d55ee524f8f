/*
 * When the trigger's activator fires, hands the hero to the target finder through SetTarget, which
 * may still refuse him; without a finder or a hero nothing happens.
 */
#include "game/enemies/framework/targeting/set_player_as_target.hpp"

#include "engine/data/types.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(SetPlayerAsTarget);

void SetPlayerAsTarget::OnCreated() {
  _trigger->Activator.Activated.Add(this, [this] {
    if (_targetFinder && Facade::Player) _targetFinder->SetTarget(&Facade::Player->Object());
  });
}
