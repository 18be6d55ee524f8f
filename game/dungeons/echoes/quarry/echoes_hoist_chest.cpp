/*
 * Winding the winch brings a hanging chest down, and the chest refuses the hero until then. The
 * progress, from 0 to 1, is stored for the run in each frame of winding, so an interrupted hero
 * goes on where he stopped. Show alone turns it into the height of the load, the rope and the
 * state of the winch.
 */
#include "game/dungeons/echoes/quarry/echoes_hoist_chest.hpp"

#include <map>

#include "game/audio/sound_manager.hpp"
#include "game/dungeons/echoes/echoes_rope.hpp"
#include "game/dungeons/echoes/echoes_run_flags.hpp"
#include "game/dungeons/echoes/echoes_winch.hpp"
#include "game/dungeons/run/per_run_store.hpp"
#include "game/economy/chests/loot_chest.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/world/refusal.hpp"

REGISTER_TYPE(EchoesHoistChest);

static PerRunStore<std::map<Guid, float>> chestsLowered;

void EchoesHoistChest::Initialize(const PlacedDungeonBlock& placed) {
  _key = EchoesRunFlags::Key(placed, _guid, "hoist");
  // Read before Show lifts the load, so the load has to be placed where it will land.
  _floor = _load->Position();
  if (_rope) {
    const auto [top, bottom] = EchoesRope::EndsOf(*_rope);
    _hook = top;
    _ropeEnd = bottom - _floor;
  }
  _chest->InteractionValidators().Add(this);
  // A key that isn't in the map yet gives 0, so a new hoist starts without progress.
  Show((*chestsLowered)[_key]);
  ShowEarlierWork().Detach();
}

void EchoesHoistChest::OnCreated() { _winch->Pressed.Add(this, &EchoesHoistChest::WindDown); }

Task<> EchoesHoistChest::ShowEarlierWork() {
  co_await RoomAwakes(*this);
  // An opened chest counts as lowered, whatever the run's store says.
  if (_chest->IsOpened()) Show(1);  // perhaps on an earlier visit this week
  if (_risers && _lowered > 0) _risers->Activator.Activate(this);
}

Task<GatesValidationState> EchoesHoistChest::Validate(Ref<PlayerInteractor>) {
  if (!IsDown()) Refuse({"Master", "Dungeon Hoist High"}, Tf().Position());
  co_return State();
}

Task<> EchoesHoistChest::WindDown(EchoesWinch& winch) {
  if (winch.IsWinding() || IsDown()) co_return;
  if (_risers) _risers->Activator.Activate(this);
  // If the hero is interrupted, Lower has already stored what he did.
  if (!co_await winch.Wind(_winding, {this, &EchoesHoistChest::Lower})) co_return;
  SoundManager::PlaySfx(_load->Position(), _landSfx);
  Updated.RaiseLogged();
}

bool EchoesHoistChest::Lower(float seconds) {
  // If `_seconds` is 8, a frame of 0.04 adds 0.005. Show clamps the sum, so the value stored next
  // doesn't exceed 1.
  Show(_lowered + seconds / _seconds);
  (*chestsLowered)[_key] = _lowered;
  return IsDown();
}

void EchoesHoistChest::Show(float lowered) {
  _lowered = Clamp01(lowered);
  _winch->SetArmed(!IsDown());
  _winch->ShowLocked(IsDown());
  // The ring goes back to 0 when the work is done.
  _winch->ShowProgress(IsDown() ? 0 : _lowered);
  _load->SetPosition(_floor + Vec3::Up * EchoesQuarryRules::HoistHeight(_lowered, _hang));
  // The lower end keeps its offset from the load, while the hook stays where it was at the start.
  if (_rope) EchoesRope::Stretch(*_rope, _load->Position() + _ropeEnd, _hook);
}

void EchoesHoistChest::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("winch", _winch, Fill::Required);
  f("load", _load, Fill::Required);
  f("rope", _rope);
  f("chest", _chest, Fill::Required);
  f("risers", _risers);
  f("hang", _hang);
  f("seconds", _seconds);
  f("landSfx", _landSfx);
  _winding.Describe(f);
}
