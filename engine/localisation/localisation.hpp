// The languages of the game and their texts.
//
// `strings/locales.json` lists the languages: {"en": "complete", "ar": "begun"}. A mere list of codes will do too. The
// texts of a table are in `strings/en/Master.json`, or in several files beside it, `Master.anything.json`:
// {"yes": "Yes", "days left": "{0} {0:one=day|other=days} left"}.
#pragma once
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/core.hpp"
#include "engine/core/name.hpp"
#include "engine/localisation/culture.hpp"

struct Locale {
  std::string Code;  // "uk", "zh-Hant"
  const Culture& Rules;
  bool IsComplete = false;  // it has every text: the content check sees to that

 private:
  friend class Localisation;
  struct Tables;
  explicit Locale(std::string code);
  std::unique_ptr<Tables> _tables;

 public:
  ~Locale();
};

class Localisation {
 public:
  // Reads the list of languages; tables are read when they are first needed. Selects the first language. Its texts are
  // also used where another language has none. Throws std::runtime_error if the list can't be read.
  static void Load(const std::filesystem::path& strings);
  static void Forget();  // unloads all languages, so that the folder may be deleted

  // In the order of the file; empty before Load.
  static const std::vector<std::unique_ptr<Locale>>& Locales() { return _locales; }
  static const Locale* Find(std::string_view code);
  static const Locale& Selected();
  static void Select(const Locale& locale);  // raises Changed if it is another one
  static inline Event<> Changed;
  static bool RunsFromRight(const Locale& locale = Selected());  // if "RtlSettings/is-rtl" begins with "yes"

  // The text as it is in the table, with its placeholders; nullopt if neither this language nor the first one has it.
  static std::optional<std::string_view> Text(Name table, Name entry, const Locale& locale = Selected());

  // Like Text, but returns the name of the entry if there is no text. Each missing text is logged once.
  static std::string_view TextOrName(Name table, Name entry, const Locale& locale = Selected());

  // All entries of a table in one language: for checks.
  static std::vector<Name> Entries(Name table, const Locale& locale = Selected());

 private:
  static inline std::vector<std::unique_ptr<Locale>> _locales;
  static inline const Locale* _selected = nullptr;
};
