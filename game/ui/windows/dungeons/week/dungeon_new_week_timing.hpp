// When and how the notice of a new week moves: unscaled seconds, units of the canvas, factors of size, degrees.
#pragma once
#include "engine/data/fields.hpp"
#include "engine/math/color.hpp"
#include "engine/tween/ease.hpp"

struct DungeonNewWeekTiming {
  Vec2 DesignSize{2400, 1080};  // on smaller canvases the notice shrinks
  float BandHeight = 460;
  float PassedTextAlpha = 0.18f;
  Color TimerColor{0.929f, 0.91f, 0.859f}, Gold{1, 0.875f, 0.592f};

  float DelayAfterWindowOpened = 0, DelayAfterMidnight = 0.5f;
  float DimAlpha = 0.78f, DimFadeIn = 0.25f;
  float BandIn = 0.4f;
  Ease BandInEase = Ease::OutQuart;

  // The old week ends
  int CountdownFromSeconds = 3;
  float OldRunDelay = 0.55f, OldHopStep = 0.26f, OldHopMove = 0.208f;
  Ease OldHopEase = Ease::InOutCubic;
  float MarkerHide = 0.15f, MarkerHideScale = 0.8f;
  float FlipDelay = 0.12f;
  float TimerPunchScale = 1.25f, TimerPunch = 0.12f;
  float StarsRollDelay = 0.05f, StarsRoll = 0.5f;
  Ease StarsRollEase = Ease::InQuad, StarsSpinEase = Ease::InOutQuad;

  // The tiles turn to other weeks
  float TilesFlipDelay = 0.1f;
  float SkippedFlipHalf = 0.1f, SkippedFlipStagger = 0.02f;
  float NewFlipHalf = 0.17f, NewFlipStagger = 0.045f;
  float FlipGap = 0.04f;
  float TitleDelay = 0.05f, TitleFromScale = 1.6f, TitleStamp = 0.35f, TitleOvershoot = 2;
  float RangeDelay = 0.2f, RangeRise = 12, RangeFadeIn = 0.3f;
  float TilesInDelay = 0.45f, TileIn = 0.2f, TileInStagger = 0.05f, TilesInPause = 0.15f;

  // The marker hops to today
  float MarkerDropDelay = 0.05f, MarkerDropScale = 1.3f, MarkerDrop = 0.2f, MarkerDropPause = 0.22f;
  float NewHopStep = 0.18f, NewHopMove = 0.15f;
  Ease NewHopEase = Ease::InOutCubic;
  float NewHopLift = 20, NewHopArc = 0.075f;
  float MarkerLandScale = 1.15f, MarkerLand = 0.25f, MarkerLandOvershoot = 3;
  float TodayFadeIn = 0.2f;
  float PulseDelay = 0.1f, PulseStagger = 0.06f, PulseScale = 1.07f, Pulse = 0.12f;

  // What is left of the week
  float DaysLeftDelay = 0.35f, DaysLeftRise = 10, DaysLeftFadeIn = 0.25f;
  float StopwatchTilt = 18, StopwatchWobble = 0.5f, StopwatchAmplitude = 1.2f, StopwatchPeriod = 0.35f;
  float BodyDelay = 0.2f, BodyRise = 18, BodyFadeIn = 0.3f;
  float ContinueDelay = 0.45f, ContinueFromScale = 0.6f, ContinuePop = 0.35f, ContinueOvershoot = 2;

  // The notice leaves
  float DimFadeOut = 0.3f, BandOut = 0.4f;
  Ease BandOutEase = Ease::InCubic;
  float CountdownPulseDelay = 0.35f, CountdownPulseScale = 1.15f, CountdownPulse = 0.16f;
  int CountdownPulses = 2;

  void Describe(Fields& f);
};
