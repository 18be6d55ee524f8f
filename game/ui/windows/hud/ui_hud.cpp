/*
 * Wires the HUD's buttons to the windows and actions behind them, and hides three of them while
 * they are of no use to the hero. Creation starts the loading mark, binds the clicks and
 * subscribes to what can unlock a button: experience, a quest's state, the active fountain and the
 * teleport points. Each of these events leads to ShowUnlockedButtons, which works everything out
 * anew from the current state, so the order of events doesn't matter.
 */
#include "game/ui/windows/hud/ui_hud.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/services/services_initializer_interface.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/hud/hud_windows.hpp"
#include "game/world/travel/debug_teleport_point.hpp"

class Window_Equipment;
class Window_Inventory;
class Window_Quests;
class Window_QuickMenu;

REGISTER_TYPE(UIHud);

void UIHud::Describe(Fields& f) {
  f("openEquipment", _openEquipment, Fill::Required);
  f("openInventory", _openInventory, Fill::Required);
  f("openMenu", _openMenu, Fill::Required);
  f("openQuests", _openQuests, Fill::Required);
  f("openMap", _openMap, Fill::Required);
  f("openMasteries", _openMasteries, Fill::Required);
  f("teleport", _teleport, Fill::Required);
  f("switchMainHand", _switchMainHand);
  f("switchSecondaryHand", _switchSecondaryHand);
  f("serviceInitializationLoading", _serviceInitializationLoading);
}

void UIHud::OnCreated() {
  // Not awaited, so that the buttons are bound while the services are still starting.
  ShowServicesInitialization().Detach();
  BindButtons();

  Progress& progress = Facade::Storage->CurrentCharacterStorage().Progress;
  // Takes the property by its common interface, since only the fact of a change matters and not
  // the value.
  auto follow = [this](const IObservableProperty<>& value) {
    value.ValueChanged.Add(this, [this](IObservableProperty<>&) { ShowUnlockedButtons(); });
  };
  DebugTeleportPoint::AnyActivated.Add(this, &UIHud::ShowUnlockedButtons);
  follow(progress.Player.Level.Experience);
  follow(progress.Quests.MainQuest.SurviveTheDepths.State);
  follow(progress.ActiveFountain.Fountain);
  // The events tell only of later changes, so the first state is set here.
  ShowUnlockedButtons();
}

Task<> UIHud::ShowServicesInitialization() {
  if (_serviceInitializationLoading) _serviceInitializationLoading->SetActive(true);
  co_await Facade::ServicesInitializer->WhenInitialized();
  if (_serviceInitializationLoading) _serviceInitializationLoading->SetActive(false);
}

void UIHud::BindButtons() {
  auto opens = [this](UiButton& button, auto window) {
    // The window is captured by copy, because the parameter is gone by the time of the click.
    button.Clicked.Add(this, [window] { WindowManager::OpenWindowAsync(window).Detach(); });
  };
  opens(*_openEquipment, WindowOf<Window_Equipment>);
  opens(*_openInventory, WindowOf<Window_Inventory>);
  opens(*_openMenu, WindowOf<Window_QuickMenu>);
  opens(*_openQuests, WindowOf<Window_Quests>);
  _openMap->Clicked.Add(this, [] { HudWindows::OpenMapAsync().Detach(); });
  _teleport->Clicked.Add(this, [] { HudWindows::TeleportAsync().Detach(); });
  _openMasteries->Clicked.Add(this, [] { HudWindows::OpenMasteriesAsync().Detach(); });

  // The player is looked up at the click, so the handler doesn't hold on to the hero of this
  // moment.
  if (_switchMainHand) _switchMainHand->Clicked.Add(this, [] { Facade::Player->Equipment().SwitchMainHand(); });
  if (_switchSecondaryHand)
    _switchSecondaryHand->Clicked.Add(this, [] { Facade::Player->Equipment().SwitchSecondaryHand(); });
}

void UIHud::ShowUnlockedButtons() {
  auto isActivated = [](Ref<DebugTeleportPoint> point) { return point && point->IsActivated(); };
  // One activated point is enough, and null entries are passed over.
  const bool canTravel = std::ranges::any_of(DebugTeleportPoint::Instances(), isActivated);
  _teleport->Object().SetActive(canTravel || Facade::InDungeon());  // in a dungeon it is the way out
  _openMasteries->Object().SetActive(HudWindows::MasteriesUnlocked());
  _openMap->Object().SetActive(HudWindows::MapUnlocked());
}
