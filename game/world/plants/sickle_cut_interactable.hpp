// Plants that the hero clears away with two cuts of a sickle.
#pragma once
#include "game/audio/audio_effect.hpp"
#include "game/world/mechanism.hpp"

class ObjectSpawner;
class SickleTool;

class SickleCutInteractable : public Mechanism {
 public:
  SickleCutInteractable() : Mechanism({.FromEnd = 2}) {}

  LocString Name() const override { return {"Master", "Cut"}; }
  void Describe(Fields& f) override;

 private:
  Task<> Use(Ref<Player> hero) override;
  Ptr<SickleTool> SickleInTheBag() const;
  void ShowCut() const;

  Ptr<const SickleTool> _sickle;  // null: any sickle cuts it
  Ref<ObjectSpawner> _spawner;    // null: the plants are back when their scene is loaded again
  Ptr<AudioEffect> _cutSfx;
  Ptr<Template> _cutVfx;
  Ref<Transform> _vfxPosition;
};
