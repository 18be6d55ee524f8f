#include "tests/engine/core/core_test_support.hpp"

TEST_F(Core, ASharedDiesWithItsLastPtr) {
  Ref<IDamager> weak;
  {
    auto o = Make<Offer>();
    std::vector<Ptr<IDamager>> all{o, o};
    weak = o;
    o = nullptr;
    EXPECT_TRUE(weak && all[0]->Power() > 10);
  }
  EXPECT_TRUE(!weak && Offer::Live == 1);
  Frames();
  EXPECT_TRUE(Offer::Live == 0);
}
TEST_F(Core, AnInterfacePointerBecomesAPtr) {
  auto o = Make<Offer>();
  IDamager* bare = o.Get();
  Ptr<IDamager> kept = bare;
  o = nullptr;
  EXPECT_TRUE(kept->Power() > 10 && kept == kept.As<Offer>() && !kept.As<IHealer>());
}
struct Node : Shared {
  std::vector<Ptr<Node>> Kids;
  std::string Key = "a key that is too long for a short string";
  Node(int depth, Event<Ptr<Node>>& made) {
    if (depth) Kids.push_back(Make<Node>(depth - 1, made));
    made.Raise(this);
  }
};
TEST_F(Core, AConstructorMayHandOutThis) {
  Event<Ptr<Node>> made;
  int seen = 0;
  Thing t;
  made.Add(&t, [&](Ptr<Node> n) { seen += n->Key.size() > 30; });
  auto n = Make<Node>(2, made);
  EXPECT_TRUE(seen == 3 && n && n->Kids[0]->Kids[0]->Key.size() > 30);
}
TEST_F(Core, AHandlerMayDropTheLastPtrToTheRaiser) {
  auto* t = new Thing;
  auto o = Make<Offer>();
  Offer* raw = o.Get();
  o->Sold.Add(t, [&] { o = nullptr; });
  o->Sold.Add(t, [&] { t->Hp = 1; });
  o->Sell();
  EXPECT_TRUE(!o && t->Hp == 1 && raw->Sales == 1 && Offer::Live == 1);
  delete t;
}
struct Sale : Offer {
  static inline std::vector<Ptr<Sale>> Done;
  Task<> Run() {
    co_await Wait::NextFrame();
    Done.push_back(this);
  }
};
TEST_F(Core, APtrTakenAfterDeathReadsNoneButIsSafe) {
  Make<Sale>()->Run().Detach();
  Frames(3);
  EXPECT_TRUE(Sale::Done.size() == 1 && !Sale::Done[0] && Offer::Live == 1);
  EXPECT_TRUE(Throws<DeadObject>([] { Sale::Done[0]->Sales = 1; }));
  Sale::Done.clear();
  Frames();
  EXPECT_TRUE(Offer::Live == 0);
}
TEST_F(Core, APtrReadsNoneOnceItsObjectIsDestroyed) {  // an asset is destroyed while others still refer to it
  auto o = Make<Offer>();
  Ptr<IDamager> other = o;
  delete o.Get();
  Frames(2);
  EXPECT_TRUE(!o && other == nullptr && Offer::Live == 1);
  o = nullptr;
  other = nullptr;
  Frames();
  EXPECT_TRUE(Offer::Live == 0);
}
