#include "engine/assets/name_binding.hpp"

#include <fstream>

#include "engine/assets/assets.hpp"
#include "engine/ui/ui_rect.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "tests/support/temp_folder.hpp"

using testing::ElementsAre;
using testing::HasSubstr;

struct TestCard : Component {
  Ref<UiButton> Button;
  void Describe(Fields& f) override { f("button", Button); }
};
struct TestWindow : Component {
  Ref<UiButton> CloseButton, Button, Other, Given;
  Ref<UiRect> Panel;
  std::vector<Ref<TestCard>> Cards;
  void Describe(Fields& f) override {
    f("closeButton", CloseButton, Fill::Required);
    f("button", Button);
    f("other", Other);
    f("given", Given);
    f("panel", Panel);
    f("cards", Cards);
  }
};
REGISTER_TYPE(TestCard);
REGISTER_TYPE(TestWindow);

struct NameBindingTest : testing::Test {
  TempFolder folder;
  std::vector<std::string> Open(std::string_view root) {
    std::filesystem::create_directories(folder.Path / "ui");
    std::ofstream(folder.Path / "ui/theme.json") << R"({"$type": "Theme", "$name": "Theme", "presets": {"rect": {}}})";
    std::ofstream(folder.Path / "ui/window.json")
        << R"({"$type": "Template", "$name": "Window", "root": )" << root << "}";
    return Assets::Open(folder.Path);
  }
  TestWindow& Window() { return *Assets::Load<Template>("Window").Result()->Get<TestWindow>(); }
  ~NameBindingTest() override { Assets::DropAll(); }
};

TEST_F(NameBindingTest, ReferencesAreFoundByTheirNames) {
  EXPECT_THAT(Open(R"({"ui": "rect", "TestWindow": {"given": "#mine"}, "children": [
      {"name": "cards", "children": [
        {"name": "card", "TestCard": {}, "children": [{"name": "button", "UiButton": {}}]},
        {"name": "gap"},
        {"name": "card", "TestCard": {}, "children": [{"name": "button", "UiButton": {}}]}]},
      {"name": "Panel", "children": [
        {"name": "close-button"}, {"name": "Close Button", "UiButton": {}}, {"name": "button", "UiButton": {}}]},
      {"name": "given", "UiButton": {}}, {"id": "mine", "UiButton": {}}]})"),
              ElementsAre());
  auto& window = Window();
  EXPECT_EQ(window.CloseButton->Object().Name, "Close Button") << "the other has no button";
  EXPECT_EQ(window.Panel->Object().Name, "Panel");
  EXPECT_EQ(window.Given->Object().Name, "mine");
  EXPECT_FALSE(window.Other);
  ASSERT_EQ(window.Cards.size(), 2u);
  EXPECT_TRUE(window.Cards[0]->Button && window.Cards[0]->Button != window.Cards[1]->Button);
  EXPECT_EQ(window.Button->Tf().Parent()->Object().Name, "Panel") << "the first that no card has taken";
}

TEST_F(NameBindingTest, WhatIsRequiredAndMissingIsToldAndStoodInFor) {
  EXPECT_THAT(Open(R"({"name": "Mail", "ui": "rect", "TestWindow": {}})"),
              ElementsAre(HasSubstr("Mail TestWindow.closeButton is missing")));
  EXPECT_TRUE(Window().CloseButton);
}
