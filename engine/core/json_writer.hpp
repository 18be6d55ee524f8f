// Compact JSON, written piece by piece into one buffer that can be reused.
#pragma once
#include <charconv>
#include <concepts>
#include <cstring>
#include <string>
#include <string_view>

// Adds the commas. Objects and lists that are begun must be ended, and a member of an object needs its name:
//   json.BeginObject().Name("Count").Value(3).EndObject();
class JsonWriter {
 public:
  explicit JsonWriter(size_t expectedSize = 0) {
    if (expectedSize) Grow(expectedSize);
  }
  JsonWriter(JsonWriter&&) = default;

  JsonWriter& BeginObject() { return Begin('{'); }
  JsonWriter& EndObject() { return End('}'); }
  JsonWriter& BeginList() { return Begin('['); }
  JsonWriter& EndList() { return End(']'); }

  JsonWriter& Name(std::string_view name) {
    Quote(name);
    *_end++ = ':';
    _comma = false;
    return *this;
  }
  JsonWriter& PlainName(std::string_view name) {  // for names that need no escapes
    Reserve(name.size());
    Separate();
    char* to = _end;
    *to = '"';
    std::memcpy(to + 1, name.data(), name.size());
    to += name.size() + 1;
    to[0] = '"';
    to[1] = ':';
    _end = to + 2;
    _comma = false;
    return *this;
  }
  JsonWriter& Value(std::string_view text) {  // UTF-8, of which only quotes, backslashes and control characters change
    Quote(text);
    _comma = true;
    return *this;
  }
  JsonWriter& Value(const char* text) { return Value(std::string_view(text)); }
  JsonWriter& Value(bool yes) { return Raw(yes ? "true" : "false"); }
  JsonWriter& Value(std::integral auto number) {
    char digits[24];
    return Raw({digits, std::to_chars(digits, digits + sizeof digits, number).ptr});
  }
  JsonWriter& Value(double number);  // the shortest text that reads back the same; null if it isn't finite
  JsonWriter& Value(float number);
  JsonWriter& Raw(std::string_view json);  // a whole value that is JSON already

  std::string_view Text() const { return {_buffer.data(), Size()}; }
  std::string Take() && {  // without copying it
    _buffer.resize(Size());
    return std::move(_buffer);
  }
  void Clear() {  // keeps the memory
    _end -= Size();
    _comma = false;
  }

 private:
  static constexpr size_t Spare = 16;  // bytes that are always free beyond those reserved

  JsonWriter& Begin(char bracket) {
    Reserve(0);
    Separate();
    *_end++ = bracket;
    _comma = false;
    return *this;
  }
  JsonWriter& End(char bracket) {
    Reserve(0);
    *_end++ = bracket;
    _comma = true;
    return *this;
  }
  void Separate() {
    *_end = ',';
    _end += _comma;
  }
  void Reserve(size_t bytes) {
    if (size_t(_limit - _end) < bytes + Spare) [[unlikely]]
      Grow(bytes + Spare);
  }
  void Grow(size_t bytes);
  void Quote(std::string_view text);
  size_t Size() const { return _end ? size_t(_end - _buffer.data()) : 0; }

  std::string _buffer;  // its size is the capacity: the text ends at _end
  char *_end = nullptr, *_limit = nullptr;
  bool _comma = false;
};
