// The examples on pages are content: nobody should be refused what he was shown. They are read beside a copy of the
// content, which the check sees as pages/game/enemies/README.md-1.json and so on.
#pragma once
#include <fmt/format.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <string>

#include "engine/core/function_ref.hpp"
#include "engine/core/guarded.hpp"
#include "engine/data/json_node.hpp"
#include "engine/data/types.hpp"
#include "engine/platform/files.hpp"

namespace PageExamples {
namespace fs = std::filesystem;

// Some examples bring a class of their own, which nobody has built.
inline bool NeedsImaginedClass(const JsonNode& record, std::string_view page) {
  bool needs = false;
  record.Items([&](const JsonNode& item) { needs |= NeedsImaginedClass(item, page); });
  record.Members([&](std::string_view name, const JsonNode& value) {
    const std::string_view type = name == "$type" ? value.Text().value_or("") : "";
    needs |= !type.empty() && !TypeInfo::Find(type) && page.contains(fmt::format("class {} ", type));
    needs |= NeedsImaginedClass(value, page);
  });
  return needs;
}

// Others are a part of something, or show what the content has.
inline bool IsNew(const JsonNode& records, std::string_view page, std::string_view content) {
  bool isNew = !NeedsImaginedClass(records, page);
  records.Items([&](const JsonNode& record) {
    const auto name = record["$name"].Text();
    isNew &= name && record["$type"] && !content.contains(fmt::format("\"$name\": \"{}\"", *name));
  });
  return isNew;
}

// A text table names its file, "```json strings/en/Items.old-boar.json", and counts for all languages.
inline void AddTexts(const fs::path& copy, const fs::path& file, std::string_view table) {
  for (auto& language : fs::directory_iterator(copy / "strings"))
    if (language.is_directory()) std::ofstream(language.path() / file.filename()) << table;
}

inline JsonDocument Parse(std::string_view example, const fs::path& page) try {
  return JsonDocument(example);
} catch (const std::runtime_error& error) {
  throw std::runtime_error(fmt::format("{}: an example {}", page.string(), error.what()));
}

inline void Add(const fs::path& page, const fs::path& name, const fs::path& copy, std::string_view content) {
  constexpr std::string_view Begin = "\n```json", End = "\n```";
  const std::string text = Files::Read(page).value();
  int number = 0;
  for (size_t at = text.find(Begin); at != text.npos; at = text.find(Begin, at)) {
    const size_t line = text.find('\n', at + 1), end = text.find(End, line);
    const std::string file = text.substr(at + Begin.size(), line - at - Begin.size());
    std::string example = text.substr(line, end - line);
    at = end;
    ++number;
    if (!file.empty()) {
      AddTexts(copy, file.substr(1), example);
      continue;
    }
    if (example.contains("…")) continue;  // it leaves something out
    if (!example.starts_with("\n[")) example = fmt::format("[{}]", example);
    if (!IsNew(Parse(example, name).Root(), text, content)) continue;
    const fs::path target = copy / "pages" / fmt::format("{}-{}.json", name.string(), number);
    fs::create_directories(target.parent_path());
    std::ofstream(target) << example;
  }
}

// Made of links. Gives the text of all that it holds.
inline std::string Copy(const fs::path& folder, const fs::path& to) {
  std::string text;
  fs::create_directory(to);
  for (auto& entry : fs::recursive_directory_iterator(folder)) {
    const fs::path target = to / entry.path().lexically_relative(folder);
    if (entry.is_directory())
      fs::create_directory(target);
    else
      fs::create_symlink(entry.path(), target);
    if (entry.path().extension() == ".json") text += Files::Read(entry.path()).value();
  }
  return text;
}

// Calls `check` with a folder that goes afterwards.
inline void With(const fs::path& project, const fs::path& content, FunctionRef<void(const fs::path&)> check) {
  const fs::path copy = fs::temp_directory_path() / fmt::format("content-check-{}", getpid());
  const Finally remove{[&] { fs::remove_all(copy); }};
  const std::string known = Copy(content, copy);
  for (auto room : {"content", "engine", "game"})
    for (auto& entry : fs::recursive_directory_iterator(project / room))
      if (entry.path().extension() == ".md") Add(entry.path(), entry.path().lexically_relative(project), copy, known);
  check(copy);
}
}  // namespace PageExamples
