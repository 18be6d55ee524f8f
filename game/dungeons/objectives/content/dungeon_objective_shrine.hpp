// A brazier or an obelisk that the hero must light for an objective. He lights it once.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/player/interaction/interactable.hpp"

class EnvTorch;

class DungeonObjectiveShrine : public SingleInteractable {
 public:
  // Until this is called, the hero can't light it. `lit`: whether he lit it before its room was loaded again.
  void Bind(Guid guid, bool lit, Callback<void()> onLit);
  bool IsLit() const { return _lit; }

  bool CanInteract() const override { return _bound && !_lit; }
  LocString Name() const override { return _actionKey ? LocString("Master", _actionKey) : LocString(); }
  Task<Ptr<Sprite>> IconProvider() override;
  void Interact(IInteraction&, PlayerInteractor&) override;
  void Describe(Fields& f) override;

 private:
  Ref<EnvTorch> _torch;
  Ref<SceneObject> _litFx;
  ::Name _actionKey = "Lit";
  std::string _iconAddress = "function_icon_fire";

  Callback<void()> _onLit;
  bool _bound = false, _lit = false;
};
