// A puzzle that opens gates when all stones that answer the origin stone's song have been struck, and no wrong stone in
// between.
#pragma once
#include "game/world/songs/echo_stone.hpp"

class Gates;
class VirtualCamera;

// The correct stones are chosen at random whenever the scene is loaded. Nothing is saved except that the gates are
// open.
class EchoShrinePuzzle : public Component {
 public:
  void OnCreated() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  std::vector<Ref<EchoStone>> Candidates() const;  // all stones except the origin
  bool HasSongsFor(size_t candidates) const;
  Task<> OnCorrectActivated(EchoStone& stone);
  void OnWrongActivated(EchoStone& stone);

  std::vector<Ref<EchoStone>> _stones;
  Ref<EchoStone> _originStone;
  int _correctCount = 3;
  std::vector<Ptr<AudioEffect>> _originSfx;              // one of them is used
  std::vector<Ptr<AudioEffect>> _correctSfx, _wrongSfx;  // used in turn
  std::vector<Ptr<AudioEffect>> _successSfx;             // one for each of the success stones
  Ref<EchoRings> _rings;
  Ref<Gates> _gates;
  Ref<VirtualCamera> _camera;

  std::vector<Ref<EchoStone>> _successStones;  // the correct ones, then the origin
  std::vector<Ref<EchoStone>> _activatedStones;
};
