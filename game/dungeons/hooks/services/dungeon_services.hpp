// The services of the dungeons, for code to which they can't be passed. The pointers are set when the game starts;
// before that they are null.
#pragma once
#include "engine/core/ref.hpp"

// Their headers are in this folder, except for the last one.
class IDungeonCalendar;
class IDungeonMeta;
class IDungeonModifiers;
class IDungeonObjectives;
class IDungeonPlans;
class IDungeonReturnStore;  // game/dungeons/logic/run/return_point.hpp

struct DungeonServices {
  DungeonServices() = delete;

  static inline Ref<IDungeonModifiers> Modifiers;
  static inline Ref<IDungeonPlans> Plans;
  static inline Ref<IDungeonCalendar> Calendar;
  static inline Ref<IDungeonMeta> Meta;
  static inline Ref<IDungeonReturnStore> ReturnPoint;
  static inline Ref<IDungeonObjectives> Objectives;
};
