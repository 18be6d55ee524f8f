// The Rogue's nodes for sneaking, and the rules of it.
#pragma once
#include "engine/math/vector.hpp"
#include "game/masteries/rogue/rogue_nodes.hpp"

class RogueMastery_Crouch : public RogueMasterySkillData {
 public:
  float NoticeScale() const { return AtCurrentLevel(_noticeScale, 1.f); }  // of the range at which enemies notice him
  float SpeedScale() const { return AtCurrentLevel(_speedScale, 1.f); }    // in cover
  float UnawareEnemyRange() const { return AtCurrentLevel(_unawareEnemyRange); }
  // Goes through RearLimit like RearNoticeRangeAt, so that the rules of play and the skill text
  // agree on when there is no limit.
  float RearNoticeRange() const { return RearLimit(AtCurrentLevel(_rearNoticeRange)); }
  float AmbushDamageScale() const { return AtCurrentLevel(_ambushDamageScale, 1.f); }

  float NoticeScaleAt(int level) const { return AtLevel(_noticeScale, level); }
  float SpeedScaleAt(int level) const { return AtLevel(_speedScale, level); }
  float UnawareEnemyRangeAt(int level) const { return AtLevel(_unawareEnemyRange, level); }
  float RearNoticeRangeAt(int level) const { return RearLimit(AtLevel(_rearNoticeRange, level)); }
  float AmbushDamageScaleAt(int level) const { return AtLevel(_ambushDamageScale, level); }

  // Zero or less means no limit: 0 gives Infinity, 4 stays 4.
  static float RearLimit(float rearNoticeRange) { return rearNoticeRange > 0 ? rearNoticeRange : Infinity; }
  // An ambush can't lower the damage: for an unaware enemy, a learned scale of 0.8 gives 1 and 1.5
  // stays 1.5.
  static float AmbushScale(bool learned, bool unaware, float scale) {
    return learned && unaware ? std::max(scale, 1.f) : 1;
  }
  // `held` outweighs both `hunted` and the lack of an unaware enemy near by, but not sprinting or
  // an unlearned node.
  static bool Crouches(bool learned, bool sprinting, bool hunted, bool unawareEnemyNear, bool held = false) {
    return learned && !sprinting && (held || (unawareEnemyNear && !hunted));
  }
  static bool IsBeingFinished(bool fatalHitTag, bool paired) { return fatalHitTag || paired; }
  static bool HoldsThroughFinisher(bool crouching, bool executing, bool silentKillHushing) {
    return crouching && (executing || silentKillHushing);
  }
  static bool KeepsCrouched(bool inSight, bool withinUnawareRange, bool withinNoticeReach) {
    return withinNoticeReach || (inSight && withinUnawareRange);
  }
  // True just where the result of KeepsCrouched depends on `inSight`, so the sight test can be
  // skipped elsewhere. With an unaware range of 10 and a reach of 6, sight matters at 8, but not
  // at 5 or 12.
  static bool NeedsSight(bool withinUnawareRange, bool withinNoticeReach) {
    return withinUnawareRange && !withinNoticeReach;
  }
  static float NoticeReach(float noticeRange, float margin) { return noticeRange + margin; }
  // The larger of ground distance and height difference: (3, 2, 4) gives 5 and (3, -7, 4) gives 7.
  // A limit on it describes an upright cylinder, not a sphere.
  static float FlatDistanceOrHeight(Vec3 offset) { return std::max(Length(Flat(offset)), std::abs(offset.Y)); }
  static float ArrowReach(float unawareEnemyRange, float noticeReach) {
    return std::max(unawareEnemyRange, noticeReach);
  }
  static bool PointsAt(bool crouching, bool hunts, float distance, float unawareEnemyRange) {
    return crouching && distance <= unawareEnemyRange && !hunts;
  }
  static float SpeedScaleIn(bool inCover, float coverSpeedScale) { return inCover ? coverSpeedScale : 1; }
  // Cover silences only crouched steps; when he stands, the volume is 1 even in cover.
  static float StepVolume(bool crouching, bool inCover, float quietVolume) {
    return !crouching ? 1 : inCover ? 0 : quietVolume;
  }

  // The notice table alone sets the number of levels; the lengths of the other four don't count.
  int MaxLevel() const override { return int(_noticeScale.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _noticeScale, _speedScale, _unawareEnemyRange, _rearNoticeRange, _ambushDamageScale;
};

// While the hero crouches in cover, enemies only notice him from near by.
class RogueMastery_HidingSpot : public RogueMasterySkillData {
 public:
  float NoticeRange() const { return AtCurrentLevel(_noticeRange, Infinity); }
  float NoticeRangeAt(int level) const { return AtLevel(_noticeRange, level); }
  float RustleVolumeAt(int level) const { return AtLevel(_rustleVolume, level); }
  float RustleVolumeWhen(bool crouching) const {
    return RustleVolume(IsActive(), crouching, RustleVolumeAt(CurrentLevel()));
  }

  static float RustleVolume(bool learned, bool crouching, float quietVolume) {
    return learned && crouching ? quietVolume : 1;
  }
  static bool Hides(bool learned, bool crouching, bool inCover) { return learned && crouching && inCover; }
  // The time at which the hero's cover ends: `grace` seconds after he leaves the spot, or at once when he stands up.
  static double CoverEndsAt(bool crouching, bool wasInSpot, bool inSpot, double now, double coverEndsAt, float grace) {
    // -Infinity lies before any `now`, so no grace is left over if he crouches again outside the
    // spot.
    if (!crouching) return -Infinity;
    if (inSpot) return Infinity;
    // Grace starts only in the call that sees him leave; later calls hand the old end back, so it
    // isn't pushed on. Leaving at 10 with a grace of 0.5 gives 10.5, and InCover turns false at
    // 10.5 sharp.
    return wasInSpot ? now + grace : coverEndsAt;
  }
  static bool InCover(double now, double coverEndsAt) { return now < coverEndsAt; }

  int MaxLevel() const override { return int(_noticeRange.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _noticeRange, _rustleVolume;
};
