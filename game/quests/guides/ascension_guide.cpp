#include "game/quests/guides/ascension_guide.hpp"

#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"

REGISTER_TYPE(AscensionGuide);

LocString AscensionGuide::NoteKey(GuideNote note) const {
  switch (note) {
    case GuideNote::None: return {};
    case GuideNote::WhyTalk: return TalkNote;
    case GuideNote::HintGiven: return HintNote;
    case GuideNote::WhyTalkAgain: return TalkAgainNote;
    case GuideNote::Marked: return MarkedNote;
    case GuideNote::NoneLeft: return NoneLeftNote;
    case GuideNote::AskTheGuide: return AskNote;
    case GuideNote::WhyAscend: return AscendNote;
  }
  return {};
}

std::vector<LocString> AscensionGuide::LinesOf(GuideTalk talk) const {
  auto alone = [](const LocString& line) { return line.IsSet() ? std::vector{line} : std::vector<LocString>(); };
  switch (talk) {
    case GuideTalk::SmallTalk: return {};
    case GuideTalk::Intro: return IntroLines;
    case GuideTalk::NewGifts: return alone(NewGiftsLine);
    case GuideTalk::NothingLeft: return alone(NothingLeftLine);
  }
  return {};
}

std::string AscensionGuide::SmallTalkKey() const { return Guid.ToString() + "-smalltalk"; }

void AscensionGuide::Describe(Fields& f) {
  f("guid", Guid, Fill::Required);
  f("name", Name);
  f("role", Role);
  f("minTarget", MinTarget);
  f("maxTarget", MaxTarget);
  f("inTheGame", InTheGame);
  f("introLines", IntroLines);
  f("newGiftsLine", NewGiftsLine);
  f("nothingLeftLine", NothingLeftLine);
  f("smallTalkLines", SmallTalkLines);
  f("description", Description);
  f("talkStep", TalkStep);
  f("talkAgainStep", TalkAgainStep);
  f("collectStep", CollectStep);
  f("gatherStep", GatherStep);
  f("ascendStep", AscendStep);
  f("talkNote", TalkNote);
  f("talkAgainNote", TalkAgainNote);
  f("askNote", AskNote);
  f("hintNote", HintNote);
  f("markedNote", MarkedNote);
  f("noneLeftNote", NoneLeftNote);
  f("ascendNote", AscendNote);
  f("mapPoint", MapPoint);
}

// Checks the texts that are named by code and not by content files.
void AscensionGuide::Validate(Checker& check) const {
  std::vector texts{Description, CollectStep, GatherStep, AscendStep, HintNote, MarkedNote, NoneLeftNote, AscendNote};
  for (int target : {1, 2}) texts.push_back({"Master", ::Name(GuideQuestFlow::TitleKeyFor(target))});
  for (auto& text : texts)
    check.Expect(!text.IsSet() || Localisation::Text(text.Table, text.Entry),
                 fmt::format("shows the text {}, which nobody wrote", text.Entry.Text()));
}
