/*
 * Checks how characters get their looks and how their poses are corrected, on the showcase man and
 * woman as the game spawns them. The tests change styles, skin, head target or animation, step the
 * game so that the change takes hold, and read the result from scene objects, materials and bones.
 * The last test freezes a posed character into a separate mesh copy and compares the two in world
 * space.
 */
#include "engine/animation/bone_bending.hpp"
#include "game/animation/appearance/accessory_manager.hpp"
#include "game/animation/appearance/extremity_manager.hpp"
#include "game/animation/corrections/animator_hip_correction.hpp"
#include "game/animation/corrections/simple_head_track.hpp"
#include "game/animation/hero_mesh_copy.hpp"
#include "tests/game/support/game_test.hpp"

namespace {
struct Appearance : GameTest {
  // Lists the children in order, each name followed by a space. With hiddenToo the inactive ones
  // are listed as well, which tells a style that was removed from one that is only switched off.
  static std::string StylesIn(const Transform& group, bool hiddenToo) {
    std::string names;
    for (const Transform* style : group.Children())
      if (hiddenToo || style->Object().ActiveSelf()) names += style->Object().Name + " ";
    return names;
  }
};

TEST_F(Appearance, ChangesOfOneFrameAllCountAlsoIfTheLookIsCompletedInIt) {
  SceneObject& man = Spawn("Showcase-Man");
  const Ref<AccessoryManager> kit = man.Find<AccessoryManager>();
  const Transform& group = *kit->Hair.HairGroup;
  Step(0.1);
  kit->ChangeHairStyle(HairType::Long);
  // Of two requests in one frame the later one wins, and the style asked for first must not stay
  // visible beside it.
  kit->ChangeHairStyle(HairType::ShavedMaleOnly);
  Step(0.1);
  EXPECT_EQ(StylesIn(group, false), "HairShavedMaleOnly Eyebrow02 ");
  EXPECT_EQ(kit->Hair.Hair.ActiveObject->Find<Renderer>()->Materials()[0]->AssetName(), "hair-shaved");

  kit->ChangeBeardStyle(BeardType::Full);
  kit->FinalizeCharacterNow();
  // The look was completed one line earlier, so this request changes nothing, while the beard
  // asked for just before completion is still there. Completion also removes the unused styles and
  // the managers themselves.
  kit->ChangeHairStyle(HairType::Long);
  Step(0.1);
  EXPECT_EQ(StylesIn(group, true), "HairShavedMaleOnly BeardFull Eyebrow02 ");
  EXPECT_FALSE(kit || man.Find<ExtremityManager>() || man.Find<EditorParentageManager>());
}

TEST_F(Appearance, AWomanKeepsToHerStylesAndIndicesToTheirLists) {
  AccessoryManager& kit = *Spawn("Showcase-Woman").Find<AccessoryManager>();
  for (int i = 0; i < 40; ++i) {
    kit.RandomizeCharacter();
    // A full beard is asked for after each random look and must be refused every time.
    kit.ChangeBeardStyle(BeardType::Full);
    ASSERT_EQ(kit.Hair.Beard.Type, BeardType::None);
    ASSERT_TRUE(kit.Hair.Hair.Type >= HairType::Long && kit.Hair.Hair.Type <= HairType::Shaggy);
  }
  kit.ChangeSkinTone(0);
  // The index 99 leaves the body in skin-wine-light, and so does tone 3 below. The calls log a
  // single error between them.
  kit.ChangeBeastMaterial(99);
  EXPECT_EQ(kit.Body.MeshRenderer->Materials()[0]->AssetName(), "skin-wine-light");
  kit.ChangeSkinTone(3);
  EXPECT_EQ(TakeErrors().size(), 1u);
  EXPECT_EQ(kit.Body.MeshRenderer->Materials()[0]->AssetName(), "skin-wine-light");
}

TEST_F(Appearance, TheHeadFollowsLessTheFurtherItsTargetIsToTheSide) {
  SimpleHeadTrack& head = *Spawn("Showcase-Man").Find<SimpleHeadTrack>();
  head.Target = &Create("target").Tf();
  for (const auto [degrees, weight] : {std::pair{0.f, 1.f}, {65.f, 0.5f}, {150.f, 0.f}}) {
    // The target circles at a distance of 20 and a height of 9. Straight ahead the head follows
    // fully, at 65 degrees by about half and at 150 not at all. The step after it gives the weight
    // time to settle.
    head.Target->SetPosition(Quat::Euler(0, degrees, 0) * Vec3{0, 9, 20});
    Step(1.5);
    EXPECT_NEAR(head.ActiveWeight(), weight, 0.07f) << degrees;
  }
}

TEST_F(Appearance, TheSpineTurnsAgainstHipsThatSwing) {
  // Returns the largest angle between the spine's world rotation and the upright one within 60
  // frames of walking. Each call spawns a man of its own, so the two runs share no pose.
  auto mostSwing = [](bool isCorrected) {
    Animator& animator = *Spawn("Showcase-Man").Find<Animator>();
    animator.Find<AnimatorHipCorrection>()->SetEnabled(isCorrected);
    animator.Play("Walk");
    Step(2);
    float most = 0;
    for (int i = 0; i < 60; ++i) {
      Step();
      most = std::max(most, Angle(BoneOf(animator, HumanBone::Spine)->Rotation(), Quat::Identity));
    }
    return most;
  };
  // If the spine swings by 10 degrees without the correction, it must stay below 8 with it.
  EXPECT_LT(mostSwing(true), mostSwing(false) * 0.8f);
}

TEST_F(Appearance, AMeshCopyStaysAsAndWhereHeStoodAndReusesItsParts) {
  SceneObject& woman = Spawn("Showcase-Woman", {3, 0, 1}, Quat::Euler(0, 70, 0));  // she is scaled
  woman.Find<Animator>()->Play("Fall");
  Step(0.2);
  const auto material = Load<Material>("hair-red");
  // Noted before the capture, because the woman is moved away afterwards and the copy has to keep
  // this place.
  const Vec3 vertex = woman.Find<SkinnedRenderer>()->VertexInWorld(200);
  HeroMeshCopy copy("copy");
  const Ref<SceneObject> root = copy.Capture(&woman, material);
  woman.Tf().SetPosition({});
  Step(0.2);
  const Ref<MeshRenderer> body = copy.Renderers()[0];
  EXPECT_LT(Distance(body->Tf().ToWorld(body->Shape()->Positions[200]), vertex), 0.001f);
  EXPECT_EQ(body->Materials(), MaterialList(3, material));
  EXPECT_EQ(copy.Renderers().size(), 5u) << "body, hair, eyebrows, clothes and paint; no hidden style";

  // This capture shows four renderers instead of five, and the body is the same object as before
  // rather than a new one.
  copy.Capture(&woman, material, "clothes");
  EXPECT_EQ(copy.Renderers()[0], body);
  EXPECT_EQ(root->FindAllBelow<MeshRenderer>().size(), 4u);
  // With its root gone the copy has no parts left to reuse and must build all five anew.
  root->DestroyNow();
  EXPECT_EQ(copy.Capture(&woman, material)->FindAllBelow<MeshRenderer>().size(), 5u);
}
}  // namespace
