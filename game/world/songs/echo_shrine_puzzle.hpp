// Gates that open when all stones that answer the origin's song are struck, and no other in between.
#pragma once
#include "game/world/songs/echo_stone.hpp"

class Gates;
class VirtualCamera;

// Which stones those are is dealt anew whenever its scene is loaded. Only the gates remember anything.
class EchoShrinePuzzle : public Component {
 public:
  void OnCreated() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  std::vector<Ref<EchoStone>> Candidates() const;  // all but the origin
  bool HasSongsFor(size_t candidates) const;
  Task<> OnCorrectActivated(EchoStone& stone);
  void OnWrongActivated(EchoStone& stone);

  std::vector<Ref<EchoStone>> _stones;
  Ref<EchoStone> _originStone;
  int _correctCount = 3;
  std::vector<Ptr<AudioEffect>> _originSfx;              // one of them
  std::vector<Ptr<AudioEffect>> _correctSfx, _wrongSfx;  // dealt in turn
  std::vector<Ptr<AudioEffect>> _successSfx;             // one for each of the success stones
  Ref<EchoRings> _rings;
  Ref<Gates> _gates;
  Ref<VirtualCamera> _camera;

  std::vector<Ref<EchoStone>> _successStones;  // the correct ones, then the origin
  std::vector<Ref<EchoStone>> _activatedStones;
};
