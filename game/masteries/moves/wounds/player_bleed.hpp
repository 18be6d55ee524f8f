// The hero's cuts with a short blade make enemies bleed, and enough of them open a wound.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "engine/math/color.hpp"
#include "game/masteries/moves/wounds/bleeding.hpp"

class AudioEffect;
class InteractableIndicator;
class Player;
class TargetCounterPips;

struct BladeHit;

class PlayerBleed : public Component {
 public:
  static constexpr int FrameOrder = 5;  // before TargetCounterPips, which places the pips

  Event<AI&> WoundOpened;  // raised after the wound's damage

  // For each mechanic, a function that returns the level at which a weapon makes enemies bleed, even if the mastery
  // isn't learned. It returns 0 for other weapons.
  Table<Ref<const Entity>, Callback<int(MeleeWeapon&)>> ItemCutLevels;

  float FillOf(const AI& enemy) const;
  // Adds that many points to the enemy's bar. Returns false if the enemy can't bleed.
  bool Splash(AI& enemy, int fill, Ref<const Entity> source, int level);

  // The level at which an enemy bleeds: that of the mastery or that of an item, whichever is higher.
  static int LevelOf(Ref<const RogueMastery_Bleed> node, int itemLevel);
  static bool CanBleed(const AI& enemy);
  static bool IsCut(DamageType type) { return type.Is(DamageType::Slash) || type.Is(DamageType::Pierce); }
  static float BypassOf(const DamageValidationEventArgs& hit);  // wounds and ticks ignore armour and resistances

  static int PipsOf(float fill, int max);
  struct PipFlash {
    int From, To;
  };
  static PipFlash PipFlashOf(bool flash, bool woundOpened, bool sameTarget, int shown, int count);

  void OnFirstFrame() override;
  void OnFrame() override;
  void OnLateFrame() override { ShowPips(); }
  void OnDestroyed() override;
  void Describe(Fields& f) override;

 private:
  static Ptr<RogueMastery_Bleed> Node();
  ItemCut ItemCutOf(const BladeHit& hit) const;
  void OnAnyDamageTaken(const DamageTakenEventArgs& taken);
  Bleeding& BleedingOf(AI& enemy);
  int GrantedLevelOf(const Bleeding& wound) const;
  void GrantTo(Bleeding& wound, const ItemCut& cut) const;  // unless another mechanic grants a higher level

  bool GoesOn(Bleeding& wound);
  void OpenWound(Bleeding& wound, const RogueMastery_Bleed& node, int level);
  void Spurt(const AI& enemy) const;
  void ShowPips();
  void HidePips();

  Ref<Player> _player;
  BleedLook _look;
  Ptr<Template> _spurt;
  float _spurtLifetime = 10;
  AssetRef<AudioEffect> _woundSfx;
  Color _popupColor{0.9f, 0.25f, 0.2f, 1};
  Ptr<Template> _pipsTemplate;
  float _flashHold = 0.5f;

  Table<Ref<AI>, Bleeding> _bleeding;
  Ref<TargetCounterPips> _pips;
  Ref<InteractableIndicator> _shownRing;  // the target's marker at which pips are shown
  int _shownCount = -1;                   // -1: no pips are shown
};
