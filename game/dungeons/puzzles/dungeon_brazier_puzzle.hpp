// Six braziers that must all burn, or all be out. On deeper floors fire runs from some of them to others.
#pragma once
#include <vector>

#include "game/dungeons/logic/rooms/brazier_puzzle.hpp"
#include "game/dungeons/puzzles/rolled_dungeon_puzzle.hpp"
#include "game/world/mechanism.hpp"

class DungeonBrazierPuzzle;
class EnvTorch;

class DungeonBrazier : public Mechanism {
 public:
  DungeonBrazier() : Mechanism({.FromStart = 0.6}) {}

  void Bind(DungeonBrazierPuzzle& puzzle, int index, bool isLit);  // the torch shows `isLit` when it wakes
  void Show(bool isLit);

  bool CanInteract() const override;
  LocString Name() const override;
  Task<Ptr<Sprite>> IconProvider() override;
  void Describe(Fields& f) override;

 private:
  Task<> Use(Ref<Player>) override;

  Ref<EnvTorch> _torch;
  Ref<DungeonBrazierPuzzle> _puzzle;
  int _index = -1;
};

class DungeonBrazierPuzzle : public RolledDungeonPuzzle<BrazierPuzzle> {
 public:
  bool IsLit(int brazier) const { return Puzzle().IsLit(brazier); }
  void Touch(int brazier);
  void DebugTouch();  // touches a wrong brazier
  int WrongBraziers() const;

  LocString TaskText() const override;
  void Describe(Fields& f) override;

 private:
  struct Channel {
    Ref<SceneObject> Stones;                  // in the floor
    Ref<SceneObject> FlowsFromA, FlowsFromB;  // show its direction; A is the first brazier of its pair in ChannelPairs
    Ref<Transform> Runner;                    // the flame that runs along it
    int Runs = 0;
    void Describe(Fields& f);
  };

  BrazierPuzzle Roll(const Guid& block, std::string_view key, int floor) const override;
  void Solve() override { Puzzle().Solve(); }
  void Arrange() override;

  Task<> LightDelayed(int brazier);
  Task<> RunAlong(size_t channel, int from, int to);

  std::vector<Ref<DungeonBrazier>> _braziers;
  std::vector<Channel> _channels;
  int _linkedFromFloor = 5;
  float _channelDelay = 0.35f;
};
