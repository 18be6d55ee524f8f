// The tyrant slayers: whoever hasn't hurt the hero yet is struck once more, by an accomplice whom he didn't see.
#pragma once
#include "engine/render/material.hpp"
#include "game/mechanics/effects/corpse_throw.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_mechanic.hpp"

class UM_TyrantSlayers_Conspiracy : public WeaponPower<class ConspiracyTracker> {
 public:
  static constexpr Name TooltipKey = "tyrantslayers-conspiracy", PopupTextKey = "tyrantslayers-conspiracy-popup";

  float RepeatShare = 0.6f;  // of what the hero deals to him in one frame
  float RepeatDelay = 0;     // seconds; 0 is the next frame

  Ptr<Material> GhostMaterial;  // without it the accomplice isn't seen
  Color GhostColor{0.02f, 0.015f, 0.035f, 0.85f}, GhostRimColor{0.5f, 0.45f, 0.65f, 1};
  Color GhostEmission{0.015f, 0.01f, 0.03f, 1};
  float GhostDuration = 0.5f, GhostHold = 0.15f;    // seconds in all, and before he fades
  float GhostLunge = 0.25f, GhostLungeTime = 0.1f;  // metres and seconds
  float GhostSecondPoseAfter = 0.1f;                // when he follows the hero's swing
  float GhostGap = 0.5f, GhostMaxDistance = 2.2f;   // metres from the body of his victim, and from its middle
  float HeroAtTheBack = 0.5f;                       // a cosine: from there on the hero has the back himself
  int MaxGhosts = 3;

  Color NumberColor{0.55f, 0.3f, 0.9f, 1};
  float NumberSideOffset = 1;  // metres
  ::CorpseThrow CorpseThrow;   // of those whom the accomplice kills

  Vec3 GhostSide(const AI& enemy, Vec3 hero) const;  // the level way from the enemy to the accomplice
  float GhostDistance(const AI& enemy, Vec3 hero) const;
  float GhostOpacity(float age) const;
  float GhostLungeAt(float age) const;

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Percent(RepeatShare))}; }
  void Describe(Fields& f) override;
};
