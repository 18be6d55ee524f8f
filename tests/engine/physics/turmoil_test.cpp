// Does what a game does to objects, in random order, and from handlers too. Nothing may be left behind.
#include "engine/core/random.hpp"
#include "engine/physics/joints.hpp"
#include "tests/engine/physics/physics_fixture.hpp"

namespace {
// All dice come from one stream with a fixed seed, handlers included, so an extra throw anywhere
// changes all that follows. The Refs in All turn null when their object is destroyed.
struct Turmoil : PhysicsTest {
  RandomStream Dice{7};
  std::vector<Ref<SceneObject>> All;

  Vec3 Somewhere() {
    return {float(Dice.Int(-40, 40)) / 10, float(Dice.Int(0, 40)) / 10, float(Dice.Int(-40, 40)) / 10};
  }
  // May be null even when All isn't empty, because objects destroyed during a frame keep their
  // place until the next one. Callers have to check.
  Ref<SceneObject> Any() { return All.empty() ? nullptr : All[size_t(Dice.Int(int(All.size())))]; }
  void Create();
  void Change(SceneObject& object);
};

struct Meddler : Component {  // when its object is touched, it sometimes changes a random one
  Turmoil* Of = nullptr;
  void Meddle() {
    // Change may destroy the very object whose handler is running, so nothing of this component
    // may be used after it.
    if (auto victim = Of->Any(); victim && Of->Dice.Int(4) == 0) Of->Change(*victim);
  }
  void OnTriggerEnter(Collider&) override { Meddle(); }
  void OnTriggerExit(Collider&) override { Meddle(); }
  void OnCollisionEnter(const Collision&) override { Meddle(); }
  void OnControllerHit(const ControllerHit&) override { Meddle(); }
};

void Turmoil::Create() {
  auto parent = All.empty() || Dice.Int(3) ? nullptr : Any();
  auto& object = scene->Create("thing", parent ? &parent->Tf() : nullptr);
  object.Tf().SetPosition(Somewhere());
  // Each branch adds a collider, a CharacterController being one too. Change relies on this and
  // uses the collider unchecked, so a new branch must add one as well.
  switch (Dice.Int(4)) {
    case 0: object.Add<BoxCollider>(); break;
    case 1: object.Add<SphereCollider>().SetRadius(0.3f); break;
    case 2: object.Add<CapsuleCollider>().SetTrigger(true); break;
    default: object.Add<CharacterController>().SetRadius(0.2f);
  }
  if (Dice.Int(2)) object.Add<RigidBody>().SetKinematic(Dice.Int(2) != 0);
  if (Dice.Int(4) == 0) object.Add<SliderJoint>();
  // The object isn't in All yet, so it can't be joined to itself. The other may have no body, and
  // the joint is then given null.
  if (Dice.Int(4) == 0)
    if (auto other = Any()) object.Add<BoneJoint>().SetConnectedTo(other->Find<RigidBody>());
  object.Add<Meddler>().Of = this;
  All.push_back(&object);
}

void Turmoil::Change(SceneObject& object) {
  auto collider = object.Find<Collider>();
  auto body = object.Find<RigidBody>();
  // May be null, or the object itself.
  auto other = Any();
  switch (Dice.Int(14)) {
    case 0: object.DestroyNow(); return;
    case 1: object.SetActive(!object.ActiveSelf()); return;
    case 2: collider->SetEnabled(!collider->Enabled()); return;
    case 3: collider->SetTrigger(!collider->IsTrigger()); return;
    case 4: object.SetLayer(Dice.Int(4), true); return;
    case 5: object.Tf().SetPosition(Somewhere()); return;
    // Gives 0, 0.5, 1, 1.5 or 2, so things of no size take part as well.
    case 6: object.Tf().SetLocalScale(Vec3::One * (float(Dice.Int(5)) / 2)); return;
    case 7:
      if (body)
        body->SetKinematic(!body->IsKinematic());
      else
        object.Add<RigidBody>();
      return;
    case 8:
      if (body) body->AddForce(Somewhere(), ForceMode::Impulse);
      return;
    case 9:
      if (body) body->Destroy();
      return;
    case 10:
      // Hanging an object under one of its own descendants would close a loop in the tree.
      if (other && !other->Tf().IsUnder(object.Tf())) object.Tf().SetParent(&other->Tf());
      return;
    case 11: object.Tf().SetParent(nullptr); return;
    case 12:
      if (other) Physics::IgnorePair(*collider, *other->Find<Collider>(), Dice.Int(2) != 0);
      return;
    default:
      if (auto walker = object.Find<CharacterController>()) walker->Move(Somewhere() * 0.1f);
  }
}
}  // namespace

TEST_F(Turmoil, LeavesNothingBehind) {
  Floor();
  std::vector<Ref<Collider>> found;
  for (int frame = 0; frame < 1500; ++frame) {
    // Clears what the last frame destroyed. It is done here, between steps, and not in Change,
    // which also runs inside handlers.
    std::erase(All, nullptr);
    if (All.size() < 60) Create();
    if (auto one = Any()) Change(*one);
    FrameLoop::Step();
    Physics::Overlap(Shape::Sphere(3), Somewhere(), found);
    // Whatever the handlers did during the step, a query must find no collider that is gone or not
    // running.
    for (auto& collider : found) ASSERT_TRUE(collider && collider->Running());
  }
  // Children die with their parents, so a Ref further on may have become null during this loop.
  for (auto& one : All)
    if (one) one->DestroyNow();
  Physics::Overlap(Shape::Box(Vec3::One * 1000), Vec3(), found);
  EXPECT_EQ(found.size(), 1u) << "the floor alone";
}
