// Gates on the way to the mountain city: its own, which are fought for, and those through which nobody leaves the great
// city without a permit.
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/npcs/npc_interactable_base.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/quests/mark_quests.hpp"
#include "game/world/gates/defeat_nearby_enemies_first.hpp"
#include "game/world/gates/gates.hpp"

class MountainCityGatesQuestActivator : public Component {
 public:
  void OnCreated() override {
    for (const auto trigger : _spawnerTriggers)
      trigger->Activator.Activated.Add(this, [] {
        auto& quest = HeroQuests().TheMountainCity;
        MarkCompleted(quest.ReachMountainCity);
        MarkActive(quest.HelpDefendTheGates);
      });
    _gatesValidator->Updated.Add(this, &MountainCityGatesQuestActivator::TryUpdateQuest);
    TryUpdateQuest();
    _gates->State().State.ValueChanged.Add(this, [this](const auto&) { OnGatesStateChanged(); });
    OnGatesStateChanged();
  }
  void Describe(Fields& f) override {
    f("gates", _gates, Fill::Required);
    f("gatesValidator", _gatesValidator, Fill::Required);
    f("spawnerTriggers", _spawnerTriggers);
  }

 private:
  void TryUpdateQuest() {
    if (_gatesValidator->State() != GatesValidationState::Unlocked) return;
    Quests& quests = HeroQuests();
    MarkCompleted(quests.TheMountainCity.ReachMountainCity);
    MarkCompleted(quests.TheMountainCity.HelpDefendTheGates);
    MarkActive(quests.TheMountainCity.OpenTheGatesAndEnterCity);
    if (!quests.EchoesOfBattle.RepelTheAttackOnTheCity.IsActive()) return;
    MarkCompleted(quests.EchoesOfBattle.RepelTheAttackOnTheCity);
    MarkCompleted(quests.EchoesOfBattle);
  }

  void OnGatesStateChanged() {
    if (!_gates->State().State) return;
    MarkCompleted(HeroQuests().TheMountainCity.ReachMountainCity);
    MarkCompleted(HeroQuests().TheMountainCity.OpenTheGatesAndEnterCity);
  }

  Ref<Gates> _gates;
  Ref<GatesInteractionValidator_DefeatNearbyEnemiesFirst> _gatesValidator;
  std::vector<Ref<GenericPlayerTrigger>> _spawnerTriggers;  // of the enemies that attack the city
};
REGISTER_TYPE(MountainCityGatesQuestActivator);

// Shows what stands behind gates once they have swung open.
class ActivateWhenGatesOpened : public Component {
 public:
  void OnCreated() override {
    auto& isOpen = _gates->State().State;
    if (isOpen) return;
    Object().SetActive(false);
    isOpen.ValueChanged.Add(this, &ActivateWhenGatesOpened::Follow);
  }
  void Describe(Fields& f) override { f("gates", _gates, Fill::Required); }

 private:
  Task<> Follow(ObservablePropertyChangedEventArgs<bool> change) {
    constexpr double SecondsToSwing = 4;
    co_await Wait::Seconds(SecondsToSwing, this);
    Object().SetActive(change.NewValue);
  }

  Ref<Gates> _gates;
};
REGISTER_TYPE(ActivateWhenGatesOpened);

// Keeps gates shut for a hero without a permit. A popup tells him so, and the guard speaks to him.
class GatesInteractionValidator_CityNobble : public GatesInteractionValidatorBase {
 public:
  GatesValidationState State() const override {
    return HeroQuests().AcropolisOfGods.ObtainExitPermit.IsCompletedSuccessfully() ? GatesValidationState::Unlocked
                                                                                   : GatesValidationState::Locking;
  }
  void Describe(Fields& f) override {
    GatesInteractionValidatorBase::Describe(f);
    f("gatesGuardSpawner", _gatesGuardSpawner);
  }

 private:
  Task<std::optional<ValidationMetaData>> ValidateInternal(Ref<PlayerInteractor> interactor) override {
    if (State() == GatesValidationState::Unlocked) co_return std::nullopt;
    SpeakUp(*interactor);
    co_await Wait::NextFrame(this);
    co_return ValidationMetaData{{"Master", "No Permission To Open The Gates"}};
  }
  void SpeakUp(PlayerInteractor& interactor) const {
    const auto spawned = _gatesGuardSpawner ? _gatesGuardSpawner->SpawnedInstance : nullptr;
    const auto guard = spawned ? spawned->Find<NpcInteractableBase>() : nullptr;
    if (guard && !guard->Interactions().empty()) guard->Interact(*guard->Interactions().front(), interactor);
  }

  Ref<AsyncObjectSpawner> _gatesGuardSpawner;
};
REGISTER_TYPE(GatesInteractionValidator_CityNobble);
