// The roof of the hermit's hut in the forest: it has come down, and the hero closes its gaps plank by plank.
#pragma once
#include <vector>

#include "engine/assets/asset_ref.hpp"
#include "game/player/interaction/needs_hero_animations_nearby.hpp"
#include "game/world/mechanism.hpp"

class AudioEffect;
class ItemData;
class Template;

// Counts the planks that the hero holds or has nailed, wherever they come from. The count never falls, even if he sells
// some.
class FindThePlanksQuestObserver : public Component {
 public:
  static constexpr int PlanksNeeded = 4;
  static void NoteFound(int planks);  // ends the search at PlanksNeeded; never lowers the count

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void Count();

  Ptr<const ItemData> _woodenPlank;
};

// One use takes one plank and closes one gap. A use that is cut short costs nothing.
class RepairTheHoleQuestInteractable : public Mechanism, public INeedsHeroAnimationsNearby {
 public:
  RepairTheHoleQuestInteractable() : Mechanism({.FromStart = 1}) {}

  bool CanInteract() const override;
  std::string_view HeroAnimationLabel() const override { return "interactions-kneel"; }

  void OnCreated() override { UpdateVisual(); }
  void Describe(Fields& f) override;

 private:
  Task<> Use(Ref<Player> hero) override;
  Task<bool> Hammer(Ref<Player> hero);
  void NailPlank();
  void UpdateVisual();

  Ptr<const ItemData> _woodenPlank;
  std::vector<Ref<SceneObject>> _repairedPlanks;  // in the order in which they are nailed
  Ptr<AudioEffect> _hammerStrike;
  AssetRef<Template> _rightHandHammerTemplate;
};
