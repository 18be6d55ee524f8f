// A quest of the story. All thirty are rows of one table, in story_quests.cpp.
#pragma once
#include <string_view>
#include <vector>

#include "game/quests/quest_data.hpp"

struct StoryStep {
  std::string_view Key, MapPoint = "";
  std::string_view TitleKey = "", DescriptionKey = "";
  bool IsUnfinished = false;

  LocString Title() const { return TextOr(TitleKey, "title"); }
  LocString Description() const { return TextOr(DescriptionKey, "desc"); }

 private:
  LocString TextOr(std::string_view key, std::string_view ending) const;
};

struct StoryQuest {
  std::string_view Key, TitleKey;
  std::vector<StoryStep> Steps;
};
const std::vector<StoryQuest>& StoryQuests();

class StoryQuestData : public QuestData {
 public:
  explicit StoryQuestData(const StoryQuest& row) : _row(&row) {}
  LocString Title() const override { return LocString("Master", Name(_row->TitleKey)); }

 protected:
  ::Quest& Store() const override;  // of the hero who is played now
  std::vector<Ptr<SubQuestData>> InternalSubQuests() override;

 private:
  const StoryQuest* _row;
};

// Belongs in the scene that has the pins of all steps. The content check uses it to report missing pins and texts of
// the story.
class StoryQuestPins : public Component {
 public:
  void Validate(Checker& check) const override;
};
