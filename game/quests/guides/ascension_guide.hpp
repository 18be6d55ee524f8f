// The data of a person who knows what the gods ask of a hero for his next ascensions: which ascensions he prepares
// heroes for, and all that he and the log say.
#pragma once
#include <vector>

#include "engine/assets/asset.hpp"
#include "engine/localisation/loc_string.hpp"
#include "game/quests/guides/guide_quest_flow.hpp"

struct AscensionGuide : Asset {
  ::Guid Guid;
  LocString Name, Role;
  int MinTarget = 1, MaxTarget = 0;  // the ascensions that he prepares heroes for; MaxTarget 0: up to the last
  bool InTheGame = false;            // false: his quest begins only when the hero talks to him

  // What he says.
  std::vector<LocString> IntroLines;
  LocString NewGiftsLine, NothingLeftLine;
  std::vector<LocString> SmallTalkLines;

  // What the log says. In GatherStep and HintNote, {0} is the time that is left of his hint.
  LocString Description{"Master", "Quest-AscensionGuide-Desc"};
  LocString TalkStep, TalkAgainStep;
  LocString CollectStep{"Master", "Quest-AscensionGuide-Collect"};  // {0} item, {1} number held, {2} number needed
  LocString GatherStep{"Master", "Quest-AscensionGuide-Gather"};    // describes a circle on the map
  LocString AscendStep{"Master", "Quest-AscensionGuide-Ascend"};
  LocString TalkNote, TalkAgainNote, AskNote;
  LocString HintNote{"Master", "Quest-AscensionGuide-Hint"};
  LocString MarkedNote{"Master", "Quest-AscensionGuide-Collect-Marked"};
  LocString NoneLeftNote{"Master", "Quest-AscensionGuide-Collect-NoneLeft"};
  LocString AscendNote{"Master", "Quest-AscensionGuide-AscendNote"};
  std::string MapPoint;  // the pin that shows where he stands

  bool Serves(int target) const { return GuideQuestFlow::Serves(MinTarget, MaxTarget, target); }
  LocString NoteKey(GuideNote note) const;
  std::vector<LocString> LinesOf(GuideTalk talk) const;
  std::string SmallTalkKey() const;  // the save's key for how far his small talk has come

  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;
};
