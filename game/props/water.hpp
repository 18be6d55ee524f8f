// Trigger volumes of water, and of dry spots in it. An object inside may have a list of them (water_object.hpp),
// which the volumes update. Water lifts loose bodies, too.
#pragma once
#include <optional>
#include <vector>

#include "engine/math/bounds.hpp"
#include "engine/scene/component.hpp"

class IWaterExcludeObject;
class IWaterObject;
class RigidBody;

// Its surface is at the height of its object.
class Water : public Component {
 public:
  float Surface() const;
  void Roll(Vec3 position) const;  // a splash and its sound
  void Land(Vec3 position) const;

  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;
  void OnFixedStep() override;
  void OnDisabled() override;
  void Validate(Checker& check) const override;

 private:
  struct Wader {
    Ref<::Collider> Collider;
    std::vector<Ref<IWaterObject>> Objects;
    Ref<RigidBody> Body;
  };
  void Splash(Vec3 position, std::string sound) const;
  bool HasLeft(const Wader& wader) const;
  void FollowBody(Wader& wader);
  void LetGo(FunctionRef<bool(const Wader&)> which);

  std::vector<Wader> _waders;
  std::vector<Ref<Collider>> _volumes;
  std::vector<Bounds> _volumeBounds;
  std::optional<uint64_t> _checkedFrame;
};

class WaterExcluder : public Component {
 public:
  static bool KeepsDry(const IWaterExcludeObject& object);  // whether the object is in an active dry spot

  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;
  void Validate(Checker& check) const override;
};
