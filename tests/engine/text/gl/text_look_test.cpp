#include "engine/app/sdl/window.hpp"
#include "engine/assets/assets.hpp"
#include "engine/platform/codec.hpp"
#include "engine/render/gl/gl_port.hpp"
#include "engine/text/ui_text.hpp"
#include "tests/engine/ui/ui_test_support.hpp"

TEST(TextLookTest, LooksRight) {
  for (auto& problem : Assets::Open("content")) ADD_FAILURE() << problem;
  Window window({.Width = 1400, .Height = 900, .OffScreen = true});
  Screen::SetSize({1400, 900});
  Render::SetPort(MakeGlPort(window, "content/shaders"));
  auto scene = Scenes::Create("Look", true);
  auto& canvas = scene->Create<UiRect>("Canvas").Add<UiCanvas>();
  auto& back = scene->Create<UiRect>("Back", &canvas.Tf());
  static_cast<UiRect&>(back.Tf()).Fill();
  back.Add<UiImage>().SetTint(*Color::Parse("#16294a"));
  float y = 890;
  auto add = [&](std::string_view text, Name style, float height, float width = 1360) -> UiText& {
    auto& rect = static_cast<UiRect&>(scene->Create<UiRect>("Text", &canvas.Tf()).Tf());
    rect.SetAnchors({0, 0}, {0, 0});
    y -= height;
    rect.SetOffsets({20, y}, {20 + width, y + height});
    auto& label = rect.Object().Add<UiText>();
    label.SetStyle(style);
    label.SetText(text);
    return label;
  };
  add("THE HYDRA'S LAIR  Mastery", "title", 70);
  add("Inventory 42/50, Crafting, Μῆνις ἄειδε θεά", "heading", 50);
  add("Blocks <color=#b5fffa>45%</color> of all damage, <b>+12.5%</b> while moving<alpha=#88>(+2)<alpha=#ff>. "
      "<i>Forged by Hephaistos.</i> Щит Афіни",
      "text", 40);
  add("Deals 1,234 fire damage over 5 s to all foes. <s color=#AA0000>Lost line</s> <u>underlined link</u> "
      "<mark=#ffff0066>marked</mark> text",
      "small", 32);
  add("Equip   Sell   Repair", "button", 44);
  add("x12  <color=orange>43</color> / 50  99+", "number", 40);
  add("勇士必须找到神殿，然后返回。 Sword 剑", "text", 44);
  auto& arabic = add("السيف يصد 45% من الضرر، <color=red>ثم</color> يعود (Zeus) إلى المعبد.", "text", 50);
  arabic.SetRightToLeft(true);
  arabic.SetAlign(TextAlign::Right);
  add("Sing, O goddess, the anger of Achilles son of Peleus, that brought countless ills upon the Achaeans. Many a "
      "brave soul did it send hurrying down to Hades, and many a hero did it yield a prey to dogs and vultures.",
      "text", 140, 640)
      .SetAlign(TextAlign::Justified);
  y += 140;
  auto& right =
      add("Sing, O goddess, the anger of Achilles son of Peleus, that brought countless ills upon the Achaeans. Many a "
          "brave soul did it send hurrying down to Hades, and many a hero did it yield.",
          "text", 140, 640);
  right.Area().SetAnchoredPosition(right.Area().AnchoredPosition() + Vec2{700, 0});
  right.SetAlign(TextAlign::Centre);
  right.SetSizeRange(10, 26);
  add("1234567890 tiny text 14: The quick brown fox jumps over the lazy dog", "text", 30).SetSize(14);
  add("1234567890 tiny text 17: The quick brown fox jumps over the lazy dog", "text", 30).SetSize(17);
  FrameLoop::Step();
  auto pixels = Render::Port().Read(nullptr);
  std::vector<uint8_t> upright;
  for (int row = 899; row >= 0; --row)
    upright.insert(upright.end(), &pixels[size_t(row) * 5600], &pixels[size_t(row) * 5600] + 5600);
  auto png = Codec::Png({.Width = 1400, .Height = 900, .Rgba = upright});
  FILE* file = fopen("/tmp/uti/text.png", "wb");
  fwrite(png.data(), 1, png.size(), file);
  fclose(file);
  Scenes::Unload(*scene);
  scene = nullptr;
  FrameLoop::Step();
  Render::SetPort(nullptr);
  Assets::DropAll();
}
