// The services of the dungeons, for code that nobody hands any. Each fills its own place when the game starts; whoever
// finds a place empty does without.
#pragma once
#include "engine/core/ref.hpp"

class IDungeonCalendar;
class IDungeonMeta;
class IDungeonModifiers;
class IDungeonObjectives;
class IDungeonPlans;
class IDungeonReturnStore;  // game/dungeons/logic/run/return_point.hpp

// The others have a header each beside this one.
struct DungeonServices {
  DungeonServices() = delete;

  static inline Ref<IDungeonModifiers> Modifiers;
  static inline Ref<IDungeonPlans> Plans;
  static inline Ref<IDungeonCalendar> Calendar;
  static inline Ref<IDungeonMeta> Meta;
  static inline Ref<IDungeonReturnStore> ReturnPoint;
  static inline Ref<IDungeonObjectives> Objectives;
};
