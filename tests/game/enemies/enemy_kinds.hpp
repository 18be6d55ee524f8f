// The kinds of enemies, found in the content, so that the tests of all kinds include a new one by themselves.
#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "engine/data/json_node.hpp"
#include "engine/platform/files.hpp"

struct EnemyKind {
  std::string Name;  // of its template, after "Enemy-"
  bool IsBoss = false;

  // All templates of enemies that set the field `family`. Others, such as SatyrChampion, inherit it from one of these.
  // Parameters of tests are made before any content is open, so this reads the files.
  static std::vector<EnemyKind> All() {
    std::vector<EnemyKind> all;
    for (auto& file : std::filesystem::recursive_directory_iterator("content")) {
      if (file.path().extension() != ".json") continue;
      const std::string text = Files::Read(file.path()).value();
      if (!text.contains("\"family\"") || !text.contains("\"Enemy-")) continue;
      const bool isBoss = file.path().parent_path().filename() == "bosses";
      const JsonDocument document(text);
      const auto add = [&](const JsonNode& record) {
        constexpr std::string_view Prefix = "Enemy-";
        const std::string_view name = record["$name"].Text().value_or("");
        bool hasFamily = false;
        record["root"]["components"].Items([&](const JsonNode& part) { hasFamily |= bool(part["family"]); });
        if (hasFamily && name.starts_with(Prefix)) all.push_back({std::string(name.substr(Prefix.size())), isBoss});
      };
      document.Root().Items(add);
      add(document.Root());
    }
    std::ranges::sort(all, {}, &EnemyKind::Name);
    return all;
  }

  // Returns the names in `also`, and all kinds except those in `but` and except bosses, which have tests of their own.
  static std::vector<std::string> Common(std::vector<std::string> also, const std::vector<std::string>& but = {}) {
    for (const EnemyKind& kind : All())
      if (!kind.IsBoss && std::ranges::find(but, kind.Name) == but.end()) also.push_back(kind.Name);
    return also;
  }
};
