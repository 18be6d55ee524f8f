// Writes a save tree as JSON, and reads it back.
#pragma once
#include <atomic>
#include <string>
#include <string_view>

#include "engine/core/json_writer.hpp"
#include "game/core/properties_container.hpp"

class ObservableTreeSerializer {
 public:
  Event<PropertiesContainer&> TreeOverridden;

  // Returns the JSON of the tree, without the elements that have any of the `skip` tags. May be called on a worker
  // thread if nothing changes the tree meanwhile.
  std::string ToJson(const PropertiesContainer& tree, TreeElementsTags skip = {}) const;

  // Reads JSON into the tree: sets its values, creates its items and upgrades older saves (IFromOlderSaves). Returns
  // false and changes nothing if the text isn't valid JSON or lacks the tree's key. A value that SetValueText refuses
  // is logged and stays unchanged.
  bool FromJsonOverride(std::string_view json, PropertiesContainer& tree, TreeElementsTags skip = {});
  static bool IsOverriding();  // true while a save is read: listeners mustn't grant rewards again

 private:
  mutable std::atomic<size_t> _lastSize = 0;  // the next text will be about as long
};
