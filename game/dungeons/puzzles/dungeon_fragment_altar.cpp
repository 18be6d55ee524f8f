/*
 * Lets the hero put shards into sockets and breaks the seal after the last one. The altar keeps no
 * count: DungeonFragments knows which socket ids are filled, and Done asks it anew each time. A
 * socket hands its index to Place, which tries to place a shard and then updates the task or the
 * seal. The sockets themselves are redrawn through the Changed event that SetUp subscribes to.
 */
#include "game/dungeons/puzzles/dungeon_fragment_altar.hpp"

#include <fmt/format.h>

#include "game/audio/sound_manager.hpp"
#include "game/dungeons/keys/dungeon_fragments.hpp"
#include "game/dungeons/logic/plan/key_placement.hpp"
#include "game/world/refusal.hpp"

REGISTER_TYPE(DungeonFragmentSocket);
REGISTER_TYPE(DungeonFragmentAltar);

void DungeonFragmentSocket::Bind(DungeonFragmentAltar& altar, int index) {
  _altar = &altar;
  _index = index;
}

void DungeonFragmentSocket::Show(bool isFilled) {
  _isFilled = isFilled;
  _filled->SetActive(isFilled);
  _mark->SetActive(!isFilled);
}

void DungeonFragmentSocket::Interact(IInteraction&, PlayerInteractor&) {
  if (CanInteract()) _altar->Place(_index);
}

void DungeonFragmentSocket::Describe(Fields& f) {
  f("filled", _filled, Fill::Required);
  f("mark", _mark, Fill::Required);
}

void DungeonFragmentAltar::SetUp(const PlacedDungeonBlock& block) {
  _block = block.BlockGuid;
  // Must be set before the rest of SetUp, because Needed, Done and both Show methods read it. If
  // it is empty, 0 of 0 are done and the altar counts as solved.
  _active = FragmentPlacement::Sockets(DungeonFragments::Required());
  for (int i = 0; auto socket : _sockets) {
    socket->Bind(*this, i);
    // The index advances only here, after Bind has used it. If _active holds 0 and 2, the socket
    // with index 1 is hidden.
    socket->Object().SetActive(std::ranges::count(_active, i++) > 0);
  }
  ShowSockets();
  ShowSeal();
  DungeonFragments::Changed.Add(this, &DungeonFragmentAltar::ShowSockets);
}

// The block's guid keeps equal indices in different blocks apart. The index is part of the id, so
// reordering _sockets would move shards already placed to other sockets.
std::string DungeonFragmentAltar::SocketId(int socket) const {
  return fmt::format("{}:socket{}", _block.ToDigits(), socket);
}

int DungeonFragmentAltar::Done() const {
  return int(std::ranges::count_if(_active, [this](int i) { return DungeonFragments::IsPlaced(SocketId(i)); }));
}

void DungeonFragmentAltar::ShowSockets() {
  for (int i : _active) _sockets[size_t(i)]->Show(DungeonFragments::IsPlaced(SocketId(i)));
}

void DungeonFragmentAltar::ShowSeal() const {
  _sealed->SetActive(!IsSolved());
  _broken->SetActive(IsSolved());
}

void DungeonFragmentAltar::Place(int socket) {
  const Vec3 place = _sockets[size_t(socket)]->Tf().Position();
  if (!DungeonFragments::TryPlace(SocketId(socket))) {
    Refuse({"Master", "Dungeon Fragment Needed", DungeonFragments::Found(), DungeonFragments::Required()}, place);
    return;
  }
  WakeRisen();
  // HasTask counts again after TryPlace, so the last shard skips this branch and breaks the seal
  // below.
  if (HasTask()) {
    SoundManager::PlaySfx(std::string("AudioEffect-quest-updated"), place).Detach();
    ShowTask();
    return;
  }
  SoundManager::PlaySfx(std::string("AudioEffect-quest-completed"), Tf().Position()).Detach();
  ShowSeal();
  Updated.RaiseLogged();
}

LocString DungeonFragmentAltar::TaskText() const { return {"Master", "Dungeon Fragments Task", Done(), Needed()}; }

void DungeonFragmentAltar::Describe(Fields& f) {
  DungeonPuzzle::Describe(f);
  f("sockets", _sockets, Fill::Child);
  f("sealed", _sealed, Fill::Required);
  f("broken", _broken, Fill::Required);
}
