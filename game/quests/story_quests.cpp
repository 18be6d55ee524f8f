// The quests of the story, in the order in which the log lists them.
#include "game/quests/story_quest_data.hpp"

namespace {
// Names the fifth column of a step, `IsUnfinished`, so that a row reads as words and not as a bare
// `true`. Steps are filled in by position, so a row that uses it has to spell out the pin and both
// texts before it, even where they would have been the defaults. `FindTheAcropolisOfTheGods` and
// `LeadToTheMountainPeakV2` do so. Steps without it stay false, and `UIQuestPresenter` marks a
// quest in the log as soon as one of its steps says it is in development.
constexpr bool Unfinished = true;
}

// A step: its key in the save, its pin, and its texts unless they are KEY-title and KEY-desc.
// clang-format off
const std::vector<StoryQuest>& StoryQuests() {
  // Built on the first call and kept until the program ends. Rows are filled in by position, so a
  // new member of `StoryStep` belongs at the end. A step's key is what saves know it by, while its
  // texts can stay: `GainTheGeneralsTrust-v3` still shows `GainTheGeneralsTrust-title`. A step's
  // key is unique only within its quest. `GreatCity` is in two quests and names no texts, so both
  // show `GreatCity-title`. `DefeatTheCreature` is in two as well, but `TheForgottenTemple` names
  // its own texts and so differs from `TheCanyonThreat`. Pins follow no single spelling, so copy
  // them exactly from the scene.
  static const std::vector<StoryQuest> all{
    {"MainQuest", "main-quest-title", {
      {"AwakenInTheShadows", "", "main-quest-1-title", "main-quest-1-desc"},
      {"SurviveTheDepths", "", "main-quest-2-title", "main-quest-2-desc"},
      {"ReachTheOuterSanctum", "", "main-quest-4-title", "main-quest-4-desc"},
      {"SpeakWithThePriest", "quest-Callimachus-Priest", "main-quest-5-title", "main-quest-5-desc"},
      {"SeekTheVillageElder", "quest-VillageElder-area", "main-quest-6-title", "main-quest-6-desc"},
      {"AidTheElder", "quest-lighthouse", "main-quest-7-title", "main-quest-7-desc"},
      {"GreatCity"},
      {"TalkToTheOracle"},
      {"FindTheAcropolisOfTheGods", "", "FindTheAcropolisOfTheGods-title", "FindTheAcropolisOfTheGods-desc", Unfinished},
    }},
    {"TheForgottenTemple", "TheForgottenTemple", {
      {"ReturnToTheTemple", "quest-minotaur", "TheForgottenTemple-ReturnToTheTemple-title", "TheForgottenTemple-ReturnToTheTemple-desc"},
      {"DefeatTheCreature", "quest-minotaur", "TheForgottenTemple-DefeatTheCreature-title", "TheForgottenTemple-DefeatTheCreature-desc"},
    }},
    {"DefendTheVillage", "DefendTheVillage-title", {
      {"OpenGatesNorth", "quest-village-gates-north"},
      {"OpenGatesWest", "quest-village-gates-west"},
      {"OpenGatesEast", "quest-village-gates-east"},
      {"DefendNorth", "quest-village-gates-north", "DefendTheVillage-n-title", "DefendTheVillage-n-desc"},
      {"DefendWest", "quest-village-gates-west", "DefendTheVillage-w-title", "DefendTheVillage-w-desc"},
      {"DefendEast", "quest-village-gates-east", "DefendTheVillage-e-title", "DefendTheVillage-e-desc"},
      {"SpeakToWatchCommanderWest", "quest-village-guard-leader-area", "DefendTheVillage-end-title-1", "DefendTheVillage-end-desc-1"},
      {"SpeakToWatchCommanderNorth", "quest-village-guard-leader-area", "DefendTheVillage-end-title-2", "DefendTheVillage-end-desc-2"},
      {"SpeakToWatchCommanderEast", "quest-village-guard-leader-area", "DefendTheVillage-end-title-3", "DefendTheVillage-end-desc-3"},
    }},
    {"RestoreTheLighthouse", "RestoreTheLightHouseQuestTitle", {
      {"Investigate", "quest-lighthouse", "Lighthouse-Investigate-Title", "Lighthouse-Investigate-Desc"},
      {"ReclaimItFromMonsters", "quest-lighthouse-area", "Lighthouse-ReclaimFromMonsters-Title", "Lighthouse-ReclaimFromMonsters-Desc"},
      {"SeekHelpInTheQuarry", "quest-quarries-area", "Lighthouse-SeekHelpInTheQuarry-Title", "Lighthouse-SeekHelpInTheQuarry-Desc"},
      {"RebuildTheBeacon", "quest-lighthouse", "Lighthouse-RebuildTheBeacon-Title", "Lighthouse-RebuildTheBeacon-Desc"},
      {"WordsOfTheElder", "quest-Demophon-VillageElder", "WordsOfTheElder-Title", "WordsOfTheElder-Desc"},
    }},
    {"ClearThePort", "clear-port-title", {
      {"ReclaimThePort", "quest-port-area", "clear-port-1-title", "clear-port-1-desc"},
      {"SpeakWithIon", "quest-NPC-Ion-Fisherman", "clear-port-2-title", "clear-port-2-desc"},
      {"SpeakWithTheVillageElder", "quest-VillageElder-area", "clear-port-3-title", "clear-port-3-desc"},
    }},
    {"ThePowerOfNature", "ThePowerOfNature", {
      {"GatherEleosia", "quest-eleosia-area"},
      {"BringTheHerbs", "quest-NPC_Kleia"},
    }},
    {"SecretsOfTheLostCave", "SecretsOfTheLostCave", {
      {"FollowTheRumors", "quest-old-fortress-cave-area"},
      {"SearchForTheCave", "quest-old-fortress-cave-area"},
      {"ClaimTheTreasure"},
    }},
    {"HelpQuarryWorkerQuest", "HelpQuarryWorkerQuest", {
      {"DarkDepths", "quest-mines-entrance"},
      {"SearchTheSouth", "quest-Npc-Damis-InMines-area"},
      {"ActivateTheElevator", "quest-elevator"},
    }},
    {"RoadToTheCity", "RoadToTheCityQuest", {
      {"GreatCity"},
      {"AnotherWayThrough", "quest-another-way-area"},
      {"TheWayUp", "quest-elevator"},
      {"TakeBackTheGates", "quest-satyr-gates-area"},
      {"GainTheGeneralsTrust-v3", "quest-BeforeTheGates-Gates", "GainTheGeneralsTrust-title", "GainTheGeneralsTrust-desc"},
    }},
    {"Bridgeworks", "BridgeworksQuest", {
      {"ThreatFromTheOtherSide", "quest-cyclops"},
      {"LookForSignsOfTheVolunteers", "quest-LookForSignsOfTheVolunteers"},
      {"FellowFighters"},
      {"ReportBackToWorker", "quest-Npc-Nikos"},
    }},
    {"ShadowOverTheWaters", "ShadowOverTheWaters", {
      {"DarknessFromTheDepths", "quest-black-hydra"},
      {"PhantomOfTheSea", "quest-white-hydra"},
      {"BlackOrWhite"},
    }},
    {"AGiftForTheOracle", "AGiftForTheOracle", {
      {"FindOffering"},
      {"OfferingToTheOracle"},
      {"BringTheOfferingToThePriestess", "quest-BringTheOfferingToThePriestess"},
    }},
    {"TheSavedHarvest", "TheSavedHarvest", {
      {"FieldOfDanger", "quest-fields-area"},
      {"ABrokenCart", "quest-fields-broken-cart-area"},
      {"MissingWheels", "quest-fields-wheel-area"},
      {"GoldenSheaves", "quest-fields-wheat-area"},
      {"PathToSafety", "quest-village-gates-north"},
      {"DefendTheHarvest", "quest-fields-broken-cart-defend-area"},
      {"ReportToEleni", "quest-Npc_Farmer_Eleni"},
    }},
    {"FixTheRoof", "FixTheRoof", {
      {"FindThePlanks", "quest-FindThePlanks"},
      {"RepairTheHole", "quest-RepairTheHole"},
      {"ReturnToTheOldMan", "quest-ReturnToTheOldMan"},
    }},
    {"EchoesInTheStone", "EchoesInTheStone", {
      {"SeekTheStoneSentinels", "quest-SeekTheStoneSentinels"},
      {"InspectThePillars", "quest-InspectThePillars"},
      {"TriggerTheReaction", "quest-InspectThePillars"},
    }},
    {"LostInTheGreen", "LostInTheGreen", {
      {"SearchTheWreckage", "quest-SearchTheWreckage"},
      {"NoSignOfLife"},
      {"FollowTheTrail"},
      {"SignsInTheMud", "quest-SignsInTheMud"},
      {"FendOffTheThreat", "quest-FendOffTheThreat"},
      {"SpeakWithTheFreighter", "quest-SpeakWithTheFreighter"},
      {"HealTheWoundedGuard", "quest-SpeakWithTheFreighter"},
    }},
    {"LastCampOfTheExplorers", "LastCampOfTheExplorers", {
      {"ABurnedBody"},
      {"ForgottenHistory"},
      {"TheBlackUrn"},
      {"WhatHappenedHere", "quest-LastCampOfTheExplorers"},
      {"TheBoneGeneral", "quest-TheBoneGeneral"},
    }},
    {"BeforeTheGates", "BeforeTheGates", {
      {"GainTheirTrust"},
      {"TheStoneAndTheSwarm", "quest-BeforeTheGates-Area"},
      {"StrikeDownTheLeader", "quest-BeforeTheGates-Area"},
      {"ReturnToTheGate", "quest-BeforeTheGates-Commander"},
      {"OpenTheGates", "quest-BeforeTheGates-Gates"},
    }},
    {"TheFlyingHorror", "TheFlyingHorror", {
      {"HearTheGuardsTale"},
      {"FindTheRitualBell", "quest-LastCampOfTheExplorers"},
      {"PlaceTheBellInTheNest", "quest-PlaceTheBellInTheNest"},
      {"BattleTheOraclesFury", "quest-BattleTheOraclesFury"},
    }},
    {"AVoiceInSilence", "AVoiceInSilence", {
      {"SearchTheOuterChapel", "quest-SearchTheOuterChapel"},
      {"FindTeMissingPriestess", "quest-SearchTheOuterChapel"},
      {"SpeakWithThePriestess", "quest-SpeakWithThePriestess"},
    }},
    {"WhatRemains", "WhatRemains", {
      {"FindTheRing", "quest-FindTheRing"},
      {"ReturnTheRing", "quest-ReturnTheRing"},
    }},
    {"AcropolisOfGods", "AcropolisOfGods", {
      {"LocateTheAcropolis"},
      {"ObtainExitPermit", "quest-Npc-Evander"},
      {"InquireAtMountainCity", "quest-MountainCity"},
      {"LeadToTheMountainPeakV2", "", "LeadToTheMountainPeak-title", "LeadToTheMountainPeak-desc", Unfinished},
    }},
    {"TheMountainCity", "TheMountainCity", {
      {"ReachMountainCity", "quest-MountainCity-Gates"},
      {"DeliverEvanderLetter", "quest-Npc-Kallias"},
      {"TheBypassingPath", "quest-TheBypassingPath"},
      {"TheBypassingPath2"},
      {"TheClosedDoor", "quest-TheClosedDoor"},
      {"HelpDefendTheGates", "quest-MountainCity-HelpDefendTheGates"},
      {"OpenTheGatesAndEnterCity", "quest-MountainCity-Gates"},
      {"HelpTheArchon", "quest-Npc-HelpTheArchon"},
    }},
    {"TheBoneTide", "TheBoneTide", {
      {"HoldTheBridge", "quest-HoldTheBridge"},
      {"BridgeConversation", "quest-BridgeConversation"},
      {"ClearTheCrypt", "quest-ClearTheCrypt"},
      {"PaymentInBlood", "quest-PaymentInBlood"},
      {"StoneSentinels", "quest-StoneSentinels"},
    }},
    {"TheMissingSquad", "TheMissingSquad", {
      {"FootstepsOfTheScouts", "quest-FootstepsOfTheScouts"},
      {"ContactTheScouts", "quest-SpeakWithTheScouts"},
      {"AidTheScouts1", "quest-AidTheScouts1", "AidTheScouts-title", "AidTheScouts-desc"},
      {"AidTheScouts2", "quest-AidTheScouts2", "AidTheScouts-title", "AidTheScouts-desc"},
      {"SpeakWithTheScouts", "quest-SpeakWithTheScouts"},
      {"ReportToArkas", "quest-Npc-Arkas"},
    }},
    {"TheCanyonThreat", "TheCanyonThreat", {
      {"FindTheAbandonedTemple", "quest-Npc-HelpTheArchon"},
      {"DiscoverTheSourceOfTheAttacks"},
      {"DefeatTheCreature", "quest-Medusa-Boss"},
      {"ReturnToTheArchon", "quest-Npc-Kallias"},
    }},
    {"GorgonTail", "QuestGorgonTail", {
      {"AskAboutTheGorgonTail", "quest-Npc-Pyrrhos"},
      {"ForgeBasicSchemas", "quest-Npc-Pyrrhos-Anvil"},
      {"WhatsNext", "quest-Npc-Pyrrhos"},
      {"ForgeSpecialSchemas", "quest-Npc-Pyrrhos-Anvil"},
      {"ReceiveGorgonTailSchemas", "quest-Npc-Pyrrhos"},
    }},
    {"EverlastingImpulse", "QuestEverlastingImpulse", {
      {"EchoOfALegend"},
      {"ForgottenReflectors", "quest-ForgottenReflectors"},
      {"TheAwakenedBeam"},
      {"TheClosedCycle"},
    }},
    {"EchoesOfBattle", "QuestEchoesOfBattle", {
      {"TalkToTheSurvivor", "quest-Zenon"},
      {"HelpTheWoundedSoldier", "quest-Zenon"},
      {"RepelTheAttackOnTheCity", "quest-MountainCity-HelpDefendTheGates"},
    }},
    {"CursedStrawField", "QuestCursedStrawField", {
      {"FixTheFieldsIssue"},
      {"AskBlacksmithForSickle", "quest-Npc-Pyrrhos"},
      {"ForgeTheSickle", "quest-Npc-Pyrrhos-Anvil"},
      {"UseTheSickleToCutTheCursedStraw", "quest-MountainCity-Fields"},
      {"DefeatAllRaisedCorpses", "quest-MountainCity-Fields"},
      {"FindPlaceToBurnTheStraw", "quest-MountainCity-BurnPlace"},
      {"FindLongerLadder"},
      {"CollectAllCutStraw", "quest-MountainCity-Fields"},
      {"BurnTheCursedStraw", "quest-MountainCity-BurnPlace"},
      {"TalkToTheFarmer", "quest-Npc-Kostas"},
    }},
  };
  // Each call hands out the same table. `StoryQuestData` keeps the address of its row, which holds
  // because the vector is const and never grows or moves. Take the result by reference: with a
  // copy, a `StoryQuestData` made from one of its rows would point into memory that goes away with
  // the copy. The keys are views of string literals and need no owner.
  return all;
}
