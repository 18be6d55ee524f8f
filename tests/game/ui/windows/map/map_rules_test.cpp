// What the map calculates without a window: when a turn of the wheel stops zooming, the fog's mask, the words of notes.
#include "game/save/schema/hero/character_storage.hpp"
#include "game/ui/windows/map/layers/reveal_fog_job.hpp"
#include "game/ui/windows/map/notes/map_note_draft.hpp"
#include "game/ui/windows/map/zoom/map_wheel_wall.hpp"

namespace {
// At the wall between two ways of zooming, a stroke that is already running must stop, and only a
// new one may pass. Each case is a series of frames after the wall is reached.
TEST(MapWheelWall, LetsOnlyANewStrokeThrough) {
  // What the wheel turned in one frame and how long that frame took.
  struct Frame {
    float Amount;
    double Seconds = 1. / 60;
  };
  const struct {
    const char* What;
    std::vector<Frame> AtTheWall;
    // The short pause adds up to 0.12 s and still belongs to the old stroke; 0.3 s ends it. In the
    // last case 9 in 0.1 s is 90 a second, less than the 180 a second of 3 in a sixtieth, so a
    // large amount alone is no new push.
    bool Crosses;
  } cases[]{
      {"an even turn", {{3}, {3}, {3}, {3}, {3}, {3}}, false},
      {"a short pause", {{0, 0.04}, {0, 0.04}, {0, 0.04}, {3}}, false},
      {"a long pause", {{0, 0.3}, {3}}, true},
      {"a trackpad that glides out", {{2}, {1}, {0.5f}, {0.2f}, {0.1f}, {0.1f}}, false},
      {"a new push while it glides", {{2}, {1}, {0.5f}, {0.2f}, {0.2f}, {3}, {3}}, true},
      {"a twitch at the end of the glide", {{1}, {0.2f}, {0.02f}, {0.02f}, {0.02f}, {0.3f}, {0.3f}}, false},
      {"what a long frame has gathered", {{2}, {1}, {0.2f}, {0.2f}, {0.2f}, {9, 0.1}}, false},
  };
  for (auto& [what, atTheWall, crosses] : cases) {
    MapWheelWall wall;
    double time = 0;
    // Six frames away from the wall start the stroke, and none of them may be held up.
    for (int i = 0; i < 6; ++i) EXPECT_FALSE(wall.Stops(time += 1. / 60, 1. / 60, 3, false));
    bool crossed = false;
    for (auto [amount, seconds] : atTheWall)
      crossed |= !wall.Stops(time += seconds, seconds, amount, amount > 0) && amount > 0;
    EXPECT_EQ(crossed, crosses) << what;
  }
}

TEST(MapFogMask, IsClearedRoundEachCellAndNeverBeyondItsEdge) {
  RevealFogJob job;
  job.Frame = {.WorldAnchor = {30, 5, 0}, .LocalAnchor = {-60, 0}, .PPU = 10};
  job.FogTextureWidth = 8;
  job.FogTextureHeight = 6;
  job.ContentRectSize = {240, 180};  // 3 m a pixel, and the middle of the mask lies at (36, 0)
  // Far to the north-west of the mask. It clears just the nearest corner pixel, the first one of
  // the last row, and must not write outside.
  job.CellPositions = {{-20'000, 20'000}};
  // Clears the block of four columns and three rows, 12 m by 9 m.
  job.CellRects = {{{12, -1}, {14, 0}}};

  std::string seen;
  for (uint8_t pixel : job.Execute()) seen += pixel == RevealFogJob::Clear ? '.' : '#';
  EXPECT_EQ(seen,  // the southern row comes first
            "########"
            "##....##"
            "##....##"
            "##....##"
            "########"
            ".#######");
}

// Eight words are known to everyone. One more comes from an item received at some time but no
// longer held, the other from an item that is merely in the bag; each new word appears at the end.
TEST(MapNoteCatalog, TwoWordsAreKnownOnlyToAHeroWhoHasHadTheirItems) {
  const auto hero = Make<CharacterStorage>("hero");
  const auto items = [&] { return MapNoteCatalog::KnownWords(MapNoteWordCategory::Items, *hero); };
  EXPECT_EQ(items().size(), 8u);
  hero->Progress.EverReceivedItems["8c5111dc-a685-45c0-bf6e-5121324157a7"].State = true;
  EXPECT_EQ(items().back(), "Word-Item-TempleBell");
  hero->Inventory.Other["held"].DataGuid = *Guid::Parse("f1620ead-06e4-4524-a5f4-5807cbd2af42");
  EXPECT_EQ(items().back(), "Word-Item-SanctuaryKey");
}

// The draft opens at the first word that no longer exists and is valid only if there is none. An
// empty second word isn't a lost one, so the first case is done.
TEST(MapNoteDraft, BeginsAtAWordThatTheVocabularyHasLost) {
  using Slot = MapNoteDraft::Slot;
  const struct {
    std::string Word1, Word2;
    Slot Edited;
    MapNoteWordCategory Category;
  } cases[]{{"Word-Level-7", "", Slot::Done, MapNoteWordCategory::Level},
            {"Word-Level-x", "Word-Item-Gold", Slot::Word1, MapNoteWordCategory::World},
            {"Word-Enemy-Wasps", "Word-Item-Fleece", Slot::Word2, MapNoteWordCategory::Enemies}};
  for (auto& [word1, word2, edited, category] : cases) {
    const auto note = Make<MapNote>("note");
    note->Template1 = "Template-Here";
    note->Template2 = "Template-Need";
    note->Word1 = word1;
    note->Word2 = word2;
    const MapNoteDraft draft(*note);
    EXPECT_EQ(draft.Edited, edited) << word1;
    EXPECT_EQ(draft.Category, category) << word1;
    EXPECT_EQ(draft.IsValid(), edited == Slot::Done) << word1;
  }
}
}  // namespace
