// A room's task, which steles show.
#pragma once
#include "engine/localisation/loc_string.hpp"

class IDungeonTaskSource {
 public:
  virtual ~IDungeonTaskSource() = default;

  virtual bool HasTask() const = 0;  // until it is done
  virtual LocString TaskText() const = 0;
  virtual void ShowTask();  // in a popup, if there is a task
};
