// Trigger volumes of water, and of dry spots in it. They tell those who are inside.
#pragma once
#include "engine/math/vector.hpp"
#include "engine/scene/component.hpp"

// Its surface is at the height of its object.
class Water : public Component {
 public:
  void Roll(Vec3 position) const;  // a splash and its sound
  void Land(Vec3 position) const;

  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;

 private:
  void Splash(Vec3 position, std::string sound) const;
};

class WaterExcluder : public Component {
 public:
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;
};
