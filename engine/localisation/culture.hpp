// How a language writes numbers and dates, and which words go with a number.
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

class Culture {
 public:
  static const Culture& Of(std::string_view code);  // "zh-Hant"; English rules for an unknown code
  static const Culture& English();

  // The default culture of NumberText and FormatText, whatever the game's language is. English until SetCurrent is
  // called.
  static const Culture& Current() { return _current ? *_current : English(); }
  static void SetCurrent(const Culture& culture) { _current = &culture; }

  std::string Code, DecimalPoint, GroupSeparator, Minus;
  int FirstGroup = 3, OtherGroups = 3;  // how many digits stand together: 12,34,567 in some languages

  std::string_view Plural(double number) const;  // "zero", "one", "two", "few", "many" or "other"

  enum class MonthForm : uint8_t { Alone, AfterDay, Short };
  std::string Month(int month, MonthForm form) const;  // 1 to 12
  bool DayBeforeMonth() const;

  std::string OwnName() const;                      // the language as it calls itself: "Deutsch"
  std::string Titled(std::string_view text) const;  // each word begins with a capital, the rest is lower case

  Culture(const Culture&) = delete;
  ~Culture();

 private:
  explicit Culture(std::string_view code);
  struct Rules;
  std::unique_ptr<Rules> _rules;
  static inline const Culture* _current = nullptr;
};
