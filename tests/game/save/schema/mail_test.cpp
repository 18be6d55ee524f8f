/*
 * Checks how the mailbox numbers its letters, when a letter asks for something, and how its lines
 * are ordered. Each test starts with a new box.
 */
#include "game/save/schema/mail/mail.hpp"

namespace {
struct Mailbox : testing::Test {
  Ptr<Mail> Box = Make<Mail>("Mail");
};
}  // namespace

TEST_F(Mailbox, NeverGivesANumberTwice) {
  auto& first = Box->Create("gift", DateTime(2024, 3, 5));
  EXPECT_EQ(first.Number, 1);
  EXPECT_EQ(first.Kind, "gift");
  EXPECT_EQ(first.CreatedAt, DateTime(2024, 3, 5));
  EXPECT_EQ(first.Id().size(), 32);
  EXPECT_FALSE(first.Id().contains('-'));
  EXPECT_EQ(Box->Create("gift", {}).Number, 2);
  Box->Letters.ClearItems();
  EXPECT_EQ(Box->Create("gift", {}).Number, 3);
  // The next number is one above both the last one given and the highest in the box, here 7.
  Box->Letters["old"].Number = 7;  // from a save whose LastNumber was lost
  EXPECT_EQ(Box->Create("gift", {}).Number, 8);
}

TEST_F(Mailbox, ShowsWhatIsLeftToDo) {
  auto& letter = Box->Create("dungeon", {});
  EXPECT_TRUE(letter.NeedsAttention() && !letter.IsClaimable() && !letter.IsDone());
  letter.Rewards.Append().Amount = 5;
  letter.Read = true;
  EXPECT_TRUE(!letter.NeedsAttention() && letter.IsClaimable() && !letter.IsDone());
  letter.Claimed = true;
  EXPECT_TRUE(letter.HasRewards() && !letter.IsClaimable() && letter.IsDone());
}

TEST_F(Mailbox, OrdersRowsByTheirNumbers) {
  auto& lines = Box->Create("gift", {}).Lines;
  // Numeric keys come first by value, so 2 precedes 10; the others follow in the order they were
  // created.
  for (auto* key : {"10", "x", "2", "2b"}) lines.Create(key);
  std::string order;
  for (auto& line : lines.Ordered()) order.append(line->Key()).append(" ");
  EXPECT_EQ(order, "2 10 x 2b ");
  EXPECT_EQ(lines.Append().Index(), 4);
}
