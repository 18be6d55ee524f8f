// A seal in front of the exit. It breaks once the hero has put the shards that lie about the stage into its sockets.
// There are as many sockets as shards.
#pragma once
#include <span>
#include <string>
#include <vector>

#include "game/dungeons/puzzles/dungeon_puzzle.hpp"
#include "game/player/interaction/interactable.hpp"

class DungeonFragmentAltar;

class DungeonFragmentSocket : public SingleInteractable {
 public:
  void Bind(DungeonFragmentAltar& altar, int index);
  void Show(bool isFilled);

  bool CanInteract() const override { return _altar && !_isFilled; }
  LocString Name() const override { return {"Master", "Dungeon Fragment Place"}; }
  void Interact(IInteraction&, PlayerInteractor&) override;
  void Describe(Fields& f) override;

 private:
  Ref<SceneObject> _filled, _mark;  // the mark shows until the socket is filled

  Ref<DungeonFragmentAltar> _altar;
  int _index = -1;
  bool _isFilled = false;
};

class DungeonFragmentAltar : public DungeonPuzzle {
 public:
  void Place(int socket);

  LocString TaskText() const override;
  void Describe(Fields& f) override;

 private:
  void SetUp(const PlacedDungeonBlock& block) override;
  bool IsSolved() const override { return Done() >= Needed(); }
  bool WasTouched() const override { return Done() > 0; }

  int Needed() const { return int(_active.size()); }
  int Done() const;
  std::string SocketId(int socket) const;
  void ShowSockets();
  void ShowSeal() const;

  std::vector<Ref<DungeonFragmentSocket>> _sockets;
  Ref<SceneObject> _sealed, _broken;

  Guid _block;
  std::span<const int> _active;  // indices of the sockets in use
};
