/*
 * Checks that new notes get keys of 32 lowercase hex digits, that 50 of them fill the map, and
 * that a second line needs both a template and a word.
 */
#include "game/save/schema/map/map.hpp"

TEST(MapNotes, AreMadeUnderKeysOfTheirOwnUntilThereAreFifty) {
  auto map = Make<Map>("Map");
  MapNotes& notes = map->MapNotes;
  while (!notes.IsFull()) {
    MapNote& note = notes.Create();
    EXPECT_EQ(note.Key().size(), 32u);
    EXPECT_EQ(note.Key().find_first_not_of("0123456789abcdef"), std::string_view::npos);
  }
  EXPECT_EQ(notes.Count(), 50);

  // Create still gives a note when IsFull, so callers have to check the limit.
  MapNote& note = notes.Create();
  note.Template2 = "Beware";
  EXPECT_FALSE(note.HasSecondLine());
  note.Word2 = "Hydra";
  EXPECT_TRUE(note.HasSecondLine());
}
