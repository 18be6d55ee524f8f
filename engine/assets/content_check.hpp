// What authors want to know before a game runs: all that is wrong in the content folder.
#pragma once
#include <filesystem>
#include <set>
#include <string>
#include <vector>

class Component;
class ContentLeads;
struct TypeInfo;

struct ContentCheck {
  using Rule = void (*)(const ContentLeads& leads, ContentCheck& check);

  std::vector<std::string> Problems;
  int Assets = 0, Scenes = 0, NewGuids = 0;
  std::set<const TypeInfo*> Used;  // the classes of all assets and components that the files hold

  // For the Validate of classes that don't all need a Guid: this one does, and lacks it.
  static void NoteMissingGuid(const Component& component, std::string_view field);

  // Reads everything, scenes too, and asks the classes' own rules. Guids that are missing where an asset or object
  // needs one of its own can be written into the files: they would be others at every start. The game's own rule is
  // asked while all assets are there.
  static ContentCheck Run(const std::filesystem::path& folder, bool writesGuids = false, Rule rule = nullptr);
};
