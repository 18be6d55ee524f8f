// Pipers play in front of the gates, and their music strengthens the other enemies of the room. When the last piper has
// fallen, their chieftain comes.
#pragma once

class HewnCaveRevelFight {
 public:
  static constexpr float WaveInterval = 20;  // seconds
  static constexpr int MaxAlive = 5;         // enemies of the waves
  static constexpr float BuffAttackSpeed = 1.3f, RegenShare = 0.01f;

  enum class Stage { Waiting, Revel, Chieftain, Open };

  explicit HewnCaveRevelFight(int floor) : Pipers(PipersFor(floor)), WaveSize(WaveSizeFor(floor)) {}
  static constexpr int PipersFor(int floor) { return floor >= 3 ? 3 : 2; }
  static constexpr int WaveSizeFor(int floor) { return floor >= 3 ? 2 : 1; }
  static int RegenFor(int maxHealth);  // hit points each second

  const int Pipers, WaveSize;
  int PipersDown() const { return _pipersDown; }
  Stage Phase() const { return _phase; }
  bool PipesPlay() const { return _phase <= Stage::Revel; }
  bool IsSolved() const { return _phase == Stage::Open; }

  bool Begin();                        // the hero has come; true only once
  int Tick(float seconds, int alive);  // how many enemies are due
  bool PiperDown();                    // true: that was the last one
  bool ChieftainDown();
  void Solve();

 private:
  Stage _phase = Stage::Waiting;
  int _pipersDown = 0;
  float _sinceWave = 0;
};
