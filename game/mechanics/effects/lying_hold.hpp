// Makes enemies that a power knocks down lie on the ground for longer.
#pragma once
#include <span>

#include "game/combat/character/lying_window.hpp"
#include "game/enemies/framework/ai.hpp"

// A power needs only one object for all enemies. `key` is the key of its factor in the enemies' SpeedScaler.
class LyingHold : public Entity {
 public:
  explicit LyingHold(Name key, const Entity* whole = nullptr) : Entity(whole), _key(key) {}  // members pass their owner
  ~LyingHold() override { Dispose(); }

  // To be called when the enemy is knocked down. If it is on the ground within `waitLimit` seconds, `started` is
  // called, and the enemy lies `lyingScale` times as long.
  void Hold(Ref<AI> enemy, std::span<const LyingWindow> windows, float lyingScale, double waitLimit,
            Callback<void(AI&)> started = {});
  void Release(Ref<AI> enemy);
  void Dispose();

  Name Key() const { return _key; }
  bool IsSlowing(Ref<AI> enemy) const;
  bool IsWaiting(Ref<AI> enemy) const;

  static float SpeedFor(float lyingScale) { return lyingScale > 1 ? 1 / lyingScale : 1; }
  static float LyingSeconds(const LyingWindow& window, float stateLength, float lyingScale);
  static bool CanStayDown(Ref<AI> enemy);

 private:
  struct Held {
    int Version = 0;  // a later hold of the same enemy takes over
    bool IsSlowed = false;
  };
  using Windows = std::vector<LyingWindow>;
  Task<> KeepDown(Ref<AI> enemy, Windows windows, float lyingScale, double giveUpAt, Callback<void(AI&)> started,
                  int version);
  Task<std::optional<LyingWindow>> WaitForFall(Ref<AI> enemy, Windows windows, double giveUpAt, int version);
  bool IsCurrent(Ref<AI> enemy, int version) const;
  bool GoesOn(Ref<AI> enemy, int version) const { return IsCurrent(enemy, version) && CanStayDown(enemy); }

  Name _key;
  Table<Ref<AI>, Held> _holds;
  int _version = 0;
};
