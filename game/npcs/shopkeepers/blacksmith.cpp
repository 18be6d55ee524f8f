#include "game/npcs/shopkeepers/blacksmith.hpp"

#include "engine/data/types.hpp"
#include "engine/render/sprite.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/core/animator_events.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/items/repair/window_repair.hpp"

REGISTER_TYPE(Blacksmith);
REGISTER_TYPE(Stonemason);

static void SoundAtEvent(Component& worker, AnimatorEvents& events, Name text, Ptr<AudioEffect> sound) {
  events.EventFired.Add(&worker, [&worker, text, sound](const AnimationEvent& event) {
    if (event.Text == text) SoundManager::PlaySfx(worker.Tf().Position(), sound);
  });
}

void Blacksmith::Describe(Fields& f) {
  f("merchant", _merchant, Fill::Self);
  f("events", _events, Fill::Child);
  f("hammerHit", _hammerHit);
  f("repairEnter", _repairEnter.Entries);
  f("repairExit", _repairExit.Entries);
}

void Blacksmith::OnCreated() {
  SoundAtEvent(*this, *_events, "Strike", _hammerHit);
  _merchant->AllInteractions.push_back(&_repair);
}

Task<Ptr<Sprite>> Blacksmith::RepairEquipmentInteraction::IconProvider() {
  return AssetRef<Sprite>("function_icon_tool_3").LoadSafe();
}

Task<> Blacksmith::OfferRepair() {
  if (std::exchange(_isOffering, true)) {
    _merchant->EndLine();  // a second press ends the line, and the repair begins
    co_return;
  }
  const Finally done{[&] { _isOffering = false; }};
  co_await _merchant->Say(_repairEnter.NotTheLast())->WaitForCompletion();
  const Ref<Player> hero = Facade::Player;
  const bool isWanted = Alive() && hero && !WindowManager::ActiveWindows.Any() && !EnemyClass::IsHunted(*hero);
  if (!isWanted) co_return;
  const auto window = co_await WindowManager::OpenWindowAsync(WindowOf<Window_Repair>);
  co_await window->WaitForClosed();
  if (Alive()) _merchant->Say(_repairExit.NotTheLast());
}

void Stonemason::Describe(Fields& f) {
  f("events", _events, Fill::Child);
  f("hammerHit", _hammerHit);
  f("hammerHitChisel", _hammerHitChisel);
}

void Stonemason::OnCreated() {
  SoundAtEvent(*this, *_events, "Strike", _hammerHit);
  SoundAtEvent(*this, *_events, "ChiselStrike", _hammerHitChisel);
}
