// Name: a text that is compared as a number, for states, flags, events, keys and the like.
#pragma once
#include <compare>
#include <cstdint>
#include <functional>
#include <string_view>

// A literal is turned into its number by the compiler: `animator.Is("movement")` compares integers, never
// texts. A Name of any other text costs a look-up under a lock: make it once, where the text is read. Any thread may
// make and read names.
class [[clang::trivial_abi]] Name {
 public:
  constexpr Name() = default;                                                        // the empty text
  constexpr Name(const Name& other) : _number(other._number), _text(other._text) {}  // so that routines may capture it
  constexpr Name& operator=(const Name&) = default;
  template <size_t N> consteval Name(const char (&literal)[N]) : _number(NumberOf({literal, N - 1})), _text(literal) {}
  explicit Name(std::string_view text);

  constexpr std::string_view Text() const { return _text; }
  constexpr uint64_t Number() const { return _number; }  // the same in every run
  constexpr explicit operator bool() const { return *_text; }

  friend constexpr bool operator==(Name a, Name b) { return a._number == b._number; }
  friend constexpr std::strong_ordering operator<=>(Name a, Name b) { return a.Text() <=> b.Text(); }

 private:
  static constexpr uint64_t NumberOf(std::string_view text) {  // FNV-1a
    uint64_t number = 0xCBF29CE484222325;
    for (char c : text) number = (number ^ uint8_t(c)) * 0x100000001B3;
    return number;
  }
  uint64_t _number = NumberOf("");
  const char* _text = "";  // lives as long as the program
};

template <> struct std::hash<Name> {
  size_t operator()(Name name) const noexcept { return size_t(name.Number()); }
};
