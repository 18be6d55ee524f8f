// The tyrant slayers: an enemy that hasn't hurt the hero yet is struck a second time, by a ghostly accomplice.
#pragma once
#include "engine/render/material.hpp"
#include "game/mechanics/effects/corpse_throw.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_mechanic.hpp"

class UM_TyrantSlayers_Conspiracy : public WeaponPower<class ConspiracyTracker> {
 public:
  static constexpr Name TooltipKey = "tyrantslayers-conspiracy", PopupTextKey = "tyrantslayers-conspiracy-popup";

  float RepeatShare = 0.6f;  // of the damage that the weapon deals to the enemy in one frame
  float RepeatDelay = 0;     // seconds; 0 is the next frame

  Ptr<Material> GhostMaterial;  // null: no accomplice is shown
  Color GhostColor{0.02f, 0.015f, 0.035f, 0.85f}, GhostRimColor{0.5f, 0.45f, 0.65f, 1};
  Color GhostEmission{0.015f, 0.01f, 0.03f, 1};
  float GhostDuration = 0.5f, GhostHold = 0.15f;    // seconds in all, and until he begins to fade
  float GhostLunge = 0.25f, GhostLungeTime = 0.1f;  // metres and seconds
  float GhostSecondPoseAfter = 0.1f;                // seconds until he takes on the hero's new pose
  float GhostGap = 0.5f, GhostMaxDistance = 2.2f;   // metres: at least from the enemy's body, at most from its middle
  float HeroAtTheBack = 0.5f;                       // cosine: the hero is within this angle of the enemy's back
  int MaxGhosts = 3;

  Color NumberColor{0.55f, 0.3f, 0.9f, 1};
  float NumberSideOffset = 1;  // metres
  ::CorpseThrow CorpseThrow;   // of enemies that the accomplice kills

  Vec3 GhostSide(const AI& enemy, Vec3 hero) const;  // horizontal direction from the enemy to the accomplice
  float GhostDistance(const AI& enemy, Vec3 hero) const;
  float GhostOpacity(float age) const;
  float GhostLungeAt(float age) const;

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Percent(RepeatShare))}; }
  void Describe(Fields& f) override;
};
