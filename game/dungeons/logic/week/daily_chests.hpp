// Which chests of a dungeon were opened under the current plan.
#pragma once
#include <memory>
#include <optional>

#include "engine/core/guid.hpp"
#include "game/dungeons/logic/dungeon_date.hpp"

class IDailyChestStore {
 public:
  virtual ~IDailyChestStore() = default;
  virtual bool IsOpened(const Guid& chestGuid) const = 0;
  virtual std::optional<DungeonDate> Day() const = 0;  // the plan that the chests belong to
  virtual void SetDay(DungeonDate day) = 0;
  virtual void ClearOpened() = 0;
};

class DailyChestLedger {
 public:
  explicit DailyChestLedger(std::shared_ptr<IDailyChestStore> store);

  IDailyChestStore& Store() const { return *_store; }

  // Forgets the chests of another plan. Says whether there was one.
  bool EnsureDay(DungeonDate generationDate);
  bool IsOpened(const Guid& chestGuid) const { return _store->IsOpened(chestGuid); }

 private:
  std::shared_ptr<IDailyChestStore> _store;
};
