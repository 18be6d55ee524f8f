// Something that the HUD can show in its rows of powers: a mechanic, or a mastery that is shown among them.
#pragma once

class SceneObject;

class IUniqueMechanic {
 public:
  virtual ~IUniqueMechanic() = default;

  // Called once for each item or set that carries the mechanic: count the calls, and don't start it twice.
  virtual void Initialize(SceneObject& /*owner*/) {}
  virtual void Dispose(SceneObject& /*owner*/) {}
};
