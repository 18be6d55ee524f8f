// The objectives that a dungeon can offer: what each asks for, and which stages it suits.
#pragma once
#include <algorithm>
#include <optional>
#include <string>
#include <vector>

#include "game/dungeons/logic/plan/stage_facts.hpp"
#include "game/dungeons/logic/star_mask.hpp"

enum class ObjectiveKind {
  OpenLastDoor,
  AllRooms,
  SideChambers,
  OpenChests,
  Relics,
  Braziers,
  Obelisks,
  HiddenRoom,
  Urns,
  Inscriptions,
  Vault,
  HpFloor,
  DamageBudget,
  NoPotions,
  KillStreak,
  BlockKills,
  TrapKills,
  ElementKills,
  SpeedClear,
  SlayAll,
  Multikill,
  NoPlates,
  NoTrapDamage,
  Mechanisms,
  VaultTimed,
  Kills,
};

enum class WinMoment { WhenReached, AtClear };

// The fact has to be at least `Min` and at most `Max`. In content, a `Max` below 1 means that there is no upper limit.
struct FactRequirement {
  StageFact Fact = StageFact::None;
  int Min = 0, Max = 0;
  void Describe(Fields& f);
};

// The target is at most this part of a fact.
struct ClampRule {
  StageFact Fact = StageFact::None;
  double Factor = 1;

  bool IsSet() const { return Fact != StageFact::None; }
  void Describe(Fields& f);
};

// The fact has to be at least the target plus the offset.
struct TargetRequirement {
  StageFact Fact = StageFact::None;
  int Offset = 0;
  void Describe(Fields& f);
};

struct CountTimeRule {
  StageFact CountFact = StageFact::None;
  double BaseSeconds = 0, SecondsPerCount = 0;

  bool IsSet() const { return CountFact != StageFact::None; }
  void Describe(Fields& f);
};

// Lists by floor start with floor 1; their last entry applies to all deeper floors.
struct ObjectiveSpec {
  std::string Id;
  ObjectiveSlot Slot = ObjectiveSlot::Clear;
  ObjectiveKind Kind = ObjectiveKind::OpenLastDoor;
  std::string Group;  // objectives of one group should not meet in a stage
  double Weight = 1;
  int MinFloor = 1;
  std::vector<int> Target;                 // by floor
  std::vector<int> Second;                 // by floor: another number that the kind may need
  StageFact TargetFact = StageFact::None;  // what the target is derived from
  std::vector<int> MaxTarget;              // by floor: with a larger derived target the stage is unsuited
  std::vector<double> Factor;              // by floor
  int RoundTo = 0;                         // the step of derived targets
  int MinValue = 0, MaxValue = 0;          // bounds of derived times, in seconds; below 1: no bound
  int MinTarget = 0;                       // a stage that offers less is unsuited
  ClampRule Clamp;
  std::vector<FactRequirement> Requires;
  std::vector<TargetRequirement> RequiresAboveTarget;
  CountTimeRule TimeFromCount;
  std::vector<DungeonElement> Elements;  // one of them is drawn
  bool CanFail = false;
  WinMoment WinsAt = WinMoment::WhenReached;

  void Describe(Fields& f);  // as stored in files

  static int PerFloor(const std::vector<int>& values, int floor) { return At(values, floor, 0); }
  static double PerFloor(const std::vector<double>& values, int floor) { return At(values, floor, 1.0); }

 private:
  template <class T> static T At(const std::vector<T>& values, int floor, T without) {
    if (values.empty()) return without;
    return values[std::min(size_t(std::max(floor, 1)), values.size()) - 1];
  }
};

// All objectives that a dungeon can have. Clear objectives are picked from Easy.
struct ObjectivePool {
  std::optional<ObjectiveSpec> Clear;
  std::vector<ObjectiveSpec> Easy;
  std::optional<ObjectiveSpec> FallbackEasy;
  std::vector<ObjectiveSpec> Exploration, Trial;
  std::optional<ObjectiveSpec> FallbackExploration, FallbackTrial;
};
