/*
 * Turns elemental strikes into a flag that switches a glow. Each status of the destructible is
 * refused at validation, which only notes whether its element was wrong; the scheduled Evaluate
 * then sets the flag, and the flag's change updates the glow.
 */
#include "game/world/breakables/elemental_pillar.hpp"

#include "engine/particles/particle_system.hpp"
#include "game/combat/over_time/elemental_dot.hpp"
#include "game/combat/weapons/elemental/weapon_elemental_damage.hpp"
#include "game/ui/kit/scheduler.hpp"
#include "game/world/breakables/destructible.hpp"

REGISTER_TYPE(ElementalPillar);

void ElementalPillar::OnCreated() {
  const auto element = FindBelow<IWeaponElementalDamage>();
  if (!element) return;
  for (ADot* status : _destructible->AllDots()) {
    const bool isOwn = As<ElementalDotBase>(status)->ImposeDamageType().Is(element->DamageType());
    status->Validate.Add(this, [this, isOwn](ADot::ValidationArgs& start) {
      start.CanStart = false;
      // A wrong element stays noted until Evaluate: on a fire pillar, ice followed by fire still
      // counts as wrong.
      _metWrongElement = _metWrongElement || !isOwn;
      Scheduler::Schedule(this, &ElementalPillar::Evaluate);
    });
  }
  Flag().ValueChanged.Add(this, [this](const auto& change) { Show(change.NewValue); });
  // The handler hears only of later changes, so the present value is shown here.
  Show(Flag());
}

void ElementalPillar::Evaluate() { Flag() = !std::exchange(_metWrongElement, false); }

void ElementalPillar::Show(bool isActivated) const {
  const auto glow = _activatedFxHolder->FindBelow<ParticleSystem>();
  if (isActivated)
    glow->Play();
  else
    glow->Stop();
}

void ElementalPillar::Describe(Fields& f) {
  DescribeGuid(f);
  f("destructible", _destructible, Fill::Self);
  f("activatedFxHolder", _activatedFxHolder, Fill::Required);
}
