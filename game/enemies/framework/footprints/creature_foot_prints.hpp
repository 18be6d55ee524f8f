// Stamps the prints of all creatures, where the player can see them.
#pragma once
#include "game/props/footprints/foot_print_stamps.hpp"

class Camera;
class CreatureFootSteps;

// There is only one, which is destroyed with the hero's scene.
class CreatureFootPrints : public Component {
 public:
  static constexpr int Frames = int(CreatureFootShape::Talons) + 1;

  struct Counters {  // what became of the steps
    int Steps = 0, Printed = 0, Off = 0, Far = 0, NoGround = 0, NotPlaced = 0;
  };

  static void EnsureIn(Scene& scene);
  static Ref<CreatureFootPrints> Instance() { return _instance; }

  const Counters& Count() const { return _counters; }
  void ResetCounters() { _counters = {}; }
  void Clear();
  bool Stamp(const CreatureFootSteps& creature, const Transform& foot);

  void OnCreated() override;
  void OnFirstFrame() override;
  void OnLateFrame() override;

 private:
  bool InView(Vec3 foot) const;

  static inline Ref<CreatureFootPrints> _instance;
  std::optional<FootPrintStamps> _stamps;
  Counters _counters;
};
