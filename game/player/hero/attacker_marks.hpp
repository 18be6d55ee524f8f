// What the hero needs to know about attackers. A component on the attacker's object implements these interfaces.
#pragma once
#include <string_view>

// An attacker that hurts without a blow, as vines do: the hero doesn't flinch.
class IHurtsWithoutBlow {
 public:
  virtual ~IHurtsWithoutBlow() = default;
};

// An attacker so harmless that being killed by it is an achievement.
class IUnlikelyKiller {
 public:
  virtual ~IUnlikelyKiller() = default;
  virtual std::string_view AchievementId() const = 0;
};

// An attacker whose blow earns an achievement if the hero survives it when nearly dead.
class INarrowlyEscaped {
 public:
  virtual ~INarrowlyEscaped() = default;
  virtual std::string_view EscapeAchievementId() const = 0;
};

// A pit or deep water that kills. It is a tag of the killing hit, and activates Player::ReviveDisabler with itself as
// the key.
class IDeadlyPit {
 public:
  virtual ~IDeadlyPit() = default;
};
