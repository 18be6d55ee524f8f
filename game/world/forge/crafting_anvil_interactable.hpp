// Shows the forging in the world: the camera, the hero's pose, the hammer, the sparks, and the piece that takes shape.
// The rules of forging are in Window_Crafting.
#pragma once
#include "game/player/interaction/needs_hero_animations_nearby.hpp"
#include "game/world/mechanism.hpp"

class AudioEffect;
class CraftingSchemaData;
class ImpulseSource;
class ParticleSystem;
class Template;
class Window_Crafting;

class CraftingAnvilInteractable : public Mechanism, public INeedsHeroAnimationsNearby {
 public:
  CraftingAnvilInteractable() : Mechanism({.FromEnd = 2}) {}

  LocString Name() const override { return {"Master", "Forge"}; }
  Task<Ptr<Sprite>> IconProvider() override;
  std::string_view HeroAnimationLabel() const override { return "interactions-forge"; }

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Task<> Use(Ref<Player> hero) override;
  Task<> Forge();
  Task<> RunWindow();
  void HideShields() const;
  void LeaveTable();

  void TakeHammer();
  void PutHammerDown();
  void DestroyHammer();
  void Swing();
  void LandBlow();

  void ShowPreview(Ref<CraftingSchemaData> schema);
  void ShapePreview(float progress);

  Ref<ImpulseSource> _hitImpulseSource, _swingImpulseSource;
  Ptr<AudioEffect> _swingSfx, _missHitSfx, _landHitSfx;
  Ref<ParticleSystem> _hitSparkVfx;
  Ref<Transform> _playerPosition;
  Ptr<Template> _rightHandHammerTemplate;
  Ref<SceneObject> _virtualCamera, _virtualCameraIntermediate, _craftingItemPreview;
  Ref<Transform> _craftingItemPreviewStartState, _craftingItemPreviewEndState;  // raw, and finished

  // Of the current use.
  Ref<Player> _hero;
  Ref<Window_Crafting> _window;
  Ref<SceneObject> _hammer;
  Tween _shaping;
};
