#include "engine/ui/canvas_drawing.hpp"

#include "engine/render/render_port.hpp"
#include "engine/render/texture.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/ui_mask.hpp"
#include "engine/ui/ui_raw_image.hpp"
#include "tests/engine/ui/ui_test_support.hpp"

namespace {
// Keeps one canvas as a graphics card does: it copies the changed pieces, or all if the canvas was rebuilt.
struct KeepingPort : NullPort {
  std::vector<UiVertex> Kept;
  uint32_t Version = 0, BuiltAt = 0;
  size_t Sent = 0;  // vertices, in the last frame

  void Draw(const CanvasView& canvas) override {
    NullPort::Draw(canvas);
    Sent = 0;
    const bool isAnew = std::exchange(BuiltAt, canvas.BuiltAt) != canvas.BuiltAt;
    Kept.resize(canvas.Vertices.size());
    for (size_t i = 0; i < canvas.Pieces.size(); ++i) {
      if (!isAnew && canvas.Pieces[i].Version <= Version) continue;
      const size_t first = canvas.Pieces[i].FirstVertex;
      const size_t end = i + 1 < canvas.Pieces.size() ? canvas.Pieces[i + 1].FirstVertex : Kept.size();
      std::ranges::copy(canvas.Vertices.subspan(first, end - first), Kept.begin() + ptrdiff_t(first));
      Sent += end - first;
    }
    Version = canvas.Version;
  }
};

bool Same(const UiVertex& a, const UiVertex& b) { return a.Position == b.Position && a.Uv == b.Uv && a.Tint == b.Tint; }
}  // namespace

TEST_F(UiTest, ACanvasTellsWhatOfItHasChanged) {
  auto& port = *new KeepingPort;
  Render::SetPort(std::unique_ptr<RenderPort>(&port));
  auto& list = MakeRect("List", canvas.Tf(), {0, 0}, {300, 300});
  auto& mask = list.Object().Add<UiMask>();
  auto& row = Make<>("Row", list, {0, 0}, {300, 50});
  auto& sign = Make<UiRawImage>("Sign", row.Tf(), {10, 10}, {30, 30});
  auto& button = Make<>("Button", canvas.Tf(), {500, 0}, {100, 50});
  auto& empty = MakeRect("Empty", canvas.Tf(), {500, 0}, {100, 50}).Object().Add<UiGraphic>();
  auto& group = button.Object().Add<UiGroup>();
  const size_t all = 3 * 4;

  const struct {
    const char* What;
    std::function<void()> Change;
    size_t Sent;
  } cases[]{
      {"nothing", [] {}, 0},
      {"a tint", [&] { button.SetTint(Color::Black); }, 4},
      {"the place of a row",
       [&] {
         row.Area().SetAnchoredPosition({0, 70});
       },
       8},
      {"the place of what shows nothing",
       [&] {
         empty.Area().SetAnchoredPosition({0, 70});
       },
       0},
      {"a size",
       [&] {
         sign.Area().SetSize({40, 40});
       },
       4},
      {"a picture", [&] { sign.Show(Texture::White()); }, all},
      {"a mask's place",
       [&] {
         mask.SetInsets({5, 5, 5, 5});
       },
       all},
      {"a fading group", [&] { group.SetAlpha(0.5f); }, all},
      {"one that goes", [&] { button.Object().SetActive(false); }, 8},
  };
  for (auto& [what, change, sent] : cases) {
    FrameLoop::Step();
    change();
    FrameLoop::Step();
    EXPECT_EQ(port.Sent, sent) << what;
    CanvasDrawing::MarkTriangles(canvas.Tf());
    EXPECT_TRUE(std::ranges::equal(port.Kept, canvas.View().Vertices, Same)) << what;
  }

  port.Forgotten.clear();
  canvas.Object().SetActive(false);
  EXPECT_THAT(port.Forgotten, testing::Contains(canvas.Drawing().MirrorId())) << "what is closed leaves nothing";
  Render::SetPort(nullptr);
}
