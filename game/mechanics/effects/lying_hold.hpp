// Keeps those whom a power knocks down on the ground for longer.
#pragma once
#include <span>

#include "game/combat/character/lying_window.hpp"
#include "game/enemies/framework/ai.hpp"

// One serves a power for all enemies. The key is that of its factor on their animations.
class LyingHold : public Entity {
 public:
  explicit LyingHold(Name key, const Entity* whole = nullptr) : Entity(whole), _key(key) {}  // a member names its whole
  ~LyingHold() override { Dispose(); }

  // Called with the blow. Only a fall that begins from now on counts, and only if it does so within `waitLimit`
  // seconds; then the enemy lies `lyingScale` times as long, and `started` hears of it.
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
