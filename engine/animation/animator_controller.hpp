// The layers and states of an animated thing, and the clip of each state. controller_text.hpp describes the file
// format.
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

// An automatic transition to another state. Game code requests most states by name, so few controllers need this.
struct StateExit {
  struct Condition {
    Name Parameter;
    bool IsExact = false;  // true: the parameter equals Value; false: it isn't 0
    float Value = 0;
    bool Wanted = true;
  };
  Name To;
  std::vector<Condition> When;  // all must be met; their triggers are reset
  float After = 0;              // the earliest normalised time at which the state is left
  float Fade = 0.2f;
};

struct AnimatorState {
  Name ShortName, FullPath;
  Ptr<AnimationClip> Clip;
  float Speed = 1;
  Name SpeedBy;  // a float parameter that multiplies Speed; counts as 1 until it is set
  std::vector<StateExit> Exits;
  std::vector<std::unique_ptr<StateBehaviour>> Behaviours;
  bool IsUnknown = false;            // no file lists it, nor is it "None" or an entry state
  bool IsRefused = false;            // it is unknown, and the controller refuses unknown states
  mutable bool WasReported = false;  // as unknown, or as not loaded yet
};

struct AnimatorLayer {
  ::Name Name, Entry = "None";  // the state that plays first
  int CopyOf = -1;              // index of a layer whose states this one shows; states requested here play there
  bool IsAdditive = false;
  bool IsUpperBody = false;  // leaves hips, legs and root motion to the layers below
};

class AnimatorController : public Asset {
 public:
  ControllerText Text;  // what the file says
  Ptr<PoseSet> Poses;   // for the bodies that it moves

  AnimatorController();
  ~AnimatorController() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;
  void OnLoaded() override;  // makes the layers and states from Text; call it for a controller made in code, too

  const std::vector<AnimatorLayer>& Layers() const { return Root()._layers; }
  const std::vector<StateExit>& ExitsOfAll() const { return Root()._exits; }  // taken from any state of the first layer
  const PoseSet* PosesInUse() const { return Root().Poses.Get(); }

  // Returns whether the files list this state, or the one that it mirrors, on this layer. States are found by short
  // name or full path.
  bool HasState(int layer, Name state) const;

  // Returns the state, which is valid as long as the controller. An unknown state is made on demand: one second in
  // which nothing happens.
  const AnimatorState& State(int layer, Name state) const;

  // The clips of all states, without overrides. A state that no file lists, such as "Bite 0", adds its clip when it is
  // first requested.
  const std::vector<Ptr<AnimationClip>>& Clips() const { return Root()._clips; }
  virtual const AnimationClip& InEffect(const AnimationClip& base) const { return base; }

  virtual const AnimatorController& Root() const { return *this; }

 private:
  std::optional<StateText> TextOf(Name state) const;  // with the values of its kind; nullopt if no file lists the state
  Name ShortNameOn(int layer, Name state) const;
  AnimatorState& Make(int layer, Name state) const;
  Ptr<AnimationClip> ClipOf(Name id, const StateText& text, bool isMirrored) const;

  std::vector<AnimatorLayer> _layers;
  std::vector<StateExit> _exits;
  mutable std::vector<std::unordered_map<Name, AnimatorState*>> _made;  // for each layer; by short name and full path
  mutable std::deque<AnimatorState> _states;
  mutable std::vector<Ptr<AnimationClip>> _clips;
};
