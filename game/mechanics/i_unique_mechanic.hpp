// What the HUD's rows of powers belong to: a mechanic, or a skill that borrows a place among them.
#pragma once

class SceneObject;

class IUniqueMechanic {
 public:
  virtual ~IUniqueMechanic() = default;

  // Once for each item or set that carries it, so count the users instead of starting twice.
  virtual void Initialize(SceneObject& /*owner*/) {}
  virtual void Dispose(SceneObject& /*owner*/) {}
};
