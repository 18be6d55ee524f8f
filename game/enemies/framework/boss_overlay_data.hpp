// What the banner shows of a boss: its name and health.
#pragma once
#include <span>

#include "engine/localisation/loc_string.hpp"
#include "game/enemies/framework/boss.hpp"

class Health;

class IBossOverlayData : public IBoss {
 public:
  virtual LocString Title() const = 0;
  virtual LocString SubTitle() const = 0;
  virtual bool IsAlive() const = 0;
  virtual Ref<::Health> Health() const = 0;  // the main pool; may be null
  virtual std::span<const Ref<::Health>> AdditionalHealths() const { return {}; }

  Event<> Death;
};
