/*
 * Lets the hero read a tablet repeatedly once Bind has given it a line and a callback, with a
 * pause after each reading.
 */
#include "game/dungeons/objectives/content/dungeon_inscription_tablet.hpp"

#include "engine/core/wait.hpp"
#include "engine/data/types.hpp"
#include "game/dungeons/objectives/content/dungeon_objective_content.hpp"

REGISTER_TYPE(DungeonInscriptionTablet);

void DungeonInscriptionTablet::Bind(int loreLine, Callback<void()> onRead) {
  _loreLine = loreLine;
  _onRead = std::move(onRead);
  _bound = true;
}

LocString DungeonInscriptionTablet::Text() { return DungeonObjectiveContent::LoreText(_loreLine); }

void DungeonInscriptionTablet::OnRead() {
  CoolDown().Detach();
  if (_readFx) _readFx->SetActive(true);
  Guarded(this, [&] { _onRead(); });
}

// While _cooling is set, CanRead refuses. Each reading calls _onRead again, so the callback itself
// must ignore repeats.
Task<> DungeonInscriptionTablet::CoolDown() {
  _cooling = true;
  co_await Wait::Seconds(_cooldown, this);
  _cooling = false;
}

void DungeonInscriptionTablet::Describe(Fields& f) {
  f("cooldown", _cooldown);
  f("readFx", _readFx);
}
