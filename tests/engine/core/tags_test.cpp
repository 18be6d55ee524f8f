#include "tests/engine/core/core_test_support.hpp"

enum class Blow { Light, Heavy };
struct HitInfo {
  int Force;
  std::string By;
};
struct FatalTag : Shared {
  int Cause = 3;
};
struct FallTag : FatalTag, IHealer {
  int Heal() override { return 5; }
};
TEST_F(Core, TagsAreFoundByType) {
  auto* s = new Sword;
  Tags tags;
  tags.Add(nullptr);
  tags.Add(Blow::Heavy);
  tags.Add(HitInfo{4, "someone"});
  tags.Add(Make<FallTag>());
  tags.Add(s);
  for (int i = 0; i < 2; ++i) {
    EXPECT_TRUE(tags.Has(Blow::Heavy) && !tags.Has(Blow::Light) && !tags.Has<int>());
    EXPECT_TRUE(tags.Get<HitInfo>()->Force == 4 && tags.Get<HitInfo>()->By == "someone");
    EXPECT_TRUE(tags.Get<FatalTag>()->Cause == 3 && tags.Get<IHealer>()->Heal() == 5 && !tags.Has<Offer>());
    EXPECT_TRUE(tags.Get<IDamager>() == s && tags.Get<Thing>() == s);
  }
  delete s;
  EXPECT_TRUE(!tags.Has<IDamager>() && tags.Has<FallTag>());
}
TEST_F(Core, AnyHoldsSharedObjectsOnly) {
  auto o = Make<Offer>();
  IDamager* bare = o.Get();
  Any any = bare, weak = Ref<Offer>(o), copy = any;
  o = nullptr;
  EXPECT_TRUE(any.As<Offer>() && copy.As<IDamager>() == bare);
  any = copy = weak = nullptr;
  Frames();
  EXPECT_TRUE(!any.As<Offer>() && Offer::Live == 0);
}
