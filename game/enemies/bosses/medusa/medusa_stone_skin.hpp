// Stone that grows over Medusa whenever a quarter of her health is gone. Blows hardly get through it.
#pragma once
#include "engine/tween/tween.hpp"
#include "game/combat/health/health_base.hpp"

class AI;
class AudioEffect;
class CharacterBody;
class ParticleSystem;
class Renderer;

class MedusaStoneSkin : public Entity {
 public:
  using Entity::Entity;
  void Describe(Fields& f);
  void SetUp(AI& body);

  void GrowIfDue();            // after a hit
  Task<> ActivateStoneSkin();  // once more makes it last longer
  void WearStoneSkinBody();    // she sounds and bleeds like stone
  void TakeOffStoneSkinBody();
  void ReduceDamageByStoneSkin(DamageValidationEventArgs& args);

 private:
  void Show(float noise);
  void FadeTo(float noise);

  Ref<Renderer> _medusaStoneSkin;
  std::string _stoneSkinName = "_NoiseStep";  // of the material's value that shows and hides it
  float _stoneAppearValue = 0.3f, _stoneDisappearValue = 1;
  Ptr<AudioEffect> _stoneSfx;
  Ref<ParticleSystem> _stoneSkinVfx;
  Ptr<CharacterBody> _stoneSkinBody;

  Ref<AI> _ai;
  float _nextStoneSkinThreshold = 0.75f;  // share of her health
  bool _isStoneSkinActive = false;
  Ptr<CharacterBody> _ownBody;  // to be worn again
  CancelSource _end;            // of the last one
  float _shown = 1;
  Tween _skinFader;
};
