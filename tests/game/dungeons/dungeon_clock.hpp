// A clock that the test sets, in place of the game's.
#pragma once
#include "game/save/schema/storage.hpp"
#include "game/services/time/server_time.hpp"
#include "tests/game/support/game_test.hpp"

struct DungeonClock : Entity, IDateTimeProvider, IServerDateTimeProvider, IDateTimeProviderDebug {
  DateTime Time{2024, 3, 6, 12};  // a Wednesday
  bool Synced = false;

  DateTime Now() const override { return Time + Offset(); }
  DateTime UtcNow() const override { return Now(); }
  bool IsDateTimeSynchronized() const override { return Synced; }

  void Use() {  // also forgets the date that the dungeons stored at the start, which is later than this clock's
    Facade::DateTimeProvider = this;
    Facade::ServerDateTimeProvider = this;
    Facade::Storage->SharedStorage->Progress.DungeonTrustedDate = 0;
  }
};
