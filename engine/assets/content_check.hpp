// Finds what is wrong in the content folder, so that authors see it before the game runs.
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

  // For Validate functions: notes that this component needs a Guid and has none. It is meant for classes of which only
  // some components need one.
  static void NoteMissingGuid(const Component& component, std::string_view field);

  // Reads all assets and scenes and calls the classes' own rules. With `writesGuids`, missing Guids are written into
  // the files. `rule` is the game's own rule, called while all assets are loaded.
  static ContentCheck Run(const std::filesystem::path& folder, bool writesGuids = false, Rule rule = nullptr);
};
