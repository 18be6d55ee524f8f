// Texts with places for values: "{0} of {1}", "{0:0.#%}", and words that go with a number,
// "{0} {0:one=day|other=days}". Two braces stand for one.
#pragma once
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/function_ref.hpp"
#include "engine/localisation/number_format.hpp"

namespace TextTemplate {
// `fill(name, pattern)` appends what belongs to a place and says whether it knows the name; what it doesn't know stays
// as it is written. False if the braces don't match: the rest is then taken as it stands.
bool Fill(std::string& to, std::string_view text,
          FunctionRef<bool(std::string_view name, std::string_view pattern)> fill);

// Whether a pattern offers words instead of telling how digits are written, and which of them goes with a number. What
// it gives may have places itself.
bool IsChoice(std::string_view pattern);
std::string_view Choose(std::string_view pattern, const Digits& number, const Culture& culture);
}  // namespace TextTemplate

struct TextValue {  // a number or a text
  TextValue(std::string_view text) : Text(text) {}
  TextValue(const char* text) : Text(text) {}
  TextValue(const std::string& text) : Text(text) {}
  TextValue(const Digits& number) : Number(number) {}
  template <class T>
    requires std::is_arithmetic_v<T>
  TextValue(T number) : Number(number) {}

  std::string_view Text;
  std::optional<Digits> Number;
};

// "{0}" is the first value. Throws std::invalid_argument for a place without a value and for braces that don't match.
std::string FormatText(std::string_view text, std::initializer_list<TextValue> values,
                       const Culture& culture = Culture::Current());
