// The quests of the story with their steps. Saves hold these keys, so misspelt ones must stay.
#pragma once
#include "game/save/schema/quests/quest.hpp"

// Describes the story's quests as data: a struct for each quest, derived from Quest, with its
// steps as members. A step is a Quest too, so it has its own State and Seen, just like the quest
// that holds it. Each member is given its parent and a text key, and saves refer to the key, not
// to the C++ name. Steps that pay out are SubQuestWithReward, and steps that count something are
// SubQuestProgress. Nothing here moves a quest forward or derives its state from those of its
// steps, so code that changes one must see to the other.
struct MainQuest : Quest {
  using Quest::Quest;
  SubQuest AwakenInTheShadows{this, "AwakenInTheShadows"};
  SubQuest SurviveTheDepths{this, "SurviveTheDepths"};
  SubQuest ReachTheOuterSanctum{this, "ReachTheOuterSanctum"};
  SubQuest SpeakWithThePriest{this, "SpeakWithThePriest"};
  SubQuest SeekTheVillageElder{this, "SeekTheVillageElder"};
  SubQuest AidTheElder{this, "AidTheElder"};
  SubQuest GreatCity{this, "GreatCity"};
  SubQuest TalkToTheOracle{this, "TalkToTheOracle"};
  SubQuest FindTheAcropolisOfTheGods{this, "FindTheAcropolisOfTheGods"};
};

struct TheForgottenTemple : Quest {
  using Quest::Quest;
  SubQuest ReturnToTheTemple{this, "ReturnToTheTemple"};
  // TheCanyonThreat has a step with this key as well. They don't collide, because a key only has
  // to be unique within its parent.
  SubQuest DefeatTheCreature{this, "DefeatTheCreature"};
};

struct RestoreTheLighthouseQuest : Quest {
  using Quest::Quest;
  // Rewarded is kept beside State, so the step can be Completed while the reward hasn't been
  // received yet. Check both before paying out.
  SubQuestWithReward Investigate{this, "Investigate"};
  SubQuest ReclaimItFromMonsters{this, "ReclaimItFromMonsters"};
  SubQuest SeekHelpInTheQuarry{this, "SeekHelpInTheQuarry"};
  SubQuest RebuildTheBeacon{this, "RebuildTheBeacon"};
  SubQuest WordsOfTheElder{this, "WordsOfTheElder"};
};

struct DefendTheVillageQuest : Quest {
  using Quest::Quest;
  // Opening, defending and speaking are separate steps for each of the three gates, nine in all.
  // The west can thus be Completed while the north is still Active, and no step stands for all the
  // gates together.
  SubQuest OpenGatesNorth{this, "OpenGatesNorth"};
  SubQuest OpenGatesWest{this, "OpenGatesWest"};
  SubQuest OpenGatesEast{this, "OpenGatesEast"};
  SubQuest DefendNorth{this, "DefendNorth"};
  SubQuest DefendWest{this, "DefendWest"};
  SubQuest DefendEast{this, "DefendEast"};
  SubQuest SpeakToWatchCommanderWest{this, "SpeakToWatchCommanderWest"};
  SubQuest SpeakToWatchCommanderNorth{this, "SpeakToWatchCommanderNorth"};
  SubQuest SpeakToWatchCommanderEast{this, "SpeakToWatchCommanderEast"};
};

struct ClearThePort : Quest {
  using Quest::Quest;
  SubQuest ReclaimThePort{this, "ReclaimThePort"};
  SubQuest SpeakWithIon{this, "SpeakWithIon"};
  SubQuest SpeakWithTheVillageElder{this, "SpeakWithTheVillageElder"};
};

struct ThePowerOfNature : Quest {
  using Quest::Quest;
  SubQuest GatherEleosia{this, "GatherEleosia"};
  SubQuest BringTheHerbs{this, "BringTheHerbs"};
};

struct SecretsOfTheLostCave : Quest {
  using Quest::Quest;
  SubQuest FollowTheRumors{this, "FollowTheRumors"};
  SubQuest SearchForTheCave{this, "SearchForTheCave"};
  SubQuest ClaimTheTreasure{this, "ClaimTheTreasure"};
};

struct HelpQuarryWorkerQuest : Quest {
  using Quest::Quest;
  SubQuest DarkDepths{this, "DarkDepths"};
  SubQuest SearchTheSouth{this, "SearchTheSouth"};
  SubQuest ActivateTheElevator{this, "ActivateTheElevator"};
};

struct RoadToTheCity : Quest {
  using Quest::Quest;
  // MainQuest has a step with the same name and key. This is a separate record under another
  // parent, so setting the State of one doesn't set that of the other.
  SubQuest GreatCity{this, "GreatCity"};
  SubQuest ThreatFromTheOtherSide{this, "ThreatFromTheOtherSide"};
  SubQuest TheWayUp{this, "TheWayUp"};
  SubQuest AnotherWayThrough{this, "AnotherWayThrough"};
  SubQuest TakeBackTheGates{this, "TakeBackTheGates"};
  // The key ends in "-v3" though the member's name doesn't. Code uses the name and saves use the
  // key, so making the two match by changing the key would cut this step off from its saved
  // progress.
  SubQuest GainTheGeneralsTrust{this, "GainTheGeneralsTrust-v3"};
};

struct Bridgeworks : Quest {
  using Quest::Quest;
  // RoadToTheCity has a step of the same name. Take care to name the right quest, since the
  // compiler accepts either one.
  SubQuest ThreatFromTheOtherSide{this, "ThreatFromTheOtherSide"};
  SubQuest ReportBackToWorker{this, "ReportBackToWorker"};
  SubQuest LookForSignsOfTheVolunteers{this, "LookForSignsOfTheVolunteers"};
  SubQuest FellowFighters{this, "FellowFighters"};
};

struct ShadowOverTheWaters : Quest {
  using Quest::Quest;
  SubQuest DarknessFromTheDepths{this, "DarknessFromTheDepths"};
  SubQuest PhantomOfTheSea{this, "PhantomOfTheSea"};
  SubQuest BlackOrWhite{this, "BlackOrWhite"};
};

struct AGiftForTheOracle : Quest {
  using Quest::Quest;
  // Each of the three steps of this quest has its own Rewarded flag, so receiving one reward says
  // nothing about the other two.
  SubQuestWithReward FindOffering{this, "FindOffering"};
  SubQuestWithReward OfferingToTheOracle{this, "OfferingToTheOracle"};
  SubQuestWithReward BringTheOfferingToThePriestess{this, "BringTheOfferingToThePriestess"};
};

struct TheSavedHarvest : Quest {
  using Quest::Quest;
  SubQuest FieldOfDanger{this, "FieldOfDanger"};
  SubQuest ABrokenCart{this, "ABrokenCart"};
  // Progress and State are independent: raising the count doesn't complete the step. The number
  // required isn't stored here either, so the code that counts has to know it and set State
  // itself.
  SubQuestProgress MissingWheels{this, "MissingWheels"};  // brought back to the cart
  SubQuestProgress GoldenSheaves{this, "GoldenSheaves"};  // loaded onto the cart
  SubQuest PathToSafety{this, "PathToSafety"};
  SubQuest DefendTheHarvest{this, "DefendTheHarvest"};
  SubQuest ReportToEleni{this, "ReportToEleni"};
};

struct FixTheRoof : Quest {
  using Quest::Quest;
  SubQuestProgress FindThePlanks{this, "FindThePlanks"};  // planks found
  // This count is separate from that of FindThePlanks. With 3 planks found and 1 nailed, the two
  // steps hold 3 and 1.
  SubQuestProgress RepairTheHole{this, "RepairTheHole"};  // planks nailed
  SubQuest ReturnToTheOldMan{this, "ReturnToTheOldMan"};
};

struct EchoesInTheStone : Quest {
  using Quest::Quest;
  SubQuest SeekTheStoneSentinels{this, "SeekTheStoneSentinels"};
  SubQuest InspectThePillars{this, "InspectThePillars"};
  SubQuest TriggerTheReaction{this, "TriggerTheReaction"};
};

struct LostInTheGreen : Quest {
  using Quest::Quest;
  SubQuest SearchTheWreckage{this, "SearchTheWreckage"};
  SubQuest NoSignOfLife{this, "NoSignOfLife"};
  SubQuest FollowTheTrail{this, "FollowTheTrail"};
  SubQuest SignsInTheMud{this, "SignsInTheMud"};
  SubQuest FendOffTheThreat{this, "FendOffTheThreat"};
  SubQuest SpeakWithTheFreighter{this, "SpeakWithTheFreighter"};
  SubQuest HealTheWoundedGuard{this, "HealTheWoundedGuard"};
};

struct LastCampOfTheExplorers : Quest {
  using Quest::Quest;
  SubQuest ABurnedBody{this, "ABurnedBody"};
  SubQuest ForgottenHistory{this, "ForgottenHistory"};
  SubQuest TheBlackUrn{this, "TheBlackUrn"};
  SubQuest WhatHappenedHere{this, "WhatHappenedHere"};
  SubQuest TheBoneGeneral{this, "TheBoneGeneral"};
};

struct BeforeTheGates : Quest {
  using Quest::Quest;
  SubQuest GainTheirTrust{this, "GainTheirTrust"};
  SubQuest TheStoneAndTheSwarm{this, "TheStoneAndTheSwarm"};
  SubQuest StrikeDownTheLeader{this, "StrikeDownTheLeader"};
  SubQuest ReturnToTheGate{this, "ReturnToTheGate"};
  SubQuest OpenTheGates{this, "OpenTheGates"};
};

struct TheFlyingHorror : Quest {
  using Quest::Quest;
  SubQuest HearTheGuardsTale{this, "HearTheGuardsTale"};
  SubQuest FindTheRitualBell{this, "FindTheRitualBell"};
  SubQuest PlaceTheBellInTheNest{this, "PlaceTheBellInTheNest"};
  SubQuest BattleTheOraclesFury{this, "BattleTheOraclesFury"};
};

struct AVoiceInSilence : Quest {
  using Quest::Quest;
  SubQuest SearchTheOuterChapel{this, "SearchTheOuterChapel"};
  // The key has the same spelling as the member, "Te" included. The member could be renamed
  // freely, but the string has to remain.
  SubQuest FindTeMissingPriestess{this, "FindTeMissingPriestess"};
  SubQuest SpeakWithThePriestess{this, "SpeakWithThePriestess"};
};

struct WhatRemains : Quest {
  using Quest::Quest;
  SubQuest FindTheRing{this, "FindTheRing"};
  SubQuest ReturnTheRing{this, "ReturnTheRing"};
  // This is a plain flag, not a step. The State of ReturnTheRing can only be None, Active,
  // Completed or Failed, so it can't tell which ring was handed over.
  ObservableProperty<bool> RingReturned{this, "RingReturned"};  // the hero returned the right ring
};

struct AcropolisOfGods : Quest {
  using Quest::Quest;
  SubQuest LocateTheAcropolis{this, "LocateTheAcropolis"};
  SubQuest ObtainExitPermit{this, "ObtainExitPermit"};
  SubQuest InquireAtMountainCity{this, "InquireAtMountainCity"};
  // "V2" is part of the key too, so progress saved under a key without it isn't read into this
  // step.
  SubQuest LeadToTheMountainPeakV2{this, "LeadToTheMountainPeakV2"};
};

struct TheMountainCity : Quest {
  using Quest::Quest;
  SubQuest ReachMountainCity{this, "ReachMountainCity"};
  SubQuest DeliverEvanderLetter{this, "DeliverEvanderLetter"};
  SubQuest TheBypassingPath{this, "TheBypassingPath"};
  // A step of its own, with its own State and Seen, not a counter on TheBypassingPath. Completing
  // the first doesn't complete this one.
  SubQuest TheBypassingPath2{this, "TheBypassingPath2"};
  SubQuest TheClosedDoor{this, "TheClosedDoor"};
  SubQuest HelpDefendTheGates{this, "HelpDefendTheGates"};
  SubQuest OpenTheGatesAndEnterCity{this, "OpenTheGatesAndEnterCity"};
  SubQuest HelpTheArchon{this, "HelpTheArchon"};
};

struct TheBoneTide : Quest {
  using Quest::Quest;
  SubQuest HoldTheBridge{this, "HoldTheBridge"};
  SubQuest BridgeConversation{this, "BridgeConversation"};
  SubQuest ClearTheCrypt{this, "ClearTheCrypt"};
  SubQuest PaymentInBlood{this, "PaymentInBlood"};
  SubQuest StoneSentinels{this, "StoneSentinels"};
};

struct TheMissingSquad : Quest {
  using Quest::Quest;
  SubQuest FootstepsOfTheScouts{this, "FootstepsOfTheScouts"};
  SubQuest ContactTheScouts{this, "ContactTheScouts"};
  // The two steps of this name are told apart only by the digit, in the code as in the key.
  SubQuest AidTheScouts1{this, "AidTheScouts1"};
  SubQuest AidTheScouts2{this, "AidTheScouts2"};
  SubQuest SpeakWithTheScouts{this, "SpeakWithTheScouts"};
  SubQuest ReportToArkas{this, "ReportToArkas"};
};

struct TheCanyonThreat : Quest {
  using Quest::Quest;
  SubQuest FindTheAbandonedTemple{this, "FindTheAbandonedTemple"};
  SubQuest DiscoverTheSourceOfTheAttacks{this, "DiscoverTheSourceOfTheAttacks"};
  SubQuest DefeatTheCreature{this, "DefeatTheCreature"};
  SubQuest ReturnToTheArchon{this, "ReturnToTheArchon"};
};

struct GorgonTail : Quest {
  using Quest::Quest;
  SubQuest AskAboutTheGorgonTail{this, "AskAboutTheGorgonTail"};
  SubQuest ForgeBasicSchemas{this, "ForgeBasicSchemas"};
  SubQuest WhatsNext{this, "WhatsNext"};
  SubQuest ForgeSpecialSchemas{this, "ForgeSpecialSchemas"};
  SubQuest ReceiveGorgonTailSchemas{this, "ReceiveGorgonTailSchemas"};
};

struct EverlastingImpulse : Quest {
  using Quest::Quest;
  SubQuest EchoOfALegend{this, "EchoOfALegend"};
  SubQuest ForgottenReflectors{this, "ForgottenReflectors"};
  SubQuest TheAwakenedBeam{this, "TheAwakenedBeam"};
  SubQuest TheClosedCycle{this, "TheClosedCycle"};
};

struct EchoesOfBattle : Quest {
  using Quest::Quest;
  SubQuest TalkToTheSurvivor{this, "TalkToTheSurvivor"};
  // Only this step of the quest records a reward; the other two have no Rewarded flag to check.
  SubQuestWithReward HelpTheWoundedSoldier{this, "HelpTheWoundedSoldier"};
  SubQuest RepelTheAttackOnTheCity{this, "RepelTheAttackOnTheCity"};
};

struct CursedStrawField : Quest {
  using Quest::Quest;
  SubQuest FixTheFieldsIssue{this, "FixTheFieldsIssue"};
  SubQuest AskBlacksmithForSickle{this, "AskBlacksmithForSickle"};
  SubQuest ForgeTheSickle{this, "ForgeTheSickle"};
  SubQuest UseTheSickleToCutTheCursedStraw{this, "UseTheSickleToCutTheCursedStraw"};
  SubQuest DefeatAllRaisedCorpses{this, "DefeatAllRaisedCorpses"};
  SubQuest FindPlaceToBurnTheStraw{this, "FindPlaceToBurnTheStraw"};
  SubQuest FindLongerLadder{this, "FindLongerLadder"};
  // Progress counts single bundles, while State covers the step as a whole. A reload halfway
  // through can restore the count with the step still Active.
  SubQuestProgress CollectAllCutStraw{this, "CollectAllCutStraw"};  // bundles brought to the pile
  SubQuest BurnTheCursedStraw{this, "BurnTheCursedStraw"};
  SubQuest TalkToTheFarmer{this, "TalkToTheFarmer"};
};
