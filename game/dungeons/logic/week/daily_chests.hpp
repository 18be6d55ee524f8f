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
  virtual std::optional<DungeonDate> Day() const = 0;  // of the plan under which the chests were opened
  virtual void SetDay(DungeonDate day) = 0;
  virtual void ClearOpened() = 0;
};

class DailyChestLedger {
 public:
  explicit DailyChestLedger(std::shared_ptr<IDailyChestStore> store);

  IDailyChestStore& Store() const { return *_store; }

  // Forgets the opened chests unless they belong to this plan. Returns false if they belonged to this one or to none.
  bool EnsureDay(DungeonDate generationDate);
  bool IsOpened(const Guid& chestGuid) const { return _store->IsOpened(chestGuid); }

 private:
  std::shared_ptr<IDailyChestStore> _store;
};
