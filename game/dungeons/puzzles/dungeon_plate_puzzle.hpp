// Nine plates in the floor. Small pictures in front of the gates light up one after the other, and show on which plates
// the hero must step, and in which order. After a wrong one lions spit fire at him, and he begins again.
#pragma once
#include <vector>

#include "engine/assets/template.hpp"
#include "game/dungeons/logic/rooms/plate_puzzle.hpp"
#include "game/dungeons/puzzles/rolled_dungeon_puzzle.hpp"

class AudioEffect;

// Its object is the origin of PlatePuzzle::PlateX and PlateZ.
class DungeonPlatePuzzle : public RolledDungeonPuzzle<PlatePuzzle> {
 public:
  bool DebugPress(int plate);  // as if the hero had stepped on it
  int NextPlate() const;       // -1: none

  LocString TaskText() const override { return {"Master", "Dungeon Plates Task", Puzzle().Done(), Puzzle().Needed()}; }
  void ShowTask() override;  // also restarts the flashing of the clues

  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  struct Plate {
    Ref<Transform> Slab;   // sinks while the hero stands on it
    Ref<SceneObject> Lit;  // shown while the plate counts as done
    Vec3 Rest;
    void Describe(Fields& f);
  };
  struct Clue {  // a small picture of the nine plates
    Ref<SceneObject> Root, Light;
    Ref<Transform> Sign;  // lies in the picture on the plate to step on
    void Describe(Fields& f);
  };
  struct Spout {
    Ref<Transform> Mouth, Fireball;
    void Describe(Fields& f);
  };

  PlatePuzzle Roll(const Guid& block, std::string_view key, int floor) const override;
  void Solve() override { Puzzle().Solve(); }
  void Arrange() override;
  bool WasTouched() const override { return !StartsSolved() && (Puzzle().Done() > 0 || Puzzle().Mistakes() > 0); }
  void OnAttached() override { _flashStart = Time::Now(); }

  int FirstClue() const { return (int(_clues.size()) - Puzzle().Needed()) / 2; }  // the middle ones are used
  Vec3 PlateWorld(int plate) const;
  int PlateUnder(Vec3 position) const;  // -1: none
  int PlateUnderHero() const;
  int FlashingStep() const;  // -1: none

  void StandOn(int plate);
  void Step(int plate);
  void Sink(int plate, bool isPressed) const;  // false: raises it again
  void ShowLitPlates() const;
  void ShowLitClues() const;
  Task<> Fire(int plate);

  std::vector<Plate> _plates;
  std::vector<Clue> _clues;
  std::vector<Spout> _spouts;
  float _plateHalfSize = 0.85f, _pressDepth = 0.035f;
  float _flashStep = 0.8f, _flashPause = 2.4f;
  float _warnDelay = 0.8f, _flightTime = 0.45f;
  Ptr<Template> _explosion;
  Ptr<AudioEffect> _warnSfx, _fireSfx;

  int _standing = -1;
  double _flashStart = 0;
  bool _firing = false;
};
