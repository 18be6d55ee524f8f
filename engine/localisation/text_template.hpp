// Texts with placeholders for values: "{0} of {1}", "{0:0.#%}", and words that go with a number,
// "{0} {0:one=day|other=days}". Two braces stand for one.
#pragma once
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/function_ref.hpp"
#include "engine/localisation/number_format.hpp"

namespace TextTemplate {
// Appends the text. `fill(name, pattern)` appends the value of a placeholder and returns whether it knows the name;
// unknown placeholders are copied unchanged. Returns false if the braces don't match, and copies the rest unchanged.
bool Fill(std::string& to, std::string_view text,
          FunctionRef<bool(std::string_view name, std::string_view pattern)> fill);

// IsChoice: whether a pattern is a choice of words ("one=day|other=days"), not a format for digits. Choose returns the
// words that go with the number; they may contain placeholders themselves.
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

// "{0}" is the first value. Throws std::invalid_argument for a placeholder without a value and for braces that don't
// match.
std::string FormatText(std::string_view text, std::initializer_list<TextValue> values,
                       const Culture& culture = Culture::Current());
