// The statuses that every character can suffer.
#include "game/combat/character/character_base.hpp"
#include "game/combat/over_time/status_dots.hpp"

template <class Effect> ADot& CharacterBase::StatusOf(DotMultipleActivationType rule) {
  for (const auto& status : _statuses)
    if (As<Effect>(status.get())) return *status;
  ADot& made = *_statuses.emplace_back(std::make_unique<Effect>(Object(), rule, this));
  _dots.push_back(&made);
  return made;
}

ADot& CharacterBase::Implementation(IFlammable) { return StatusOf<Flammable>(); }
ADot& CharacterBase::Implementation(IElectriciable) { return StatusOf<Electriciable>(); }
ADot& CharacterBase::Implementation(IWet) { return StatusOf<Wet>(); }
ADot& CharacterBase::Implementation(IFreezable) { return StatusOf<Freezable>(); }
ADot& CharacterBase::Implementation(IWindable) { return StatusOf<Windable>(); }
ADot& CharacterBase::Implementation(IRootable) { return StatusOf<Rootable>(); }
ADot& CharacterBase::Implementation(IPoisonable) { return StatusOf<Poisonable>(); }
ADot& CharacterBase::Implementation(IPetrifiable) { return StatusOf<Petrifiable>(DotMultipleActivationType::Ignore); }

void CharacterBase::SoakInWater() {
  constexpr float WetSeconds = 10;
  if (CurrentWater.empty()) return;
  std::erase(CurrentExcluders, nullptr);
  if (CurrentExcluders.empty()) Implementation(IWet{}).TryStart(0, 0, WetSeconds);
}
