// What the hero asks about those who hurt him. An attacker says so by a component on his object.
#pragma once
#include <string_view>

// Hurts without a blow, as vines do: the hero doesn't reel.
class IHurtsWithoutBlow {
 public:
  virtual ~IHurtsWithoutBlow() = default;
};

// So harmless that to be killed by it is an achievement.
class IUnlikelyKiller {
 public:
  virtual ~IUnlikelyKiller() = default;
  virtual std::string_view AchievementId() const = 0;
};

// To outlive its blow when nearly dead is an achievement.
class INarrowlyEscaped {
 public:
  virtual ~INarrowlyEscaped() = default;
  virtual std::string_view EscapeAchievementId() const = 0;
};

// A pit or deep water. It travels with the killing hit as a tag, and is the key by which it forbids a revive.
class IDeadlyPit {
 public:
  virtual ~IDeadlyPit() = default;
};
