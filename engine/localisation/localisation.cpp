/*
 * Keeps the list of languages and looks up their texts. Load reads only the list; Tables::Get
 * reads the files of a table when it is first asked for and keeps the result. Text looks in the
 * given language and then in the first one, and TextOrName falls back further to the entry's name.
 * Load and Forget destroy the listed Locale objects, so references to them and views of their
 * texts end there.
 */
#include "engine/localisation/localisation.hpp"

#include <set>
#include <unordered_map>

#include "engine/core/log.hpp"
#include "engine/data/json_node.hpp"

namespace fs = std::filesystem;

static JsonDocument Open(const fs::path& file) try {
  return JsonDocument::Load(file);
} catch (const std::runtime_error& error) {
  throw std::runtime_error(fmt::format("{} {}", file.string(), error.what()));
}

struct Locale::Tables {
  using Entries = std::unordered_map<Name, std::string>;
  fs::path Folder;
  std::unordered_map<Name, Entries> All;  // the tables that were needed until now

  const Entries& Get(Name table) {
    // The empty table is put in first, so a table without files is searched for only once.
    // References to the map's elements stay valid as it grows, and so do views of texts handed out
    // earlier.
    auto [found, isNew] = All.try_emplace(table);
    if (!isNew || Folder.empty()) return found->second;
    std::set<fs::path> files;  // sorted, so that complaints come in the same order everywhere
    // The point after the name keeps "MasterMenu.json" out of the table "Master".
    for (auto& file : fs::directory_iterator(Folder))
      if (file.path().filename().string().starts_with(std::string(table.Text()) + ".")) files.insert(file.path());
    for (auto& file : files) Read(file, found->second);
    return found->second;
  }

  static void Read(const fs::path& file, Entries& to) {
    Guarded([&] {
      const auto document = Open(file);
      document.Root().Members([&](std::string_view name, JsonNode value) {
        auto text = value.Text();
        if (!text)
          Log::Error("{}: \"{}\" should be a text", file.string(), name);
        else if (!to.emplace(Name(name), std::string(*text)).second)
          Log::Error("{}: another file of the table has \"{}\" already", file.string(), name);
      });
    });
  }
};

namespace {
std::set<std::pair<uint64_t, uint64_t>> missing;  // entries that were logged already
}

// Code is declared before Rules, so it is already set when Culture::Of reads it.
Locale::Locale(std::string code) : Code(std::move(code)), Rules(Culture::Of(Code)), _tables(new Tables) {}
// Defined here since the unique_ptr needs the complete Tables to delete it.
Locale::~Locale() = default;

void Localisation::Load(const fs::path& strings) {
  const auto document = Open(strings / "locales.json");
  // Filled apart from _locales, so that a list that can't be read leaves the present languages as
  // they are.
  std::vector<std::unique_ptr<Locale>> locales;
  auto add = [&](std::string_view code, bool isComplete) {
    locales.emplace_back(new Locale(std::string(code)));
    locales.back()->_tables->Folder = strings / code;
    locales.back()->IsComplete = isComplete;
  };
  document.Root().Members([&](std::string_view code, JsonNode state) { add(code, state.Text() == "complete"); });
  document.Root().Items([&](JsonNode code) {
    if (!code.Text()) throw std::runtime_error((strings / "locales.json").string() + " should be a list of codes");
    add(*code.Text(), false);
  });
  if (locales.empty()) throw std::runtime_error((strings / "locales.json").string() + " has no language");
  Forget();
  _locales = std::move(locales);
  Changed.RaiseGuarded();
}

void Localisation::Forget() {
  _selected = nullptr;
  _locales.clear();
  missing.clear();
}

const Locale* Localisation::Find(std::string_view code) {
  for (auto& locale : _locales)
    if (locale->Code == code) return locale.get();
  return nullptr;
}

const Locale& Localisation::Selected() {
  if (_selected) return *_selected;
  static const Locale none("en");
  return _locales.empty() ? none : *_locales[0];
}

void Localisation::Select(const Locale& locale) {
  // Selecting the first language while none was chosen ends here too: _selected stays null, which
  // means the same.
  if (&locale == &Selected()) return;
  _selected = &locale;
  Changed.RaiseGuarded();
}

bool Localisation::RunsFromRight(const Locale& locale) {
  return Text("RtlSettings", "is-rtl", locale).value_or("no").starts_with("yes");
}

std::optional<std::string_view> Localisation::Text(Name table, Name entry, const Locale& locale) {
  auto& entries = locale._tables->Get(table);
  if (auto found = entries.find(entry); found != entries.end()) return found->second;
  // The first language ends the search, so the call below goes only one level deep.
  if (_locales.empty() || &locale == _locales[0].get()) return std::nullopt;
  return Text(table, entry, *_locales[0]);
}

std::string_view Localisation::TextOrName(Name table, Name entry, const Locale& locale) {
  if (auto text = Text(table, entry, locale)) return *text;
  if (!_locales.empty() && missing.emplace(table.Number(), entry.Number()).second)
    Log::Error("the string table \"{}\" has no \"{}\"", table.Text(), entry.Text());
  return entry.Text();
}

std::vector<Name> Localisation::Entries(Name table, const Locale& locale) {
  std::vector<Name> names;
  // Names that only the first language has are not added here.
  for (auto& [name, text] : locale._tables->Get(table)) names.push_back(name);
  std::ranges::sort(names);
  return names;
}
