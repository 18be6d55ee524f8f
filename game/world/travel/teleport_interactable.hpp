// A ring of stones from which the hero can travel once he has activated it. Its state is saved by its
// DebugTeleportPoint.
#pragma once
#include <string>
#include <vector>

#include "engine/scene/scene_object.hpp"
#include "game/world/travel/teleport_source.hpp"

class DebugTeleportPoint;

class TeleportInteractable : public TeleportSource {
 public:
  TeleportInteractable() : TeleportSource(true) {}

  bool IsActivated() const;
  void SetActivated(bool isActivated);
  void Activate();  // only plays the effects; nothing is saved

  LocString Name() const override;
  bool CanTeleportFrom() const override { return IsActivated(); }

  Task<Ptr<Sprite>> IconProvider() override;
  LocString Title() const override;
  LocString Description() const override;
  Callback<void()> Action() override;

  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  Task<> Use(Ref<Player>) override;
  DebugTeleportPoint& Point() const;

  std::string _thisTeleportName;  // the name of its DebugTeleportPoint's object
  std::vector<Ref<SceneObject>> _activatedFx;
};
