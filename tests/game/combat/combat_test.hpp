// Plain characters and props for the tests of fighting, and a function that sets fields which otherwise only files set.
#pragma once
#include "engine/data/data_reader.hpp"
#include "engine/physics/character_controller.hpp"
#include "engine/physics/rigid_body.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "game/animation/character_animator.hpp"
#include "game/combat/character/character_base.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/statuses/skin_effects.hpp"
#include "game/combat/weapons/weapon.hpp"
#include "game/core/transform_extensions.hpp"
#include "tests/game/support/game_test.hpp"

using NamedEntities = std::vector<std::pair<std::string_view, Entity*>>;

// Sets fields from JSON, as in `Configure(armour, R"({"resist": […]})")`. A reference is the name of one of `named`, of
// an object below `what`, or of an asset.
template <class T> T& Configure(T& what, std::string_view json, NamedEntities named = {}) {
  struct Finder final : References {
    // Looks among the given names first, then below the component's own object, and last among the
    // assets, where it waits for the load. Below the object, the first component of the wanted
    // type is taken, or the object itself if none fits. Given names are returned without a check
    // of their type.
    Entity* Find(std::string_view text, const TypeInfo& wanted, DataReader&) override {
      for (auto [name, entity] : Named)
        if (name == text) return entity;
      Transform* below = Root ? TransformExtensions::FindDeepChildD(*Root, text) : nullptr;
      if (!below) return Assets::Load<Asset>(text).WaitNow().Get();
      for (Component* part : below->Object().Components())
        if (wanted.Cast(part)) return part;
      return &below->Object();
    }
    void Check(std::string_view, const TypeInfo*, DataReader&) override {}
    void FillIn(void*, const FieldTable::Field&, const JsonNode&, DataReader&) override {}
    NamedEntities Named;
    Transform* Root = nullptr;
  } finder;
  finder.Named = std::move(named);
  // An asset has no transform, so its names skip the search below it.
  if constexpr (std::derived_from<T, Component>) finder.Root = &what.Tf();
  DataReader reader("test", &finder);
  using Base = std::conditional_t<std::derived_from<T, Component>, Component, Asset>;
  reader.ReadFields(static_cast<Base*>(&what), JsonDocument(json).Root(), what.DescribedFields());
  // A problem fails the calling test without ending it.
  EXPECT_EQ(reader.Problems, std::vector<std::string>());
  return what;
}

class CombatTest : public GameTest {
 public:
  template <class P = Health> static P& AddPool(SceneObject& object, int points) {
    P& pool = object.Add<P>();
    pool.SetMaxValue(points);
    pool.SetValue(points);
    return pool;
  }
  template <class P = Health> static P& Pool(int points) { return AddPool<P>(Create("pool"), points); }

  // A man without AI or gear, who faces +z and stays where he is put.
  template <class C = CharacterBase>
  static C& Man(Vec3 position = {}, int points = 100, std::string_view figure = "Hoplite") {
    SceneObject& object = Create("man");
    object.Tf().SetPosition(position);
    // The layer that the swings in the duel look for.
    object.SetLayer(Layers::Index("enemy-controller"));
    auto& controller = object.Add<CharacterController>();
    // Half the height, so the capsule's lower end lies at the man's origin: 0.9 - 1.8 / 2 = 0.
    controller.SetCenter({0, 0.9f, 0});
    controller.SetHeight(1.8f);
    controller.SetRadius(0.4f);
    AddPool(object, points);
    SceneObject& body = Clone(Load<Template>(figure)->Root(), Place::Under(object.Tf()));
    // Otherwise the clips could carry him away from his place.
    body.Find<Animator>()->AppliesRootMotion = false;
    body.Add<AnimatorEvents>();
    body.Add<DotParticlesTarget>();
    object.Add<CharacterAnimator>().Initialize();
    // Added last, when the controller, the health, the figure and its animator are all in place.
    return object.Add<C>();
  }

  template <class W> static W& Arm(CharacterBase& man, std::string_view item, HumanBone hand = HumanBone::RightHand) {
    const auto data = Load<WeaponData>(item);
    Transform& grip = man.Animator()->Animator().Bone(hand)->Tf();
    W& weapon = *Clone(data->Prefab().Load().WaitNow()->Root(), Place::Under(grip)).template Find<W>();
    // A kinematic body follows the hand instead of falling out of it.
    weapon.template Find<RigidBody>()->SetKinematic(true);
    weapon.Object().SetLayer(Layers::Index("enemy-weapon"), true);
    // As triggers the weapon's colliders report what they touch without pushing it. The pair with
    // the bearer's own controller is ignored, so that a swing doesn't meet the man who makes it.
    for (auto collider : weapon.template FindAllBelow<Collider>()) {
      collider->SetTrigger(true);
      Physics::IgnorePair(*collider, *man.Find<CharacterController>());
    }
    weapon.Initialize(data, man.Object(), nullptr);
    return weapon;
  }

  // Thin along z by default, so it blocks the way between men who stand along that axis.
  static BoxCollider& Wall(Vec3 center, Vec3 size = {4, 4, 0.2f}) {
    SceneObject& wall = Create("wall");
    wall.Tf().SetPosition(center);
    auto& box = wall.Add<BoxCollider>();
    box.SetSize(size);
    return box;
  }
  static DamageSource By(const Component& attacker) { return {&attacker.Object(), &attacker.Object()}; }
};

// For tests whose victim has to count as an enemy.
struct PlainEnemy : CharacterBase {
  bool IsEnemy() const override { return true; }
};
