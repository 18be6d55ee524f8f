// Where the causeway's blocks lie, and where a block must be so that it sinks.
#include "game/dungeons/causeway/hewn_cave_causeway.hpp"
#include "game/dungeons/causeway/hewn_cave_causeway_bay.hpp"
#include "game/world/pulling/movable_crate_intractable.hpp"
#include "tests/game/dungeons/placed_block.hpp"
#include "tests/game/dungeons/played_stage.hpp"

namespace {
struct HewnCausewayTest : DungeonTest {
  void SetUp() override {
    DungeonTest::SetUp();
    // The stage is entered before the trial is cloned, so that the pieces find a visit under way
    // when they are initialized.
    Played.Enter();
    Trial = &Clone(Load<Template>("Trial-Causeway")->Root(), {},
                   [this](SceneObject& copy) { Initialize(copy, PlaceBlock()); });
    Causeway = Trial->FindBelow<HewnCaveCauseway>();
    Step(0.2);
  }
  // Looks the block up by the name that the causeway asks for next. The answer changes once a
  // block has sunk, so a test has to ask again for each bay. A block of that name must exist.
  MovableCrateIntractable& NextBlock() const {
    const auto blocks = Trial->FindAllBelow<MovableCrateIntractable>();
    return **std::ranges::find(blocks, Causeway->NextBlock(), [](auto& block) { return block->Object().Name; });
  }

  PlayedStage Played;
  Ref<SceneObject> Trial;
  Ref<HewnCaveCauseway> Causeway;
};
}  // namespace

TEST_F(HewnCausewayTest, StandsAsItsRulesHaveIt) {
  using Rules = HewnCaveCausewayPuzzle;
  for (bool isHard : {false, true}) {
    const auto& blocks = isHard ? Causeway->HardBlocks() : Causeway->EasyBlocks();
    for (size_t i = 0; i < blocks.size(); ++i) {
      const CrateCell cell = Rules::SpotsFor(isHard)[i];
      // A block's middle lies on a grid line in x and in the middle of a cell in z. Cell X 1, Z 2,
      // for example, gives 2 cells in x and 2.5 cells in z.
      const Vec3 middle{float(cell.X + 1) * Rules::Cell, 0, (float(cell.Z) + 0.5f) * Rules::Cell};
      EXPECT_LT(Length(Flat(blocks[i]->Tf().LocalPosition() - middle)), 0.01f) << i;
    }
  }
  for (int i = 0; i < Rules::Bays; ++i)
    EXPECT_LT(Distance(Causeway->Bays()[size_t(i)]->Seat().Position(), {Rules::LaneCentreX(), 0, Rules::BayCentreZ(i)}),
              0.01f);
}

TEST_F(HewnCausewayTest, TakesABlockThatIsBeforeTheOpenBay) {
  constexpr float BankZ = 10;
  struct Case {
    float X, Z;  // from the middle of the bank's edge
    bool Sinks;
  };
  const Case cases[] = {{0, -0.7f, false}, {1.5f, 0, false}, {0, 2.6f, false}, {1.3f, -0.5f, true}, {0, 1.8f, false},
                        {0, 2, true},      {0, 4.3f, false}, {0, 7.6f, false}, {0, 4.5f, true}};
  for (int filled = 0; const Case& one : cases) {
    MovableCrateIntractable& block = NextBlock();
    // A block that does not sink is put back here, so that the next case moves it from its usual
    // place.
    const Pose start{block.Tf().Position(), block.Tf().Rotation()};
    block.Tf().SetPosition({one.X, 0, BankZ + one.Z});
    // The causeway decides within this short step and disables the block that it takes. The longer
    // step below lets the sinking end before the next case.
    Step(0.05);
    EXPECT_EQ(!block.Enabled(), one.Sinks) << one.X << ", " << one.Z << " with " << filled;
    filled += one.Sinks;
    Step(1);
    if (!one.Sinks) block.Tf().SetPose(start.Position, start.Rotation);
  }
  EXPECT_FALSE(Causeway->HasTask());
}

// A block that has fallen too low returns to its start, unless another block is in the way there;
// then it is put down more than 2 units off.
TEST_F(HewnCausewayTest, PutsNoLostBlockOntoAnother) {
  MovableCrateIntractable& lost = NextBlock();
  const auto blocks = Trial->FindAllBelow<MovableCrateIntractable>();
  const auto& other = **std::ranges::find_if(blocks, [&](auto& block) { return block.Get() != &lost; });
  const Vec3 start = lost.Tf().Position(), otherStart = other.Tf().Position();
  // Drops the block below the floor again at each call and returns how far from its start it has
  // come back, leaving height out.
  auto strayed = [&] {
    lost.Tf().SetPosition({8, -2, 12});
    Step(0.05);
    return Length(Flat(lost.Tf().Position() - start));
  };
  EXPECT_LT(strayed(), 0.1f);
  // Half a unit beside the start is near enough to block it, so the lost one must find another
  // place.
  other.Tf().SetPosition(start + Vec3{0.5f, 0, 0});
  EXPECT_GT(strayed(), 2);
  other.Tf().SetPosition(otherStart);
  EXPECT_LT(strayed(), 0.1f);
}
