/*
 * Checks the label as the rest of the interface uses it: set its text, size and look, step a
 * frame, and read its glyphs, mesh or measurements. Changes are gathered until the frame is
 * stepped or something asks for the layout. Further tests go from the screen to links and carets
 * and back, and through a change of language, which brings both new text and a new font.
 */
#include "engine/text/ui_text.hpp"

#include "engine/localisation/loc_asset.hpp"
#include "engine/text/right_to_left.hpp"
#include "tests/allocations.hpp"
#include "tests/engine/ui/ui_test_support.hpp"
#include "tests/support/content_excerpt.hpp"

namespace {
// The label is 300 wide and 200 high, from (100, 100) on the screen, so its upper left corner is
// at (100, 300).
struct UiTextTest : UiTest {
  UiText& Label = Make<UiText>("Label", canvas.Area(), {100, 100}, {300, 200});
  UiTextTest() {
    Label.SetSize(20);
    Label.SetFont(WithFallbacks());
  }
  static Ptr<Font> WithFallbacks() {
    static auto& font = *new Ptr<Font>([] {
      auto made = Font::Open("content/fonts/Lato-Regular.ttf");
      for (const char* file : {"NotoSansArabic-Regular.ttf", "NotoSansSC-Common.otf"})
        made->Fallbacks.push_back(Font::Open(std::string("content/fonts/") + file));
      return made;
    }());
    return font;
  }
};

TEST_F(UiTextTest, EqualTextCostsNothing) {
  int changes = 0;
  // Changed tells of any label, so others are left out of the count.
  UiText::Changed.Add(&Label, [&](UiText&, UiText& text) { changes += &text == &Label; });
  Label.SetText("42 / 50");
  FrameLoop::Step();
  EXPECT_EQ(changes, 1);
  // Counted after the first frame, which pays for the mesh and the layout. From here on, a
  // thousand equal texts must add nothing to the three counts.
  const auto meshes = LayoutPass::Meshes, layouts = LayoutPass::Layouts;
  const long allocations = Allocations();
  for (int i = 0; i < 1000; ++i) {
    Label.SetText("42 / 50");
    FrameLoop::Step();
  }
  EXPECT_EQ(Allocations(), allocations);
  EXPECT_EQ(LayoutPass::Meshes, meshes);
  EXPECT_EQ(LayoutPass::Layouts, layouts);
  Label.SetText("43 / 50");
  FrameLoop::Step();
  EXPECT_EQ(changes, 2);
}

TEST_F(UiTextTest, TakesTheHeightThatItAskedFor) {
  for (const char* text :
       {"Sing, O <b>goddess</b>, the <size=140%>anger</size> of <color=red>Achilles</color> son of Peleus",
        "勇士必须找到<color=red>神殿</color>，然后返回。勇士必须找到神殿，然后返回。",
        "السيف يصد <b>45%</b> من الضرر، ثم يعود إلى المعبد القديم في الجبل"})
    for (float width : {90.f, 150.f, 299.5f}) {
      Label.SetText(text);
      const Vec2 wanted = Label.Preferred(width);
      EXPECT_LE(wanted.X, width + 0.01f);
      // The space at the end hangs over the line and must not open another, even when the last
      // line is full.
      EXPECT_EQ(Label.Preferred(std::string(text) + " ", width).Y, wanted.Y) << "measured without changing the label";
      // Exactly the height that was asked for must keep size 20, and one unit less must shrink it.
      // Together they show that measuring and fitting agree on where lines break.
      Label.Area().SetSize({width, wanted.Y});
      Label.SetSizeRange(10, 20);  // the full size just fits
      EXPECT_GT(Label.Bounds().Height(), wanted.Y * 0.5f);
      EXPECT_NEAR(Label.UsedSize(), 20, 0.01f) << text << width;
      Label.Area().SetSize({width, wanted.Y - 1});
      // Asks for the glyphs so that the text is laid out at the new height before UsedSize is
      // read.
      Label.Glyphs();
      EXPECT_LT(Label.UsedSize(), 20);
      Label.SetSizeRange(0, 0);
    }
}

TEST_F(UiTextTest, RightToLeftTextStaysLogical) {
  Label.SetText("نعم <color=red>45%</color>");
  Label.SetRightToLeft(true);
  Label.SetAlign(TextAlign::Right);
  EXPECT_EQ(Label.PlainText(), "نعم 45%");
  auto glyphs = Label.Glyphs();
  // Glyphs come in reading order, not in the order seen, so the first is the rightmost.
  EXPECT_GT(glyphs.front().Corners[0].X, glyphs.back().Corners[0].X) << "what is read first stands at the right";
  // The edge is the label's width; the 3 allow for the empty space beside a letter's shape.
  EXPECT_NEAR(Label.Bounds().Max.X, 300, 3);
  Label.SetAlign(TextAlign::Left);
  EXPECT_NEAR(Label.Bounds().Min.X, 0, 3);
}

TEST_F(UiTextTest, CodeMayMoveAndTintCharacters) {
  Label.SetTint(Color::White.WithAlpha(0));
  Label.SetText("<b>a b</b>");
  auto glyphs = Label.Glyphs();
  ASSERT_EQ(glyphs.size(), 3u);
  EXPECT_TRUE(glyphs[0].Visible);
  // The space has a glyph, so that indices match characters, but it is not drawn. That is why the
  // mesh below has 8 vertices, 4 for each letter, and the b begins at vertex 4.
  EXPECT_FALSE(glyphs[1].Visible);
  EXPECT_EQ(glyphs[2].Tints[0].A, 0);
  for (auto& tint : glyphs[2].Tints) tint.A = 51;
  for (auto& corner : glyphs[2].Corners) corner.Y += 10;
  // The glyphs are the label's own, changed in place; this call brings the changes into the mesh
  // at the next step.
  Label.ShowGlyphs();
  FrameLoop::Step();
  ASSERT_EQ(Label.Mesh().Vertices.size(), 8u);
  EXPECT_EQ(Label.Mesh().Vertices[4].Tint.A, 51);
  EXPECT_EQ(Label.Mesh().Vertices[4].Position.Y, glyphs[2].Corners[0].Y);
  Label.SetTint(Color::White);
  FrameLoop::Step();
  // A new tint goes over the characters again and replaces the 51 set by hand.
  EXPECT_EQ(Label.Mesh().Vertices[4].Tint.A, 255);
}

TEST_F(UiTextTest, LinksAndCaretsAreFoundByTheirPlace) {
  Label.SetText("by <link=\"site\"><u>Name</u></link>, thanks");
  Label.SetPlace(TextPlace::Top);
  const Vec2 corner{100, 300};  // of the label on the screen
  // Looks 10 below the top edge, within the first line. The tests find x by measuring the text up
  // to a letter, so they don't depend on the font's widths.
  auto linkAt = [&](float x) { return Label.LinkAt(corner + Vec2{x, -10}); };
  EXPECT_EQ(linkAt(5), std::nullopt);
  EXPECT_EQ(linkAt(Label.Preferred("by Na").X), "site");
  EXPECT_EQ(linkAt(Label.Preferred("by Name, t").X), std::nullopt);
  EXPECT_EQ(Label.LinkAt(corner + Vec2{Label.Preferred("by Na").X, -80}), std::nullopt);

  Label.SetTags(false);
  for (const char* text : {"a<b>é\nx", "one two three four five six seven eight nine ten", "", "نعم ab"}) {
    Label.SetText(text);
    for (size_t byte = 0; byte <= Label.Text().size(); ++byte)
      if (byte == Label.Text().size() || (Label.Text()[byte] & 0xC0) != 0x80)
        EXPECT_NEAR(Distance(Label.CaretAt(Label.ByteAt(Label.CaretAt(byte))), Label.CaretAt(byte)), 0, 0.01f)
            << text << byte;
  }
}

TEST_F(UiTextTest, FollowsTheLanguageWithItsTextAndFont) {
  Localisation::Load("content/strings");
  const ContentExcerpt content{"fonts"};
  for (auto& problem : content.Problems) ADD_FAILURE() << problem;
  const LocAsset<Font> font{{"Fonts", "font"}};
  // Subscribing calls the setter at once, as the checks before any Select show, and again when the
  // language changes.
  const auto used = font.Subscribe(&Label, &UiText::SetFont);
  EXPECT_EQ(Label.UsedFont()->Address(), "Fonts/Text");
  const auto shown = LocString("Master", "yes").Subscribe(&Label, &UiText::SetText);
  EXPECT_EQ(Label.Text(), "Yes");
  Localisation::Select(*Localisation::Find("ar"));
  EXPECT_EQ(Label.Text(), "نعم");
  EXPECT_EQ(Label.UsedFont()->Address(), "Fonts/Arabic");
  // Loads the font of another language without selecting it.
  EXPECT_EQ(font.Load(*Localisation::Find("zh")).Result()->Address(), "Fonts/Chinese");
  Localisation::Select(*Localisation::Find("en"));
  // The label lets go of its font before the assets are dropped.
  Label.SetFont(nullptr);
  Assets::DropAll();
}

TEST(RightToLeftTest, KnowsItsLetters) {
  EXPECT_TRUE(RightToLeft::HasLetters("Zeus زيوس"));
  EXPECT_FALSE(RightToLeft::HasLetters("Zeus 45%"));
  // Farsi writes kaf and yeh with characters of their own, so two of the four letters change.
  EXPECT_EQ(RightToLeft::ToFarsi("كبير"), "کبیر");
}
}  // namespace
