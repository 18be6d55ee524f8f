/*
 * Records harmful hits on the hero from construction on, and KeepsOn checks that record along with
 * his life and his level distance from the thing. A hit is never forgotten, so each attempt needs
 * a new object.
 */
#include "game/dungeons/blocks/pieces/unbroken_work.hpp"

#include "game/combat/health/health.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

UnbrokenWork::UnbrokenWork(const Component& thing, float reach, Blows blows)
    : _thing(&thing), _health(Facade::Player ? Facade::Player->Health() : nullptr), _reach(reach) {
  if (!_health || blows == Blows::DontMatter) return;
  _health->DamageTaken.Add(this, [this](const DamageTakenEventArgs& hit) { _wasHit |= hit.Damage > 0; });
}

bool UnbrokenWork::KeepsOn() const {
  if (!_thing || !_health || !_health->IsAlive() || _wasHit) return false;
  return Length(Flat(_health->Tf().Position() - _thing->Tf().Position())) <= _reach;
}
