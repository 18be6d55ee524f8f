#include "engine/core/table.hpp"

#include "engine/core/name.hpp"
#include "tests/engine/core/core_test_support.hpp"

namespace {
template <class T> std::string Order(const T& table) {
  std::string all;
  for (auto& [key, value] : table) all += std::string(key.Text()) + std::to_string(value) + " ";
  return all;
}
}  // namespace

TEST(Name, IsTheSameHoweverItWasMade) {
  constexpr Name literal = "movement";
  std::string text = "move";
  Name read(text + "ment");
  text.clear();
  EXPECT_EQ(literal, read);
  EXPECT_EQ(read.Text(), "movement");
  EXPECT_NE(literal, Name("Movement"));
  EXPECT_FALSE(Name() || Name(std::string()) || Name(""));
  EXPECT_LT(Name("attack"), Name("roll"));
}

TEST(Table, KeepsTheOrderInWhichEntriesCame) {
  Table<Name, int> table;
  for (Name key : {Name("c"), Name("a"), Name("b")}) table[key] = 1;
  EXPECT_FALSE(table.Add("a", 5));
  ++table["a"];
  EXPECT_EQ(Order(table), "c1 a2 b1 ");
  EXPECT_TRUE(table.Remove("c") && !table.Remove("c") && table.Add("c", 3));
  EXPECT_EQ(Order(table), "a2 b1 c3 ");
  auto copy = table;
  table.Clear();
  EXPECT_EQ(Order(copy), "a2 b1 c3 ");
  EXPECT_TRUE(table.IsEmpty() && !table.Find("a"));
}

TEST(Table, ASlotTableGivesTheLastFreedPlaceFirst) {
  SlotTable<Name, int> table;
  for (Name key : {Name("a"), Name("b"), Name("c"), Name("d")}) table[key] = 1;
  table.Remove("a");
  table.Remove("c");
  table["x"] = 2;
  EXPECT_EQ(Order(table), "b1 x2 d1 ");
  table["y"] = 3;
  table["z"] = 4;
  EXPECT_EQ(Order(table), "y3 b1 x2 d1 z4 ");
  table.Clear();
  table["m"] = 1;
  table["n"] = 2;
  EXPECT_EQ(Order(table), "m1 n2 ");
}

// Some entries' actions change the table while they run; what they captured must last until they return.
template <class T> class WalkedTable : public testing::Test {};
using BothKinds =
    testing::Types<Table<std::string, std::function<void()>>, SlotTable<std::string, std::function<void()>>>;
TYPED_TEST_SUITE(WalkedTable, BothKinds);
TYPED_TEST(WalkedTable, MayChangeMeanwhile) {
  TypeParam table;
  std::string calls;
  auto tell = [&](std::string who) {
    return [&calls, who = who + " a text that is too long for a short string"] { calls += who[0]; };
  };
  table["a"] = [&, told = tell("a")] {
    table.Remove("a");
    for (int i = 0; i < 20; ++i) table[std::to_string(i)] = tell("n");  // makes the table reallocate its list
    told();
  };
  table["b"] = tell("b");
  table["c"] = [&, told = tell("c")] {
    table.Remove("d");
    table.Clear();
    table["e"] = tell("e");
    told();
  };
  table["d"] = tell("d");
  for (auto& [key, act] : table) act();
  EXPECT_EQ(calls, "abc");
  EXPECT_EQ(table.Count(), 1);
  for (auto& [key, act] : table) act();
  EXPECT_EQ(calls, "abce");
}

TEST_F(Core, ATableForgetsItsDead) {
  Table<Ref<Thing>, int> seen;
  auto* first = new Thing;
  auto* second = new Sword;
  seen[first] = 1;
  seen[second] = 2;
  delete first;
  EXPECT_EQ(seen.Count(), 2);
  seen.Prune();
  EXPECT_EQ(seen.Count(), 1);
  EXPECT_EQ(*seen.Find(second), 2);
  delete second;
}
