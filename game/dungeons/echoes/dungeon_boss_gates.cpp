#include "game/dungeons/echoes/dungeon_boss_gates.hpp"

#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/world/gates/auto_controlled_gates.hpp"

REGISTER_TYPE(DungeonBossGates);

void DungeonBossGates::OnFirstFrame() {
  _openGatesTrigger->Activator.Activated.Add(this, &DungeonBossGates::Open);
  _openGatesTrigger->Activator.Deactivated.Add(this, &DungeonBossGates::CloseSoon);
}

void DungeonBossGates::StartSolved() {
  _staysOpen = true;
  if (_gates) _gates->StartOpened();
}

void DungeonBossGates::Open() {
  if (!_staysOpen) _gates->Open();
}

Task<> DungeonBossGates::CloseSoon() {
  constexpr double Delay = 1;
  const double left = _leftAt = Time::Now();
  co_await Wait::Seconds(Delay, this);
  const bool cameBack = left != _leftAt || _openGatesTrigger->Activator.IsActive();
  if (!_staysOpen && !cameBack) _gates->Close();
}

void DungeonBossGates::Describe(Fields& f) {
  f("gates", _gates, Fill::Self);
  f("openGatesTrigger", _openGatesTrigger, Fill::Child);
  f("staysOpen", _staysOpen);
}
