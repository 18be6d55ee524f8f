// Groups of objects that are shown or hidden on request, and volumes that request it while the hero is inside.
#pragma once
#include <vector>

#include "engine/scene/scene_object.hpp"
#include "game/core/activation_stack.hpp"

class ObjectsEnabler : public Component {  // its group starts hidden
 public:
  ActivationStack Activator;
  void OnCreated() override;
  void Describe(Fields& f) override { f("objects", _objects); }

 private:
  std::vector<Ref<SceneObject>> _objects;  // empty: its children
};

// The base of components that hide something while their Deactivator is active.
class IDisabler {
 public:
  virtual ~IDisabler() = default;
  ActivationStack Deactivator;
};

class ObjectsDisabler : public Component, public IDisabler {  // its group starts as it is in the scene
 public:
  void OnCreated() override;
  void Describe(Fields& f) override { f("objects", _objects); }

 private:
  std::vector<Ref<SceneObject>> _objects;
};

// These two triggers only react to a collider on the hero's own object.
class ObjectEnablerTrigger : public Component {
 public:
  void OnTriggerEnter(Collider& other) override { Hold(other, true); }
  void OnTriggerExit(Collider& other) override { Hold(other, false); }
  void Describe(Fields& f) override { f("enableObjects", _enableObjects); }

 private:
  void Hold(Collider& other, bool isInside);
  std::vector<Ref<ObjectsEnabler>> _enableObjects;
};

class ObjectDisablerTrigger : public Component {
 public:
  void OnTriggerEnter(Collider& other) override { Hold(other, true); }
  void OnTriggerExit(Collider& other) override { Hold(other, false); }
  void Describe(Fields& f) override {
    f("disable", _disable);
    f("disableObjects", _disableObjects);
  }

 private:
  void Hold(Collider& other, bool isInside);
  std::vector<Ref<IDisabler>> _disable, _disableObjects;  // of renderers, then of objects
};
