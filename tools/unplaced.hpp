// Finds registered classes that no content uses and no code creates: such a class has never run in a game.
#pragma once
#include <fmt/format.h>

#include <fstream>
#include <map>
#include <set>

#include "engine/assets/asset.hpp"
#include "engine/assets/content_check.hpp"
#include "engine/data/types.hpp"
#include "engine/scene/scene_object.hpp"
#include "game/masteries/mastery_active_skill_data.hpp"
#include "tools/game_sources.hpp"

namespace Unplaced {
constexpr std::string_view ExceptionsFile = "tools/never-placed.txt";

// The registered classes whose names follow `lead` in a source text.
inline std::vector<const TypeInfo*> ClassesAfter(std::string_view lead, std::string_view source) {
  std::vector<const TypeInfo*> found;
  for (size_t at = source.find(lead); at != source.npos; at = source.find(lead, at)) {
    at += lead.size();
    if (auto* type = TypeInfo::Find(source.substr(at, source.find_first_of(">),", at) - at))) found.push_back(type);
  }
  return found;
}

// A base class runs wherever a class that derives from it does.
inline std::set<const TypeInfo*> WithTheirBases(const std::set<const TypeInfo*>& classes) {
  std::set<const TypeInfo*> all;
  SceneObject& holder = SceneObject::MakeTemplate("classes");
  for (const TypeInfo* type : classes) {
    if (!type || type->IsTransform) continue;
    const Ptr<Asset> asset = type->Asset ? type->Asset->Make() : nullptr;
    Entity* example = asset.Get();
    if (type->Component) example = &holder.Add(*type->Component);
    for (const TypeInfo* base : TypeInfo::All())
      if (example && base->Cast(example)) all.insert(base);
  }
  holder.DestroyNow();
  return all;
}

// A skill is used if the mastery node that names it is used.
inline void AddSkills(std::set<const TypeInfo*>& used) {
  for (const TypeInfo* type : std::set(used)) {
    const Ptr<Asset> asset = type && type->Asset ? type->Asset->Make() : nullptr;
    if (const auto node = asset.As<MasteryActiveSkillData>()) used.insert(node->SkillType());
  }
}

// A line of ExceptionsFile that is no longer needed is a problem, too.
inline void Check(const std::filesystem::path& project, const std::vector<GameSource>& sources, ContentCheck& check) {
  std::multimap<std::string, const TypeInfo*> registered;  // by file
  std::set<const TypeInfo*> used = check.Used;
  for (const GameSource& source : sources) {
    for (auto* type : ClassesAfter("REGISTER_TYPE(", source.Text))
      if (type->Component || type->Asset) registered.emplace(source.File, type);
    for (std::string_view maker : {"Add<", "Make<", "RowOf<"})
      for (auto* type : ClassesAfter(maker, source.Text)) used.insert(type);
  }
  AddSkills(used);
  used = WithTheirBases(used);

  std::ifstream exceptions(project / ExceptionsFile);
  for (std::string line; std::getline(exceptions, line);) {
    if (line.empty() || line.starts_with('#')) continue;
    const std::string name = line.substr(0, line.find(':'));
    const TypeInfo* type = TypeInfo::Find(name);
    if (!type || !used.insert(type).second)
      check.Problems.push_back(fmt::format("{}: {} is {}", ExceptionsFile, name, type ? "placed" : "no class"));
  }

  for (auto& [file, type] : registered)
    if (!used.contains(type))
      check.Problems.push_back(
          fmt::format("{}: nothing in the content uses {}, so that it never runs", file, type->Name));
}
}  // namespace Unplaced
