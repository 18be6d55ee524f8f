/*
 * Walks through JSON text without building values, to find its first fault, the end of a value or
 * the place a path leads to. A Scanner moves one position forward through functions that call one
 * another as lists and objects nest. Places are byte offsets into the text, which LineAndColumn
 * turns into words for messages.
 */
#include "engine/data/json_text.hpp"

#include <fmt/format.h>

#include <algorithm>

namespace {
// Skips the parts of a text. All functions but Blanks return whether their part was there; if not, `At` is the first
// character that is wrong.
struct Scanner {
  std::string_view Text;
  size_t At = 0;

  void Blanks() { At = std::min(Text.find_first_not_of(" \t\r\n", At), Text.size()); }
  bool Sees(char c) const { return At < Text.size() && Text[At] == c; }
  bool Takes(char c) { return Sees(c) && ++At; }
  bool Digits() {
    size_t first = At;
    while (At < Text.size() && Text[At] >= '0' && Text[At] <= '9') ++At;
    return At > first;
  }

  bool Quoted() {
    if (!Takes('"')) return false;
    for (; At < Text.size() && uint8_t(Text[At]) >= ' '; ++At) {
      if (Takes('"')) return true;
      if (!Takes('\\')) continue;
      if (Sees('u'))
        for (int i = 0; i < 4; ++i) {
          ++At;
          if (At >= Text.size() || !std::isxdigit(uint8_t(Text[At]))) return false;
        }
      else if (At >= Text.size() || !std::string_view("\"\\/bfnrt").contains(Text[At]))
        return false;
    }
    return false;
  }

  bool Number() {
    Takes('-');
    // After a leading 0 no more digits are taken: of 012 only the 0 is read, and the caller then
    // stops at the 1.
    if (!Takes('0') && !Digits()) return false;
    if (Takes('.') && !Digits()) return false;
    if (!Takes('e') && !Takes('E')) return true;
    return (Takes('+') || Takes('-') || true) && Digits();
  }

  bool Word(std::string_view word) {
    for (char c : word)
      if (!Takes(c)) return false;
    return true;
  }

  bool Value(int depth = 0) {
    Blanks();
    // Value and Group call each other, so the limit bounds how much stack a deeply nested text can
    // use.
    if (At >= Text.size() || depth > 1000) return false;
    switch (Text[At]) {
      case '{': return Group('}', depth, true);
      case '[': return Group(']', depth, false);
      case '"': return Quoted();
      case 't': return Word("true");
      case 'f': return Word("false");
      case 'n': return Word("null");
      default: return Number();
    }
  }

  bool Group(char end, int depth, bool named) {
    ++At;
    Blanks();
    if (Takes(end)) return true;
    for (;;) {
      if (named && !Name()) return false;
      // A value must follow each comma, so [1,] fails with `At` on the bracket.
      if (!Value(depth + 1)) return false;
      Blanks();
      if (Takes(end)) return true;
      if (!Takes(',')) return false;
      Blanks();
    }
  }
  bool Name() {
    if (!Quoted()) return false;
    Blanks();
    return Takes(':');
  }

  // Moves from the start of a list or object to the start of the value in it that the step names.
  bool Enter(const JsonText::Step& step) {
    Blanks();
    auto* index = std::get_if<size_t>(&step);
    if (!Takes(index ? '[' : '{')) return false;
    for (size_t i = 0;; ++i) {
      Blanks();
      size_t name = At;
      if (!index && !Name()) return false;
      Blanks();
      // `name` is at the opening quote. The closing quote is compared too, so that the step "a"
      // doesn't match the name "ab". The test for ] covers index 0 in an empty list.
      if (index ? i == *index : Text.substr(name + 1).starts_with(std::get<std::string>(step) + '"')) return !Sees(']');
      if (!Value()) return false;
      Blanks();
      if (!Takes(',')) return false;
    }
  }
};
}  // namespace

size_t JsonText::FirstFault(std::string_view text) {
  Scanner scanner{text};
  if (!scanner.Value()) return scanner.At;
  scanner.Blanks();
  return scanner.At < text.size() ? scanner.At : text.npos;
}

size_t JsonText::End(std::string_view text, size_t value) {
  Scanner scanner{text, value};
  return scanner.Value() ? scanner.At : text.npos;
}

// Each step starts where the one before it ended. In {"a":0,"b":[5,7]} the path "b", 1 first leads
// to the list at 11, then to the 7 at 14. An empty path gives the start of the root.
size_t JsonText::Find(std::string_view text, std::span<const Step> path) {
  Scanner scanner{text};
  for (auto& step : path)
    if (!scanner.Enter(step)) return text.npos;
  scanner.Blanks();
  return scanner.At;
}

std::string JsonText::LineAndColumn(std::string_view text, size_t place) {
  text = text.substr(0, place);
  return fmt::format("line {}, column {}", 1 + std::ranges::count(text, '\n'),
                     text.size() - (text.rfind('\n') + 1) + 1);
}
