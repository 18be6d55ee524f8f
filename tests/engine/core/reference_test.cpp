#include "tests/engine/core/core_test_support.hpp"

struct OnlyDeclared;
struct Holder {
  Ref<OnlyDeclared> Weak;
  Ptr<OnlyDeclared> Held;
};
TEST_F(Core, ReferencesToDeclaredClassesAreFields) {
  Holder a, b = a;
  std::vector<Holder> all(3, b);
  EXPECT_TRUE(!a.Weak && !a.Held && a.Weak == b.Weak && a.Held == nullptr && all.size() == 3);
}
struct OnlyDeclared : Shared {
  int X = 1;
};
TEST_F(Core, DeclaredClassesWorkOnceTheyAreKnown) {
  Holder h;
  h.Held = Make<OnlyDeclared>();
  h.Weak = h.Held;
  Ref<Entity> base = h.Weak;
  EXPECT_TRUE(base && h.Weak->X == 1 && base == h.Held);
}
// Stands for a reader of files, which fills fields whose class is only declared.
template <class T> inline char TypeKey;
static std::map<const void*, void (*)(Entity*, void*)> fillers;
template <class T> void Fill(Ref<T>& field, Entity* with) { fillers.at (&TypeKey<T>)(with, &field); }
struct LaterKnown;
struct Trap {
  Ref<LaterKnown> Target;
  void Read(Entity* e) { Fill(Target, e); }
};
struct LaterKnown : Thing {
  int Y = 7;
};
TEST_F(Core, AFieldOfADeclaredClassCanBeFilled) {
  fillers[&TypeKey<LaterKnown>] = [](Entity* e, void* field) {
    *static_cast<Ref<LaterKnown>*>(field) = As<LaterKnown>(e);
  };
  auto* k = new LaterKnown;
  Trap t;
  t.Read(k);
  EXPECT_TRUE(t.Target->Y == 7);
  delete k;
}
TEST_F(Core, ReferencesCompareByIdentityAlsoWhenDead) {
  auto* a = new Thing;
  auto* b = new Thing;
  std::vector<Ref<Thing>> all{a, b};
  Ref<Thing> ra = a;
  delete a;
  delete b;
  EXPECT_TRUE(all[0] != all[1] && std::erase(all, ra) == 1 && all.size() == 1);
  EXPECT_TRUE(ra == nullptr && ra != Ref<Thing>() && Ref<Thing>() == nullptr);
}
TEST_F(Core, ADeadReferenceKeepsItsIdWhenConverted) {
  auto* s = new Sword;
  Ref<Sword> r = s;
  Ref<Entity> before = r;
  delete s;
  Ref<Entity> after = r;
  EXPECT_TRUE(after.Id() == s->Id() && after == before && !after);
}
TEST_F(Core, ReferencesTakeNullptr) {
  auto* a = new Thing;
  Ref<Thing> r = a;
  r = nullptr;
  Ptr<Offer> p = nullptr;
  EXPECT_TRUE(r == nullptr && nullptr == r && p == nullptr);
  delete a;
}
TEST_F(Core, InterfacesCanBeReferredTo) {
  auto* s = new Sword;
  IDamager* bare = s;
  Ref<IDamager> i = bare;
  EXPECT_TRUE(i->Power() == 3 && i.Id() == s->Id() && i.As<Thing>() == Ref<Thing>(s));
  EXPECT_TRUE(!i.As<IHealer>() && !i.As<Offer>());
  delete s;
  EXPECT_TRUE(!i && Throws<DeadObject>([&] { i->Power(); }));
  struct Loose : IDamager {
    int Power() override { return 0; }
  } loose;
  bare = &loose;
  EXPECT_TRUE(Throws<std::bad_cast>([&] { Ref<IDamager> r = bare; }));
}
struct Left : IDamager {
  int L = 1;
  int Power() override { return L; }
};
struct Right : IDamager {
  int R = 2;
  int Power() override { return R; }
};
struct Both : Thing, Left, Right {};  // the class has the same interface twice
TEST_F(Core, CastsRememberWhereTheyStarted) {
  auto* b = new Both;
  IDamager *l = static_cast<Left*>(b), *r = static_cast<Right*>(b);
  Thing* t = b;
  for (int i = 0; i < 2; ++i)
    EXPECT_TRUE(As<Thing>(l) == b && As<Thing>(r) == b && As<Both>(r) == b && !As<IDamager>(t));
  delete b;
}
