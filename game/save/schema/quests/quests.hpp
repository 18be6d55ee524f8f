// The hero's quests, except merchants' orders and the daily quests of the dungeons.
#pragma once
#include "game/save/schema/quests/ascension_guides.hpp"
#include "game/save/schema/quests/dungeon_quests.hpp"
#include "game/save/schema/quests/story_quests.hpp"

// Gathers the hero's quest records in one container, so that code reaches a quest as a member and
// a save finds it by its text key. Each member is built with this container as its parent and a
// key of its own. The leading :: is needed where a member has the same name as its type, since
// inside the struct the bare name would mean the member. The quests hold their own states and
// steps; nothing here links one quest to another.
struct Quests : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  // This is a flag beside the quests, not a quest, so it has no State, Seen or steps.
  ObservableProperty<bool> ShowIsInDevelopmentIndicatorV1{this, "ShowIsInDevelopmentIndicatorV1"};

  ::MainQuest MainQuest{this, "MainQuest"};
  ::TheForgottenTemple TheForgottenTemple{this, "TheForgottenTemple"};
  // The type's name differs from the member's here, so it needs no leading ::.
  RestoreTheLighthouseQuest RestoreTheLighthouse{this, "RestoreTheLighthouse"};
  DefendTheVillageQuest DefendTheVillage{this, "DefendTheVillage"};
  ::ClearThePort ClearThePort{this, "ClearThePort"};
  ::ThePowerOfNature ThePowerOfNature{this, "ThePowerOfNature"};
  ::SecretsOfTheLostCave SecretsOfTheLostCave{this, "SecretsOfTheLostCave"};
  ::HelpQuarryWorkerQuest HelpQuarryWorkerQuest{this, "HelpQuarryWorkerQuest"};
  ::RoadToTheCity RoadToTheCity{this, "RoadToTheCity"};
  ::Bridgeworks Bridgeworks{this, "Bridgeworks"};
  ::ShadowOverTheWaters ShadowOverTheWaters{this, "ShadowOverTheWaters"};
  ::AGiftForTheOracle AGiftForTheOracle{this, "AGiftForTheOracle"};
  ::TheSavedHarvest TheSavedHarvest{this, "TheSavedHarvest"};
  ::FixTheRoof FixTheRoof{this, "FixTheRoof"};
  ::EchoesInTheStone EchoesInTheStone{this, "EchoesInTheStone"};
  ::LostInTheGreen LostInTheGreen{this, "LostInTheGreen"};
  ::LastCampOfTheExplorers LastCampOfTheExplorers{this, "LastCampOfTheExplorers"};
  ::BeforeTheGates BeforeTheGates{this, "BeforeTheGates"};
  ::TheFlyingHorror TheFlyingHorror{this, "TheFlyingHorror"};
  ::AVoiceInSilence AVoiceInSilence{this, "AVoiceInSilence"};
  ::WhatRemains WhatRemains{this, "WhatRemains"};
  ::AcropolisOfGods AcropolisOfGods{this, "AcropolisOfGods"};
  ::TheMountainCity TheMountainCity{this, "TheMountainCity"};
  ::TheBoneTide TheBoneTide{this, "TheBoneTide"};
  ::TheMissingSquad TheMissingSquad{this, "TheMissingSquad"};
  ::TheCanyonThreat TheCanyonThreat{this, "TheCanyonThreat"};
  ::GorgonTail GorgonTail{this, "GorgonTail"};
  ::EverlastingImpulse EverlastingImpulse{this, "EverlastingImpulse"};
  ::EchoesOfBattle EchoesOfBattle{this, "EchoesOfBattle"};
  ::CursedStrawField CursedStrawField{this, "CursedStrawField"};

  // The three doors share one type and differ only in their keys, which must therefore stay
  // distinct. Each has its own four steps: completing OpenTheDoor here leaves the same step of
  // DungeonDoorEchoes as it was.
  DungeonDoorQuest DungeonDoorVillage{this, "DungeonDoorVillage"};
  DungeonDoorQuest DungeonDoorDeadForest{this, "DungeonDoorDeadForest"};
  DungeonDoorQuest DungeonDoorEchoes{this, "DungeonDoorEchoes"};

  AscensionGuideQuests AscensionGuides{this, "AscensionGuides"};
};
