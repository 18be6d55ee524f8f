// Access to a character's statuses, and how water makes him wet.
#include "game/combat/character/character_base.hpp"
#include "game/combat/statuses/character_statuses.hpp"
#include "game/props/water.hpp"

ADot& CharacterBase::Implementation(IFlammable) { return _statuses->Fire(); }
ADot& CharacterBase::Implementation(IElectriciable) { return _statuses->Electricity(); }
ADot& CharacterBase::Implementation(IWet) { return _statuses->Water(); }
ADot& CharacterBase::Implementation(IFreezable) { return _statuses->Cold(); }
ADot& CharacterBase::Implementation(IWindable) { return _statuses->Wind(); }
ADot& CharacterBase::Implementation(IRootable) { return _statuses->Earth(); }
ADot& CharacterBase::Implementation(IPoisonable) { return _statuses->Poison(); }
ADot& CharacterBase::Implementation(IPetrifiable) { return _statuses->Petrification(); }

std::array<Ref<ADot>, 8> CharacterBase::AllDots() const {
  CharacterStatuses& his = *_statuses;
  return {&his.Fire(), &his.Electricity(), &his.Water(),  &his.Cold(),
          &his.Wind(), &his.Earth(),       &his.Poison(), &his.Petrification()};
}

bool CharacterBase::IsFrozen() const { return _statuses->Ice.IsFrozen(); }
bool CharacterBase::IsPetrified() const { return _statuses->IsPetrified(); }
bool CharacterBase::IsRooted() const { return _statuses->Roots.IsRooted(); }
ActivationStack& CharacterBase::RootHold() { return _statuses->Roots.RootHold; }
void CharacterBase::ClearRoot() { _statuses->Roots.ClearRoot(); }

void CharacterBase::SoakInWater() {
  constexpr float WetSeconds = 10;
  if (!CurrentWater.empty() && !WaterExcluder::KeepsDry(*this)) _statuses->Water().TryStart(0, 0, WetSeconds);
}
