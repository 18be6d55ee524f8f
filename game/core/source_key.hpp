// Identifies who has switched something on or scaled it, so that the same caller can take it back.
#pragma once
#include "engine/core/name.hpp"
#include "engine/core/ref.hpp"

// A text, an object or a number. Keys of different kinds are never equal. A key may outlive its object.
class SourceKey {
 public:
  template <size_t N> consteval SourceKey(const char (&text)[N]) : SourceKey(Name(text)) {}
  constexpr SourceKey(Name text) : _number(text.Number()), _text(text.Text().data()), _kind(Kind::Text) {}
  SourceKey(std::string_view text) : SourceKey(Name(text)) {}
  SourceKey(const std::string& text) : SourceKey(Name(text)) {}
  constexpr SourceKey(int number) : _number(uint64_t(number)), _kind(Kind::Number) {}
  SourceKey(const Entity* object) : _number(object->Id()), _kind(Kind::Object) {}
  template <class T> SourceKey(const Ref<T>& object) : _number(object.Id()), _kind(Kind::Object) {}

  bool IsDeadObject() const { return _kind == Kind::Object && !Entity::Lives(_number); }
  std::string_view Text() const { return _text; }  // empty unless the key is a text
  friend constexpr bool operator==(SourceKey a, SourceKey b) { return a._number == b._number && a._kind == b._kind; }

 private:
  friend struct std::hash<SourceKey>;
  enum class Kind : uint8_t { Text, Number, Object };
  uint64_t _number;
  const char* _text = "";  // lives as long as the program
  Kind _kind;
};

template <> struct std::hash<SourceKey> {
  size_t operator()(SourceKey key) const noexcept { return key._number; }
};
