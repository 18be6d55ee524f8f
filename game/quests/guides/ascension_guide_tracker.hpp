// Leads the current hero to his next ascension: moves the quest on as he gathers, marks on the map where the rest
// grows, and knows what the guides have to say. Its state is saved under the number of the ascension.
#pragma once
#include "game/quests/guides/ascension_guide_quest_log.hpp"
#include "game/quests/guides/ascension_guide_quest_store.hpp"
#include "game/quests/guides/guide_circles.hpp"

class AscensionGuideTracker : public Entity {
 public:
  static AscensionGuideTracker& Instance();  // a new one with every start of the game
  static void ResetStatics();

  // Keeps the quest up to date until the token of the gameplay scene is cancelled. In a dungeon the log keeps the state
  // at the start, except for the time that is left of hints.
  Task<> GameplayStarted(CancelToken gameplay);
  void Refresh();
  void Resync();  // also rebuilds the quests of the log

  GuideTalk Talk(const AscensionGuide& guide);           // returns what the guide has to say, and may give a new hint
  LocString NextSmallTalk(const AscensionGuide& guide);  // empty if he has no such lines

  const Table<int, Ptr<AscensionGuideQuestLog>>& Logs() const { return _logs; }  // by the ascension to which each leads
  const GuideCircles& Circles() const { return _circles; }
  bool IsTracking() const { return _tracking && !_running.Cancelled(); }

 private:
  AscensionGuideQuestStore StoreFor(int target) const;
  GuideSituation SituationFor(int target, DateTime now);
  bool IsInTheGame(int target) const;
  std::vector<int> StartedTargets() const;
  std::vector<int> ShownTargets() const;

  void Subscribe();
  void ScheduleRefresh();
  Task<> FollowClock(CancelToken token);
  DateTime NextEvent(DateTime now) const;
  void Stop();

  void Show(DateTime now, bool announce);
  void ShowCircles(DateTime now);
  bool Mirror(bool announce);  // returns whether quests were added or removed
  void RebuildLogs();
  void ShowCountdowns(DateTime now);
  Task<> FollowCountdowns(CancelToken token);  // in a dungeon, where nothing else is followed
  LocString GatherText(int target) const;

  GuideResources _resources;
  GuideCircles _circles{this};
  Table<int, Ptr<AscensionGuideQuestLog>> _logs;
  std::vector<Subscription> _watching;
  CancelSource _running;
  bool _tracking = false;
};
