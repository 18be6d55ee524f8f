// Examples on pages are checked like content, so that they work when somebody copies them. They are added to a copy of
// the content, where they are called pages/game/enemies/README.md-1.json and so on.
#pragma once
#include <fmt/format.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <string>

#include "engine/core/function_ref.hpp"
#include "engine/core/guarded.hpp"
#include "engine/core/json_writer.hpp"
#include "engine/data/json_node.hpp"
#include "engine/data/types.hpp"
#include "engine/platform/files.hpp"

namespace PageExamples {
namespace fs = std::filesystem;

// Whether the example needs a class that exists only on its page.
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

// Whether the example is complete and new. Some are only a part of a record, or show what the content already has.
inline bool IsNew(const JsonNode& records, std::string_view page, std::string_view content) {
  bool isNew = !NeedsImaginedClass(records, page);
  records.Items([&](const JsonNode& record) {
    const auto name = record["$name"].Text();
    isNew &= name && record["$type"] && !content.contains(fmt::format("\"$name\": \"{}\"", *name));
  });
  return isNew;
}

inline JsonDocument Parse(std::string_view example, const fs::path& page) try {
  return JsonDocument(example);
} catch (const std::runtime_error& error) {
  throw std::runtime_error(fmt::format("{}: an example {}", page.string(), error.what()));
}

// An example with a file name, such as "```json strings/en/Items.old-boar.json", is a text table. All languages get
// those of its texts that no contributor has copied. The file gets another name, since his own may have this one.
inline void AddTexts(const fs::path& copy, const fs::path& file, const JsonNode& examples) {
  const std::string stem = file.stem().string(), table = stem.substr(0, stem.find('.')) + ".";
  std::string known;  // the table's files in all languages
  for (auto& entry : fs::recursive_directory_iterator(copy / "strings"))
    if (entry.path().filename().string().starts_with(table)) known += Files::Read(entry.path()).value();
  JsonWriter texts;
  texts.BeginObject();
  examples.Members([&](std::string_view name, const JsonNode& text) {
    if (!known.contains(fmt::format("\"{}\":", name))) texts.Name(name).Value(text.Text().value());
  });
  texts.EndObject();
  for (auto& language : fs::directory_iterator(copy / "strings"))
    if (language.is_directory()) std::ofstream(language.path() / (stem + ".example.json")) << texts.Text();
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
      AddTexts(copy, file.substr(1), Parse(example, name).Root());
      continue;
    }
    if (example.contains("…")) continue;  // an incomplete example
    if (!example.starts_with("\n[")) example = fmt::format("[{}]", example);
    if (!IsNew(Parse(example, name).Root(), text, content)) continue;
    const fs::path target = copy / "pages" / fmt::format("{}-{}.json", name.string(), number);
    fs::create_directories(target.parent_path());
    std::ofstream(target) << example;
  }
}

// Copies a folder, with links instead of its files. Returns the text of all its JSON files.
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

// Calls `check` with the copy, which is deleted afterwards.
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
