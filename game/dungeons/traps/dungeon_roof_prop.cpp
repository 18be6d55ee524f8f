/*
 * Turns damage to a prop into a count of blows, and lets its ceiling sections fall when its health
 * runs out. OnDamage sets what each hit takes from _health, and the Death event leads to Drop.
 */
#include "game/dungeons/traps/dungeon_roof_prop.hpp"

#include "game/audio/sound_manager.hpp"
#include "game/combat/health/health.hpp"
#include "game/dungeons/traps/dungeon_roof_fall.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(DungeonRoofProp);

void DungeonRoofProp::OnCreated() {
  constexpr auto Place = DamageValidationId::SecondSelf;
  if (!_health->DamageValidation.Has(Place)) _health->DamageValidation.Add(Place, this, &DungeonRoofProp::OnDamage);
  _health->Death.Add(this, [this](const DamageTakenEventArgs&) { Drop(); });
}

// _hits blows break it, however strong. One swing may meet several of its parts in a frame, and counts once.
void DungeonRoofProp::OnDamage(DamageValidationEventArgs& hit) {
  const Ref<Player> hero = Facade::Player;
  // Dereferences hero, so it may be called only after the null check below.
  auto isHeros = [&](Ref<SceneObject> object) { return object && object->Tf().IsUnder(hero->Tf()); };
  if (!hero || !isHeros(hit.Owner)) {
    hit.ModifiedDamage = 0;
  } else if (_projectileBreaks && !isHeros(hit.Damager)) {
    // A damager outside the hero's hierarchy counts as a projectile and takes the full health at
    // once.
    hit.ModifiedDamage = _health->MaxValue();
  } else {
    const bool isFirst = std::exchange(_lastHitFrame, Time::Frame()) != Time::Frame();
    // Rounds up so that _hits blows suffice: 100 health and 3 hits give 102 / 3 = 34, while 33
    // would leave 1 over. _hits must be at least 1.
    hit.ModifiedDamage = isFirst ? (_health->MaxValue() + _hits - 1) / _hits : 0;
  }
}

void DungeonRoofProp::Drop() {
  SoundManager::PlaySfx(Tf().Position(), _groanSfx);
  for (auto section : _sections)
    if (section) section->Fall();
}

void DungeonRoofProp::Describe(Fields& f) {
  f("health", _health, Fill::Self);
  f("sections", _sections);
  f("hits", _hits);
  f("projectileBreaks", _projectileBreaks);
  f("groanSfx", _groanSfx);
}
