#include "engine/ui/templates/short_form.hpp"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;

namespace {
constexpr std::string_view theme = R"({
  "colors": {"bronze": "#b08040"}, "measures": {"gap": 12, "row": 40},
  "presets": {
    "label": {"takes": {"text": null, "color": "@bronze"}, "UiText": {"text": "$text", "tint": "$color"}},
    "button": {"takes": {"text": "Yes", "icon": null, "look": "button"}, "size": [200, 50],
      "UiShape": {"style": "$look"}, "UiButton": {},
      "children": [{"name": "icon", "if": "$icon", "UiImage": {"sprite": "$icon"}},
                   {"name": "label", "ui": "label", "at": "fill", "inset": "@gap", "text": "$text"}]},
    "quiet": {"ui": "button", "look": "quiet"},
    "panel": {"takes": {"title": ""}, "UiShape": {"style": "panel"},
      "children": [{"name": "title", "ui": "label", "text": "$title"}, {"name": "content", "ui": "column", "slot": true}]},
    "column": {"UiStack": {"spacing": "@gap"}, "children": [{"name": "inner", "slot": true}]}
  }})";

std::vector<std::string> problems;
std::string Expanded(std::string_view text) {
  JsonDocument presets(theme), tree(text);
  DataReader reader("test.json");
  std::string full = ShortForm::Expand(tree.Root(), presets.Root(), reader);
  problems = reader.Problems;
  EXPECT_TRUE(full.starts_with(R"({"$type":"UiRect")"));
  full.erase(1, full[17] == ',' ? 17 : 16);
  for (std::string_view noise : {R"("components":[],)", R"(,"components":[])"})
    for (size_t at; (at = full.find(noise)) != full.npos;) full.erase(at, noise.size());
  return full;
}
}  // namespace

TEST(ShortFormTest, PresetsBringComponentsAndTakeMembers) {
  EXPECT_EQ(Expanded(R"({"name": "go", "ui": "quiet", "text": "Go", "UiShape": {"tint": "#fff"}, "UiButton": null})"),
            R"({"name":"go","anchorMin":[0.5,0.5],"anchorMax":[0.5,0.5],"pivot":[0.5,0.5],"anchoredPosition":[0,0],)"
            R"("sizeDelta":[200,50],"components":[{"$type":"UiShape","style":"quiet","tint":"#fff"}],"children":[)"
            R"({"name":"label","anchorMin":[0,0],"anchorMax":[1,1],"pivot":[0.5,0.5],"anchoredPosition":[0,0],)"
            R"("sizeDelta":[-24,-24],"components":[{"$type":"UiText","text":"Go","tint":"#b08040ff"}]}]})");
  EXPECT_THAT(Expanded(R"({"ui": "button", "icon": "coin"})"), HasSubstr(R"("sprite":"coin")"));
  EXPECT_TRUE(problems.empty());
}

TEST(ShortFormTest, ChildrenChangeThoseOfThePresetOrGoToItsSlot) {
  EXPECT_EQ(
      Expanded(R"({"ui": "panel", "title": "Mail", "children": [
              {"name": "a", "repeat": 2}, {"name": "title", "color": "#111"}, {"name": "b", "children": [{"name": "c"}]}]})"),
      R"({"components":[{"$type":"UiShape","style":"panel"}],"children":[)"
      R"({"name":"title","components":[{"$type":"UiText","text":"Mail","tint":"#111"}]},)"
      R"({"name":"content","components":[{"$type":"UiStack","spacing":12}],"children":[{"name":"inner","children":[)"
      R"({"name":"a"},{"name":"a"},{"name":"b","children":[{"name":"c"}]}]}]}]})");
}

TEST(ShortFormTest, APresetChangesWhatThoseBelowItHaveAdded) {
  const JsonDocument own(theme), other(R"({"presets": {
    "question": {"takes": {"yes": "Yes"}, "ui": "panel", "children": [{"ui": "column", "children": [{"name": "yes", "ui": "button", "text": "$yes"}]}]},
    "grave": {"takes": {"yes": "Yes"}, "ui": "question", "yes": "$yes", "children": [{"name": "yes", "ui": "quiet"}]}}})");
  const JsonDocument tree(R"({"ui": "grave", "yes": "Burn"})");
  const JsonNode more[]{other.Root()};
  DataReader reader("test.json");
  const std::string full = ShortForm::Expand(tree.Root(), own.Root(), reader, more);
  EXPECT_THAT(full, HasSubstr(R"("style":"quiet")"));
  EXPECT_THAT(full, HasSubstr(R"("text":"Burn")"));
  EXPECT_EQ(full.find(R"("name":"yes")"), full.rfind(R"("name":"yes")"));
  EXPECT_THAT(reader.Problems, ElementsAre());
}

TEST(ShortFormTest, PresetsOfOtherFilesBuildOnTheThemesAndMayNotHaveTheirNames) {
  const JsonDocument own(theme), other(R"({"presets": {"buy": {"ui": "button", "text": "Buy"}, "quiet": {}}})");
  const JsonNode more[]{other.Root()};
  DataReader reader("test.json");
  auto expand = [&](std::string_view tree) {
    return ShortForm::Expand(JsonDocument(tree).Root(), own.Root(), reader, more);
  };
  EXPECT_THAT(expand(R"({"ui": "buy"})"), HasSubstr(R"({"$type":"UiText","text":"Buy")"));
  EXPECT_THAT(reader.Problems, ElementsAre());
  expand(R"({"ui": "quiet"})");
  EXPECT_THAT(reader.Problems, ElementsAre(HasSubstr("two files define")));
}

TEST(ShortFormTest, AdditionsJoinAPresetWhereverItIsUsedAndYieldToTheUse) {
  const JsonDocument own(theme), other(R"({"additions": {"button": {"Click": {"sound": "$look", "depth": 1}}}})");
  const JsonDocument tree(R"({"ui": "quiet", "Click": {"depth": 2}})");
  const JsonNode more[]{other.Root()};
  DataReader reader("test.json");
  EXPECT_THAT(ShortForm::Expand(tree.Root(), own.Root(), reader, more),
              HasSubstr(R"({"$type":"UiButton"},{"$type":"Click","sound":"quiet","depth":2})"));
  EXPECT_THAT(reader.Problems, ElementsAre());
}

TEST(ShortFormTest, PlacesAreCornersEdgesAndStretches) {
  auto has = [](std::string_view at, std::string_view wanted) { EXPECT_THAT(Expanded(at), HasSubstr(wanted)) << at; };
  has(R"({"at": "top-left", "size": [10, 20], "inset": 5})",
      R"("anchorMin":[0,1],"anchorMax":[0,1],"pivot":[0,1],"anchoredPosition":[5,-5],"sizeDelta":[10,20])");
  has(R"({"at": "fill-top", "size": [0, "@row"], "inset": [1, 2, 3, 4], "offset": [0, 10]})",
      R"("anchorMin":[0,1],"anchorMax":[1,1],"pivot":[0.5,1],"anchoredPosition":[-1,6],"sizeDelta":[-4,40])");
  has(R"({"size": [3, 4], "pivot": [0, 0]})", R"("pivot":[0,0],"anchorMin":[0.5,0.5])");
  has(R"({"grow": 1})", R"({"$type":"UiLayoutElement","flexible":[1,1]})");
}

TEST(ShortFormTest, MistakesAreToldWithTheirPlace) {
  Expanded(
      R"({"ui": "panel", "titel": "x", "children": [{"name": "a", "ui": "knob"}, {"name": "b", "UiShape": {"tint": "@gold"}}]})");
  EXPECT_THAT(problems, ElementsAre("test.json has no member \"titel\"",
                                    "test.json: content.inner.a has the unknown \"ui\": \"knob\"",
                                    "test.json: content.inner.b has \"@gold\", which the theme doesn't know"));
}

TEST(ShortFormTest, AnEmptySlotInsideAnotherStaysEmpty) {
  const std::string full = Expanded(R"({"ui": "panel", "children": [{"name": "once", "ui": "column"}]})");
  EXPECT_NE(full.find("once"), full.npos);
  EXPECT_EQ(full.find("once"), full.rfind("once"));
}
