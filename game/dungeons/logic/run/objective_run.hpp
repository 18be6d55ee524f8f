// Follows the objectives of a stage while it is played: what is reached, won and lost.
#pragma once
#include <array>
#include <limits>
#include <set>
#include <vector>

#include "game/dungeons/logic/run/objective_run_context.hpp"
#include "game/dungeons/logic/run/run_event_bus.hpp"
#include "game/dungeons/logic/star_mask.hpp"

enum class ObjectiveState { InProgress, Won, Failed };
enum class ObjectiveChangeKind { Progress, Won, Failed };

struct ObjectiveProgress {
  ObjectiveSlot Slot = ObjectiveSlot::Clear;
  int Current = 0, Target = 0;
  ObjectiveState State = ObjectiveState::InProgress;

  friend bool operator==(const ObjectiveProgress&, const ObjectiveProgress&) = default;
};

struct ObjectiveChange {
  ObjectiveSlot Slot = ObjectiveSlot::Clear;
  ObjectiveChangeKind Kind = ObjectiveChangeKind::Progress;
  ObjectiveProgress Progress;  // right after the change

  friend bool operator==(const ObjectiveChange&, const ObjectiveChange&) = default;
};

// An objective that is won or lost stays so, and none changes after the end of the run. When two objectives of a run
// ask for the same kind of thing, only the first of them makes progress.
class ObjectiveRun : public IDungeonRunEventSink {
 public:
  // `prediction` fills in the fields that aren't set in the context, and limits how many kills the objectives ask for.
  // It may be null.
  explicit ObjectiveRun(ObjectiveRunContext context, const PredictedStage* prediction = nullptr);

  StageKey Stage() const { return _context.Stage; }
  StarMask WonThisRun() const;
  bool IsCleared() const { return _cleared; }

  const PickedObjective& GetPick(ObjectiveSlot slot) const { return _slots.at(size_t(slot)).Pick; }
  ObjectiveProgress GetProgress(ObjectiveSlot slot) const { return _slots.at(size_t(slot)).Progress(); }

  std::vector<ObjectiveChange> DrainChanges();  // since the last call, oldest first

  void OnRunStarted(const RunStarted& e) override;
  void OnEnemyKilled(const EnemyKilled& e) override;
  void OnPlayerDamaged(const PlayerDamaged& e) override;
  void OnPotionUsed(const PotionUsed& e) override;
  void OnPlayerBlocked(const PlayerBlocked& e) override;
  void OnTrapTriggered(const TrapTriggered& e) override;
  void OnBlockEntered(const BlockEntered& e) override;
  void OnChestOpened(const ChestOpened& e) override;
  void OnPickupCollected(const PickupCollected& e) override;
  void OnSlotResolved(const SlotResolved& e) override;
  void OnStageTimer(const StageTimer& e) override;
  void OnClearReached(const ClearReached& e) override;
  void OnRunEnded(const RunEnded& e) override;
  void OnDestructibleBroken(const DestructibleBroken& e) override;
  void OnShrineActivated(const ShrineActivated& e) override;
  void OnInscriptionRead(const InscriptionRead& e) override;

 private:
  struct Objective {
    ObjectiveSlot Slot;
    PickedObjective Pick;
    int Current = 0;
    ObjectiveState State = ObjectiveState::InProgress;
    bool WonAtStart = false;  // nothing is left to do for it

    ObjectiveProgress Progress() const { return {Slot, Current, Pick.Target, State}; }
  };
  using Guids = std::set<Guid>;

  Objective* Find(ObjectiveKind kind);
  bool IsOpen(const Objective& objective) const;
  void Change(Objective& objective, ObjectiveChangeKind kind);
  void SetProgress(Objective& objective, int value);
  void SetProgress(ObjectiveKind kind, int value);
  void Increment(ObjectiveKind kind);
  void Win(Objective& objective);
  void Fail(Objective& objective);
  void Fail(ObjectiveKind kind);
  void CountNew(Guids& seen, const Guid& guid, std::initializer_list<ObjectiveKind> kinds);

  void CountChestsOpenedEarlier(const IDailyChestStore& chests);
  void CountKill(const EnemyKilled& e);
  void CountKillStreak(double time);
  void ResolveSlot(const Guid& slot);
  void UpdateKillCounts();
  void Clear(double time);

  ObjectiveRunContext _context;
  std::array<Objective, 3> _slots;  // by ObjectiveSlot
  std::vector<ObjectiveChange> _pending;
  bool _started = false, _cleared = false, _over = false;

  Guids _enteredBlocks, _enteredSideChambers, _openedChests, _brokenUrns, _brokenMechanisms, _litShrines,
      _readInscriptions, _relics;

  // Planned enemies count once, however they disappear. Others that have a slot count once if they are killed, and
  // those without a slot each time.
  Guids _resolvedSlots, _unplannedKills, _guardKills;
  int _unslottedKills = 0;

  int _streak = 0;                 // kills since the player was last hurt
  std::vector<double> _killTimes;  // of the latest kills
  double _lastBlockTime = -std::numeric_limits<double>::infinity();

  double _startTime = 0;
  double _maxHpAtStart = 0, _hpLost = 0;
};
