// Save texts: one JSON object that holds a whole tree.
#pragma once
#include <atomic>
#include <string>
#include <string_view>

#include "engine/core/json_writer.hpp"
#include "game/core/properties_container.hpp"

class ObservableTreeSerializer {
 public:
  Event<PropertiesContainer&> TreeOverridden;

  // The text of a tree without what carries one of the tags. It may be written on a worker while nothing changes the
  // tree.
  std::string ToJson(const PropertiesContainer& tree, TreeElementsTags skip = {}) const;

  // Writes the values of the text into the tree and makes the items that it names; a text of an older game is brought
  // up to date (IFromOlderSaves). False, and nothing changed, if it isn't the text of such a tree. A value that can't
  // be read is logged and stays as it was.
  bool FromJsonOverride(std::string_view json, PropertiesContainer& tree, TreeElementsTags skip = {});
  static bool IsOverriding();  // for who hears of a change: it comes from another copy, and was earned there

 private:
  mutable std::atomic<size_t> _lastSize = 0;  // the next text will be about as long
};
