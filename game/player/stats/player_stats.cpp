// Updates the stats when the save or the gear changes, applies them to the pools, and handles new levels.
#include "game/player/stats/player_stats.hpp"

#include "game/audio/sound_manager.hpp"
#include "game/combat/health/elemental_health.hpp"
#include "game/combat/health/energy_shield.hpp"
#include "game/combat/health/mana.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/core/observable_tree_serializer.hpp"
#include "game/masteries/spirit/spirit_mastery_data.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/equipment/player_equipment_sets.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/level_points.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/popup_overlay.hpp"
#include "game/ui/kit/scheduler.hpp"

REGISTER_TYPE(PlayerStats);

namespace {
constexpr double LevelUpEffectSeconds = 5;

// Looks up the current character at each call, so the reference belongs to the character that is
// current at that moment.
PlayerRecord& SavedHero() { return Facade::Storage->CurrentCharacterStorage().Progress.Player; }

// Calls `watch` for each child of the section that is a T: those that exist, and those that are added later.
template <class T> void WatchItems(PlayerStats& stats, PropertiesContainer& section, void (PlayerStats::*watch)(T&)) {
  for (T& item : section.ShallowQuery<T>()) (stats.*watch)(item);
  // The handler outlives this call, so it copies the member pointer. The stats object is also the
  // owner of the subscription, which keeps the captured reference valid for as long as the handler
  // lives.
  section.PropertyAdded.Add(&stats, [&stats, watch](PropertiesContainer&, TreeElement& added) {
    if (T* item = As<T>(&added)) (stats.*watch)(*item);
  });
}
}  // namespace

// Each stat gets its formula as a lambda and _inputs as its dependency. Formulas take attributes
// from the cached getters, such as Vitality(), so the attributes must depend on _inputs too:
// otherwise health would be worked out from old attributes. The header declares _inputs before the
// stats, so it is constructed before they receive its address.
PlayerStats::PlayerStats()
    : _vitality(this, [this] { return AttributeFormula(HeroAttribute::Vitality); }, {&_inputs}),
      _endurance(this, [this] { return AttributeFormula(HeroAttribute::Endurance); }, {&_inputs}),
      _strength(this, [this] { return AttributeFormula(HeroAttribute::Strength); }, {&_inputs}),
      _dexterity(this, [this] { return AttributeFormula(HeroAttribute::Dexterity); }, {&_inputs}),
      _intelligence(this, [this] { return AttributeFormula(HeroAttribute::Intelligence); }, {&_inputs}),
      _health(this, [this] { return HealthFormula(Vitality(), Strength()); }, {&_inputs}),
      _stamina(this, [this] { return StaminaFormula(Endurance(), Dexterity(), Strength()); }, {&_inputs}),
      _mana(this, [this] { return EnergyFormula(Intelligence()); }, {&_inputs}),
      _energyShield(this, [this] { return EnergyShieldFormula(Intelligence()); }, {&_inputs}),
      _regenHealthPerSec(this, [this] { return HealthRegenFormula(); }, {&_inputs}),
      _regenManaPerSec(this, [this] { return EnergyRegenFormula(); }, {&_inputs}),
      _regenEnergyShieldPerSec(this, [this] { return EnergyShieldRegenFormula(); }, {&_inputs}),
      _caryWeightMiddle(this, [this] { return CarryLimitFormula(CaryWeightMiddleRange, Strength()); }, {&_inputs}),
      _caryWeightHeavy(this, [this] { return CarryLimitFormula(CaryWeightHeavyRange, Strength()); }, {&_inputs}),
      _movementSpeed(this, [this] { return MovementSpeedFormula(); }, {&_inputs}),
      _shootAccuracy(this, [this] { return ShootAccuracyFormula(Dexterity()); }, {&_inputs}),
      _addArmourEfficiency(this, [this] { return AddArmourEfficiencyFormula(Dexterity()); }, {&_inputs}),
      _armourByDamageType(this, [this] { return CalculateArmourByDamageType(); }, {&_inputs}),
      _averageArmour(this, [this] { return AverageArmourOf(); }, {&_inputs}),
      _sprintStaminaCostScale(this, [this] { return StaminaPrice(StaminaAction::Sprint, 1); }, {&_inputs}) {}

void PlayerStats::OnCreated() {
  AddValidations();
  WatchSave();
  // Detached, because the task waits for the equipment and creation must not wait with it.
  WatchGear().Detach();
}

void PlayerStats::AddValidations() {
  _player->Stamina().DamageValidation.Add(
      DamageValidationId::UMGlassSun, this, [this](DamageValidationEventArgs& spent) {
        spent.ModifiedDamage = RoundToInt(StaminaSpent(float(spent.ModifiedDamage)));
      });
  auto& onHealth = _player->Health()->DamageValidation;
  onHealth.Add(DamageValidationId::UMGlassSun, this, [this](DamageValidationEventArgs& hit) {
    hit.ModifiedDamage = RoundToInt(double(hit.ModifiedDamage) * GlassSunDamageTakenScale());
  });
  onHealth.Add(DamageValidationId::PlayerDamageTaken, this, &PlayerStats::ValidateDamageTaken);
  // The stun pool is optional, so its resistance is added only where one is found.
  if (auto stun = Find<StunHealth>())
    stun->DamageValidation.Add(DamageValidationId::ModResists, this, &PlayerStats::ResistStun);
}

void PlayerStats::WatchSave() {
  PlayerRecord& hero = SavedHero();
  // Experience has a handler of its own, as it leads to level points and not directly to new
  // stats.
  hero.Level.Experience.ValueChanged.Add(this, &PlayerStats::OnExperienceChanged);
  const auto inputChanged = [this](const auto&) { OnInputChanged(); };
  hero.Level.AscendingLevel.ValueChanged.Add(this, inputChanged);
  for (StatPoints& attribute : hero.Stats.ShallowQuery<StatPoints>())
    attribute.Points.ValueChanged.Add(this, inputChanged);
  // Only marks the stats as dirty. Unlike the handlers above, it doesn't schedule ApplyStats, so
  // the pools keep their sizes.
  _inputs.SetDirtyOn(Facade::Storage->CurrentCharacterStorage().Inventory.Slots.Changed);
  WatchItems(*this, hero.Masteries, &PlayerStats::WatchMastery);
}

// The second step of a nested watch: masteries lead to their skills, and WatchItems covers skills
// that are added later at both steps.
void PlayerStats::WatchMastery(Mastery& mastery) { WatchItems(*this, mastery, &PlayerStats::WatchMasterySkill); }

// Changes that aren't confirmed count at once, but don't resize the pools: otherwise taking back a point, and
// undoing that, would cost the hero health.
void PlayerStats::WatchMasterySkill(MasterySkill& skill) {
  skill.Level.ValueChanged.Add(this, [this](const auto&) { OnInputChanged(); });
  _inputs.SetDirtyOn(skill.TemporaryMasteryPoints.ValueChanged);
  _inputs.SetDirtyOn(skill.TemporaryRemoveMasteryPoints.ValueChanged);
}

Task<> PlayerStats::WatchGear() {
  PlayerEquipment& equipment = _player->Equipment();
  // Subscribed before the wait, so that gear changes during start-up already mark the stats as
  // dirty.
  _inputs.SetDirtyOn(equipment.GearVersion().ValueChanged);
  co_await Wait::Until(this, [this] { return _player->Equipment().IsInitialized(); });

  for (PlayerEquipment::Slot* slot : equipment.HeroSlots()) {
    slot->EquippedItemChanged.Add(this, [this](IEquipmentSlot&) { OnInputChanged(); });
    slot->ItemContentChanged.Add(this, [this](IEquipmentSlot&) { OnInputChanged(); });
    slot->Deactivator.StateChanged.Add(this, [this](bool) { _inputs.SetDirty(); });  // a stowed shield is no armour
  }
  _player->EquipmentSets().Changed.Add(this, &PlayerStats::OnInputChanged);
  _player->UniqueMechanics().Changed.Add(this, &PlayerStats::OnInputChanged);
  // Changes made before these subscriptions went unheard, so the finished equipment is applied
  // once here.
  OnInputChanged();
}

void PlayerStats::OnInputChanged() {
  // Marking comes at once, so a stat read before the scheduled ApplyStats already follows the
  // change; only the pools and the total mass lag behind.
  _inputs.SetDirty();
  Scheduler::Schedule(this, &PlayerStats::ApplyStats);
}

void PlayerStats::SetRunModifications(std::vector<RunModification> modifications) {
  _runModifications = std::move(modifications);
  // Applied at once and not scheduled, so the pools fit the new modifications when this returns.
  // ApplyStats marks the stats as dirty itself.
  ApplyStats();
}

void PlayerStats::ApplyStats() {
  // The mass is a plain field and not a cached stat. It is stored before the stats are marked as
  // dirty, so that those recalculated below find the new load tier.
  _totalMass = TotalMassFormula();
  _inputs.SetDirty();

  Player& hero = *_player;
  // Of the rates set here, only that of health is cut off at 0; a negative sum of modifiers
  // therefore stops regeneration and doesn't drain life.
  hero.Health()->SetRegenPerSecond(std::max(RegenHealthPerSec(), 0.f));
  hero.Health()->SetMaxValue(Health());
  hero.Stamina().SetMaxValue(Stamina());
  hero.Stamina().SetRegenPerSecond(StaminaRegenFormula());
  hero.Stamina().SetRegenerateDelay(BaseStaminaRegenDelay);
  hero.ManaPool().SetRegenPerSecond(RegenManaPerSec());
  hero.ManaPool().SetMaxValue(Mana());
  hero.EnergyShield().SetRegenPerSecond(RegenEnergyShieldPerSec());
  hero.EnergyShield().SetMaxValue(EnergyShield());

  const auto spirit = Facade::GetMasteryData<SpiritMasteryData>();
  const float overflowShare = spirit ? spirit->GhostVitality->EsPercentage() : 0;
  // Reads the maximum that was set just above, so it must stay below that line. A maximum of 60
  // with a share of 0.25 gives 15; without the spirit data the share is 0 and so is the pool.
  hero.EnergyShieldOverflow().SetMaxValue(RoundToInt(float(hero.EnergyShield().MaxValue()) * overflowShare));
  hero.EnergyShieldOverflow().SetExtraHealPercentage(spirit ? spirit->SoulOverflow->Percentage() : 0);
  // Raised last, so that listeners find every pool with its new size and rate.
  Applied.RaiseLogged();
}

void PlayerStats::OnExperienceChanged(const ObservablePropertyChangedEventArgs<int>& change) {
  // Experience written while the serializer overrides the tree was not earned just now; without
  // this return, such a write could give points for the same levels again.
  if (ObservableTreeSerializer::IsOverriding()) return;
  const auto newLevel = GiveLevelPoints(change.OldValue, change.NewValue);
  if (!newLevel) return;
  // These three pools are refilled; mana keeps its value.
  _player->Health()->Restore();
  _player->Stamina().Restore();
  _player->EnergyShield().Restore();
  CelebrateLevel(*newLevel).Detach();
}

Task<> PlayerStats::CelebrateLevel(int level) {
  // The effect is parented to the hero and follows him. Sound and popup wait until it has spawned,
  // but come without it if no effect is set or the spawn yields null.
  if (_levelUpVfx.IsSet())
    if (auto effect = co_await Assets::Spawn(_levelUpVfx.Key(), Place::At(Tf().Position(), Tf().Rotation(), &Tf())))
      effect->Destroy(LevelUpEffectSeconds);
  SoundManager::PlaySfx2D(_levelUpSfxRef).Detach();
  if (Facade::Popup) Facade::Popup->LevelUp(LocString("Master", "Val1", level));
}

// Lists only the references and the tunable speeds. The mass, the caches and the run's
// modifications are left out, since they are worked out or set while the game runs.
void PlayerStats::Describe(Fields& f) {
  f("player", _player, Fill::Self);
  f("levelUpVfx", _levelUpVfx);
  f("levelUpSfxRef", _levelUpSfxRef);
  f("lightMassMovementSpeed", _lightMassMovementSpeed);
  f("middleMassMovementSpeed", _middleMassMovementSpeed);
  f("heavyMassMovementSpeed", _heavyMassMovementSpeed);
}
