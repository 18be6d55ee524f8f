/*
 * Filters the step events of a figure's clips and raises Stepped for those that count. Events come
 * in two ways, by text through the character's animator and by function name through
 * OnAnimationEvent, and both end in Step. There a step is dropped if its foot is unknown, its clip
 * weighs too little, or the same foot has just stepped.
 */
#include "game/enemies/framework/footprints/creature_foot_steps.hpp"

#include "engine/data/types.hpp"
#include "game/animation/character_animator.hpp"
#include "game/combat/character/character_base.hpp"
#include "game/combat/character/character_body.hpp"

REGISTER_TYPE(CreatureFootSteps);

namespace {
constexpr float MinClipWeight = 0.25f;
// Blended clips can each report the same footfall. If a foot steps at 10.0 s, an event at 10.2 s
// is dropped and one at 10.4 s counts; a leg from the list may step again after 0.15 s.
constexpr float MinSameFootInterval = 0.3f, MinSameLegInterval = 0.15f;
}  // namespace

void CreatureFootSteps::OnFirstFrame() {
  _character = FindAbove<CharacterBase>();
  if (!_character || !_character->Animator()) return;
  // Feet given in the file win; the bone is used only where a foot is still null.
  auto fillIn = [this](Ref<Transform>& foot, HumanBone bone) {
    if (const auto found = _character->Animator()->Animator().Bone(bone); found && !foot) foot = &found->Tf();
  };
  fillIn(_leftFoot, HumanBone::LeftFoot);
  fillIn(_rightFoot, HumanBone::RightFoot);
  // Has to match _legs in length, since OnEventFired checks the index against _legs alone.
  _legSteppedAt.assign(_legs.size(), -Infinity);
  _character->Animator()->EventFired.Add(this, &CreatureFootSteps::OnEventFired);
}

void CreatureFootSteps::OnEventFired(const AnimationEvent& event) {
  const bool hearsHeroClips = _events == CreatureStepEvents::MeasuredAndHeroClips;
  // A negative number becomes a huge one here, so the single comparison with the size of _legs
  // rejects it too.
  const size_t leg = size_t(event.Integer);
  if (event.Text == "step-l" || (hearsHeroClips && event.Text == "StepL"))
    Step(event, _leftFoot, _leftSteppedAt, MinSameFootInterval);
  else if (event.Text == "step-r" || (hearsHeroClips && event.Text == "StepR"))
    Step(event, _rightFoot, _rightSteppedAt, MinSameFootInterval);
  else if (event.Text == "step-leg" && leg < _legs.size())
    Step(event, _legs[leg], _legSteppedAt[leg], MinSameLegInterval);
}

// Returns whether the function is one of its own, even if Step then drops the event.
bool CreatureFootSteps::OnAnimationEvent(Name function, const AnimationEvent& event) {
  if (_events != CreatureStepEvents::MeasuredAndHeroClips) return false;
  if (function == "FootL") Step(event, _leftFoot, _leftSteppedAt, MinSameFootInterval);
  if (function == "FootR") Step(event, _rightFoot, _rightSteppedAt, MinSameFootInterval);
  return function == "FootL" || function == "FootR";
}

void CreatureFootSteps::Step(const AnimationEvent& event, Ref<Transform> foot, double& steppedAt,
                             float minInterval) const {
  if (!foot || event.Weight < MinClipWeight || Time::Now() - steppedAt < minInterval) return;
  // The time is kept by reference for each foot, so a step of the left one never holds back the
  // right one.
  steppedAt = Time::Now();
  if (Treads()) Stepped.RaiseLogged(*this, *foot);
}

// The two feet are told apart by identity, wherever they are at the moment. Legs from the list go
// by their position: left is negative x in the figure's own space.
bool CreatureFootSteps::IsLeft(const Transform& foot) const {
  if (&foot == _leftFoot.Get() || &foot == _rightFoot.Get()) return &foot == _leftFoot.Get();
  return Tf().ToLocal(foot.Position()).X < 0;
}

bool CreatureFootSteps::Treads() const {
  return _character && (_treadsDespiteBody || _character->Body().LeavesFootprints);
}

// For callers that have only the character; without a CreatureFootSteps below it, the body alone
// decides.
bool CreatureFootSteps::Treads(const CharacterBase& character) {
  const auto steps = character.FindBelow<CreatureFootSteps>();
  return character.Body().LeavesFootprints || (steps && steps->_treadsDespiteBody);
}

void CreatureFootSteps::Describe(Fields& f) {
  f("leftFoot", _leftFoot);
  f("rightFoot", _rightFoot);
  f("legs", _legs);
  f("shape", _shape);
  f("size", _size);
  f("mudSize", _mudSize);
  f("events", _events);
  f("treadsDespiteBody", _treadsDespiteBody);
}
