/*
 * Swaps the whole tail for a cut one when its own health runs out, and leaves a posed copy on the
 * ground. SetUp ties the tail to the stone skin's damage hook, shows the whole state and waits for
 * the death event, which leads to Cut.
 */
#include "game/enemies/bosses/medusa/medusa_tail.hpp"

#include "engine/scene/clone.hpp"
#include "game/enemies/bosses/medusa/medusa_ai.hpp"
#include "game/props/keep_pose.hpp"

void MedusaTail::Describe(Fields& f) {
  f("tailHp", _tailHp, Fill::Required);
  f("tailRagdollTemplate", _tailRagdollTemplate, Fill::Required);
  f("tailRoot", _tailRoot, Fill::Required);
  f("activateOnTailCut", _activateOnTailCut);
  f("disableOnTailCut", _disableOnTailCut);
  f("enableWhenTailCut", _enableWhenTailCut);
}

void MedusaTail::SetUp(MedusaStoneSkin& skin) {
  // The tail's health has to sit below a MedusaAi in the scene, since the result is dereferenced
  // unchecked.
  _body = &_tailHp->FindAbove<MedusaAi>()->Tf();
  _tailHp->DamageValidation.Add(DamageValidationId::FirstSelf, &skin, &MedusaStoneSkin::ReduceDamageByStoneSkin);
  ShowCut(false);
  _tailHp->Death.Add(this, [this](const DamageTakenEventArgs&) { Cut(); });
}

void MedusaTail::ShowCut(bool isCut) {
  for (const Ref<SceneObject> part : _activateOnTailCut)
    if (part) part->SetActive(isCut);
  for (const Ref<SceneObject> part : _disableOnTailCut)
    if (part) part->SetActive(!isCut);
  for (const Ref<KeepScaleLateUpdate> shrinking : _enableWhenTailCut)
    if (shrinking) shrinking->SetEnabled(isCut);
}

void MedusaTail::Cut() {
  // Must come before ShowCut, which may switch off the very bones whose pose is copied; LayDown
  // reads active ones only.
  LayDown();
  ShowCut(true);
}

// The copy begins in the pose that the tail has.
void MedusaTail::LayDown() const {
  SceneObject& fallen = Clone(_tailRagdollTemplate->Root(), Place::At(_body->Position(), _body->Rotation()));
  fallen.Walk([this](SceneObject& part) {
    if (!part.ActiveInTree()) return;
    Ref<SceneObject> own;
    _tailRoot->Object().Walk([&](SceneObject& bone) {
      // Bones are matched by name, and the first active one wins. A part without a match keeps the
      // pose it was cloned with.
      if (!own && bone.ActiveInTree() && bone.Name == part.Name) own = &bone;
    });
    if (own) part.Tf().SetPose(own->Tf().Position(), own->Tf().Rotation());
  });
}
