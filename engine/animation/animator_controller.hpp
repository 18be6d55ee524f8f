// Which states an animated thing has on which layer, and what each plays. controller_text.hpp says how files tell it.
#pragma once
#include <deque>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/animation/animation_clip.hpp"
#include "engine/animation/controller_text.hpp"
#include "engine/animation/state_behaviour.hpp"
#include "engine/assets/asset.hpp"

class PoseSet;

// Where a state goes by itself. Game code asks for most states by name, so few controllers need this.
struct StateExit {
  struct Condition {
    Name Parameter;
    bool IsExact = false;  // it has the value; else it isn't 0
    float Value = 0;
    bool Wanted = true;
  };
  Name To;
  std::vector<Condition> When;  // all of them; triggers are used up
  float After = 0;              // as normalised time of the state
  float Fade = 0.2f;
};

struct AnimatorState {
  Name ShortName, FullPath;
  Ptr<AnimationClip> Clip;
  float Speed = 1;
  Name SpeedBy;  // a float parameter that multiplies it; 1 until somebody writes it
  std::vector<StateExit> Exits;
  std::vector<std::unique_ptr<StateBehaviour>> Behaviours;
  bool IsUnknown = false;            // no file lists it
  bool IsRefused = false;            // it is unknown, and the controller plays no such states
  mutable bool WasReported = false;  // that it is unknown
};

struct AnimatorLayer {
  ::Name Name, Entry = "None";  // the state that plays first
  int CopyOf = -1;              // shows what that layer plays; what is asked for here plays there
  bool IsAdditive = false;
  bool IsUpperBody = false;  // leaves hips and legs, and the way through the world, to the layers below
};

class AnimatorController : public Asset {
 public:
  ControllerText Text;  // what the file says
  Ptr<PoseSet> Poses;   // of the bodies that it moves

  AnimatorController();
  ~AnimatorController() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;
  void OnLoaded() override;  // makes what the text names; a controller made by code needs the call too

  const std::vector<AnimatorLayer>& Layers() const { return Root()._layers; }
  const std::vector<StateExit>& ExitsOfAll() const { return Root()._exits; }  // of whatever the first layer plays
  const PoseSet* PosesInUse() const { return Root().Poses.Get(); }

  // States go by short name or full path. A character has those that its files list, on the layer that they name.
  bool HasState(int layer, Name state) const;

  // Never none, and the same for as long as the controller lives: what no file lists is a second in which nothing
  // happens.
  const AnimatorState& State(int layer, Name state) const;

  // Those with which the states were made. More come when a mirrored or unknown state is first asked for.
  const std::vector<Ptr<AnimationClip>>& Clips() const { return Root()._clips; }
  virtual const AnimationClip& InEffect(const AnimationClip& base) const { return base; }

  virtual const AnimatorController& Root() const { return *this; }

 private:
  std::optional<StateText> TextOf(Name state) const;  // with all that its kind says
  Name ShortNameOn(int layer, Name state) const;
  AnimatorState& Make(int layer, Name state) const;
  Ptr<AnimationClip> ClipOf(Name id, const StateText& text, bool isMirrored) const;

  std::vector<AnimatorLayer> _layers;
  std::vector<StateExit> _exits;
  mutable std::vector<std::unordered_map<Name, AnimatorState*>> _made;  // one a layer; by short name and full path
  mutable std::deque<AnimatorState> _states;
  mutable std::vector<Ptr<AnimationClip>> _clips;
};
