// The end of Medusa's tail, which has hit points of its own. Cut off, it falls to the ground as a ragdoll.
#pragma once
#include <vector>

#include "engine/assets/template.hpp"
#include "game/combat/health/health.hpp"

class KeepScaleLateUpdate;
class MedusaStoneSkin;

class MedusaTail : public Entity {
 public:
  using Entity::Entity;
  void Describe(Fields& f);
  void SetUp(MedusaStoneSkin& skin);  // the skin protects the tail too

  bool IsWhole() const { return _tailHp->IsAlive(); }

 private:
  void ShowCut(bool isCut);
  void Cut();
  void LayDown() const;

  Ref<Health> _tailHp;
  Ptr<Template> _tailRagdollTemplate;
  Ref<Transform> _tailRoot;
  std::vector<Ref<SceneObject>> _activateOnTailCut, _disableOnTailCut;
  std::vector<Ref<KeepScaleLateUpdate>> _enableWhenTailCut;
  Ref<Transform> _body;
};
