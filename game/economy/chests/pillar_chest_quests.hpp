// The two puzzles of pillar chests that are the end of a quest.
#pragma once
#include <vector>

#include "engine/math/curve.hpp"
#include "engine/scene/component.hpp"

class AchievementIdData;
class AudioEffect;
class ElementalPillar;
class Material;
class PillarLootChest;
class SavedFlag;

// When all elemental pillars glow, lines of energy light up and the chests open.
class PillarLootChestElemental : public Component {
 public:
  void OnCreated() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  bool DoAllGlow() const;
  Task<> OnPillarChanged();
  Task<> Celebrate();

  std::vector<Ref<ElementalPillar>> _elementalPillars;
  std::vector<Ref<PillarLootChest>> _pillarChests;
  Ptr<Material> _linesMaterial;  // its "_alpha" fades them in
  Curve _alphaCurve = Curve::Linear(0, 0, 1, 1);
  float _alphaDuration = 1;
  Ptr<AudioEffect> _sfx;
  Ref<Transform> _sfxPoint;
  Ptr<AchievementIdData> _achievement;
  bool _isCompleted = false;
};

// The chests open when the sun's ray has charged the gem.
class SunRaysReflectionLootChest : public Component {
 public:
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  Task<> OnGemCharged();

  std::vector<Ref<PillarLootChest>> _pillarChests;
  Ref<SavedFlag> _gemLock;
  Ptr<AchievementIdData> _achievement;
};
