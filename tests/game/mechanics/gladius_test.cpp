// The gladius and the pugio, worn together: a hit with them calls an eagle, and the hero is stronger in its circle.
#include "game/mechanics/powers/gladius/falling_standard.hpp"
#include "game/player/stats/player_stats.hpp"
#include "tests/game/mechanics/power_test.hpp"

namespace {
// CallTheEagle arms both hands and lands one light attack on a statue, which leaves the hero
// standing in the circle. The tests then move him, wait or disarm him, and read the effect from
// his damage scalers and from what a fixed hit costs him.
class GladiusAndPugio : public PowerTest {
 protected:
  void CallTheEagle() {
    Wear("Item-Gladius");
    Hero().Equipment().LeftArm().Equip(Give("Item-Pugio"));
    Step(0.3);
    Statue("Enemy-SatyrBrute", {0, 0, 1.8f});
    Swing(LightAttack);
  }
  // Counts every scaler on the hero, so it speaks for the eagle only while nothing else adds one.
  static bool IsStrengthened() { return Hero().Stats().DamageDealtScaler.Count() > 0; }
  static int LostBy(int damage) {
    // Starting from full life makes the result the loss of this one hit.
    Hero().Health()->Restore();
    SceneObject& fire = Create("fire");
    Hero().Health()->TakeDamage(damage, {&fire, &fire}, {DamageType::Fire});
    return Hero().Health()->MaxValue() - Hero().Health()->Value();
  }
};

TEST_F(GladiusAndPugio, AreStrongerInTheCircleOfTheirEagle) {
  const int usual = LostBy(50);
  CallTheEagle();
  ASSERT_TRUE(IsStrengthened());
  EXPECT_EQ(LostBy(50), RoundToInt(0.7f * float(usual)));

  const Vec3 eagle = Position();
  struct Case {
    Vec3 Way;
    bool IsInside;
  };
  // The order of the cases matters. At 5.3 he is still inside when he comes from the middle, but
  // outside when he comes back from 5.7, and he must go in to 4.8 to count again. The edge for
  // leaving thus lies farther out than the one for entering.
  for (const auto& [way, isInside] :
       {Case{{5.3f, 0, 0}, true}, Case{{5.7f, 0, 0}, false}, Case{{5.3f, 0, 0}, false}, Case{{4.8f, 0, 0}, true}}) {
    Hero().Tf().SetPosition(eagle + way);
    Step(0.3);
    EXPECT_EQ(IsStrengthened(), isInside) << way.X;
  }
  Step(8);
  EXPECT_FALSE(IsStrengthened()) << "it has gone";
  EXPECT_EQ(LostBy(50), usual);
}

TEST_F(GladiusAndPugio, TakeTheEagleWithThem) {
  CallTheEagle();
  const Ref<FallingStandard> eagle = Scenes::FindAll<FallingStandard>().front();
  ASSERT_TRUE(eagle->HasLanded());
  // Taking off one of the two is enough to end it.
  Hero().Equipment().LeftArm().Equip(nullptr);
  Step(0.1);
  EXPECT_FALSE(eagle);
  EXPECT_FALSE(IsStrengthened());
}
}  // namespace
