/*
 * Lets the broken statue go on falling apart: BrokeDelayed tosses a coin for each listed piece and
 * starts a routine for each that wins. After its own random delay such a piece is either handed
 * over to physics or replaced by rubble through StandIn. Both routines look at their piece again
 * after the wait, since it may be gone by then. New rubble is announced just as the debris itself
 * was.
 */
#include "game/enemies/giants/marble_statue_debris.hpp"

#include "engine/data/types.hpp"
#include "engine/physics/rigid_body.hpp"
#include "engine/scene/clone.hpp"
#include "engine/scene/scene.hpp"
#include "game/audio/sound_manager.hpp"

REGISTER_TYPE(MarbleStatueDebris);

namespace {
bool Breaks() { return Random::Value() <= 0.5f; }
}  // namespace

void MarbleStatueDebris::Describe(Fields& f) {
  f("ragdollDelay", _ragdollDelay);
  f("replaceDelay", _replaceDelay);
  f("breakSfx", _breakSfx);
  f("randomRagdoll", _randomRagdoll);
  f("randomReplace", _randomReplace);
  f("randomDebris", _randomDebris);
}

void MarbleStatueDebris::Validate(Checker& check) const {
  check.Expect(_randomDebris.size() == _randomReplace.size(), "needs one randomDebris for each of randomReplace");
}

SceneObject& MarbleStatueDebris::StandIn(const SceneObject& model, const SceneObject& original, Transform* parent) {
  const Transform& place = original.Tf();
  // The copy is made below the original's own parent first, so that the copied local scale means
  // the same size there.
  SceneObject& copy = Clone(model, Place::At(place.Position(), place.Rotation(), place.Parent()),
                            [&](SceneObject& made) { made.Tf().SetLocalScale(place.LocalScale()); });
  copy.Tf().SetParent(parent);
  if (!parent) copy.MoveTo(*original.InScene());
  return copy;
}

void MarbleStatueDebris::BrokeDelayed() {
  Announce(Object());
  for (const Ref<RigidBody> body : _randomRagdoll)
    if (Breaks()) EnableRagdoll(body).Detach();
  for (size_t i = 0; i < std::min(_randomReplace.size(), _randomDebris.size()); ++i)
    if (Breaks()) ReplaceDebris(_randomReplace[i], _randomDebris[i]).Detach();
}

Task<> MarbleStatueDebris::EnableRagdoll(Ref<RigidBody> body) {
  co_await Wait::Seconds(_ragdollDelay.GetRandom(), this);
  if (!body) co_return;
  SoundManager::PlaySfx(body->Tf().Position(), _breakSfx);
  body->SetKinematic(false);
}

Task<> MarbleStatueDebris::ReplaceDebris(Ref<SceneObject> piece, Ptr<Template> rubble) {
  co_await Wait::Seconds(_replaceDelay.GetRandom(), this);
  if (!piece) co_return;
  SoundManager::PlaySfx(piece->Tf().Position(), _breakSfx);
  // The rubble must be made before the piece is destroyed, since it takes its place, scale and
  // parent from the piece.
  SceneObject& crumbled = StandIn(rubble->Root(), *piece, piece->Tf().Parent());
  piece->Destroy();
  Announce(crumbled);
}
