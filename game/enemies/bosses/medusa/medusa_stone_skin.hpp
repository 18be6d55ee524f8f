// Stone that grows over Medusa with each quarter of her health that she loses. It lets 30 % of the damage through.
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

  void GrowIfDue();            // to be called after each hit
  Task<> ActivateStoneSkin();  // a second call makes it last longer
  void WearStoneSkinBody();    // she sounds and bleeds like stone
  void TakeOffStoneSkinBody();
  void ReduceDamageByStoneSkin(DamageValidationEventArgs& args);

 private:
  void Show(float noise);
  void FadeTo(float noise);

  Ref<Renderer> _medusaStoneSkin;
  std::string _stoneSkinName = "_NoiseStep";  // the material's property that shows and hides the skin
  float _stoneAppearValue = 0.3f, _stoneDisappearValue = 1;
  Ptr<AudioEffect> _stoneSfx;
  Ref<ParticleSystem> _stoneSkinVfx;
  Ptr<CharacterBody> _stoneSkinBody;

  Ref<AI> _ai;
  float _nextStoneSkinThreshold = 0.75f;  // share of her health
  bool _isStoneSkinActive = false;
  Ptr<CharacterBody> _ownBody;  // put back when the stone skin ends
  CancelSource _end;            // cancels the wait of the last ActivateStoneSkin
  float _shown = 1;
  Tween _skinFader;
};
