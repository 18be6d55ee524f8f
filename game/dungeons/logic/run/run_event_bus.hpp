// Delivers the events of a dungeon run to all sinks.
#pragma once
#include <exception>
#include <functional>
#include <memory>
#include <vector>

#include "game/dungeons/logic/run/run_events.hpp"

// Subclasses override the handlers of the events that they need.
class IDungeonRunEventSink {
 public:
  virtual ~IDungeonRunEventSink() = default;

  virtual void OnRunStarted(const RunStarted&) {}
  virtual void OnEnemyKilled(const EnemyKilled&) {}
  virtual void OnPlayerDamaged(const PlayerDamaged&) {}
  virtual void OnPotionUsed(const PotionUsed&) {}
  virtual void OnPlayerBlocked(const PlayerBlocked&) {}
  virtual void OnTrapTriggered(const TrapTriggered&) {}
  virtual void OnBlockEntered(const BlockEntered&) {}
  virtual void OnChestOpened(const ChestOpened&) {}
  virtual void OnPickupCollected(const PickupCollected&) {}
  virtual void OnSlotResolved(const SlotResolved&) {}
  virtual void OnStageTimer(const StageTimer&) {}
  virtual void OnClearReached(const ClearReached&) {}
  virtual void OnRunEnded(const RunEnded&) {}
  virtual void OnDestructibleBroken(const DestructibleBroken&) {}
  virtual void OnShrineActivated(const ShrineActivated&) {}
  virtual void OnInscriptionRead(const InscriptionRead&) {}
};

// Sinks get each event in the order in which they subscribed. They may subscribe, unsubscribe and raise meanwhile: the
// event under way still goes to all sinks that were subscribed when it was raised, and a nested one is delivered first.
class DungeonRunEventBus {
 public:
  using Sink = std::shared_ptr<IDungeonRunEventSink>;

  // Called with each exception that a sink throws; the other sinks still get the event.
  std::function<void(const std::exception&)> ExceptionHandler;

  void Subscribe(Sink sink);  // ignored if the sink is already subscribed
  void Unsubscribe(const IDungeonRunEventSink* sink);

  void Raise(const RunStarted& e) const { Deliver(e, &IDungeonRunEventSink::OnRunStarted); }
  void Raise(const EnemyKilled& e) const { Deliver(e, &IDungeonRunEventSink::OnEnemyKilled); }
  void Raise(const PlayerDamaged& e) const { Deliver(e, &IDungeonRunEventSink::OnPlayerDamaged); }
  void Raise(const PotionUsed& e) const { Deliver(e, &IDungeonRunEventSink::OnPotionUsed); }
  void Raise(const PlayerBlocked& e) const { Deliver(e, &IDungeonRunEventSink::OnPlayerBlocked); }
  void Raise(const TrapTriggered& e) const { Deliver(e, &IDungeonRunEventSink::OnTrapTriggered); }
  void Raise(const BlockEntered& e) const { Deliver(e, &IDungeonRunEventSink::OnBlockEntered); }
  void Raise(const ChestOpened& e) const { Deliver(e, &IDungeonRunEventSink::OnChestOpened); }
  void Raise(const PickupCollected& e) const { Deliver(e, &IDungeonRunEventSink::OnPickupCollected); }
  void Raise(const SlotResolved& e) const { Deliver(e, &IDungeonRunEventSink::OnSlotResolved); }
  void Raise(const StageTimer& e) const { Deliver(e, &IDungeonRunEventSink::OnStageTimer); }
  void Raise(const ClearReached& e) const { Deliver(e, &IDungeonRunEventSink::OnClearReached); }
  void Raise(const RunEnded& e) const { Deliver(e, &IDungeonRunEventSink::OnRunEnded); }
  void Raise(const DestructibleBroken& e) const { Deliver(e, &IDungeonRunEventSink::OnDestructibleBroken); }
  void Raise(const ShrineActivated& e) const { Deliver(e, &IDungeonRunEventSink::OnShrineActivated); }
  void Raise(const InscriptionRead& e) const { Deliver(e, &IDungeonRunEventSink::OnInscriptionRead); }

 private:
  template <class Event> void Deliver(const Event& e, void (IDungeonRunEventSink::*handler)(const Event&)) const {
    auto sinks = _sinks;  // kept alive for this event, even if a sink unsubscribes meanwhile
    for (const Sink& sink : *sinks) {
      try {
        ((*sink).*handler)(e);
      } catch (const std::exception& error) {
        if (ExceptionHandler) ExceptionHandler(error);
      }
    }
  }

  using SinkList = std::vector<Sink>;
  std::shared_ptr<const SinkList> _sinks = std::make_shared<const SinkList>();  // replaced, never changed
};
