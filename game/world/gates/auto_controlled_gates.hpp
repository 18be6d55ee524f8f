// Gates that only code opens and closes, not the hero. Their state isn't saved.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "engine/tween/tween.hpp"

class AudioEffect;

class AutoControlledGates : public Component {
 public:
  enum class State : uint8_t { Opened, Closed };

  void Open() { MoveTo(*_up); }
  void Close() { MoveTo(*_down); }
  void StartOpened();  // without a move or a sound, even after the first frame

  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  void MoveTo(const Transform& target);
  void JumpToStart();

  Ref<Transform> _gates;      // the part that moves
  Ref<Transform> _up, _down;  // where that part is when open, and when closed
  State _startState = State::Opened;
  Ptr<AudioEffect> _begin;  // played at the beginning of each move

  Tween _mover;
  bool _started = false;
};
