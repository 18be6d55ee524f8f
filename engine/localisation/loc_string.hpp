// Texts that follow the language and the values in them.
//
//   LocInt _left = 5;
//   _text = LocString("Master", "days left", _left);
//   _shown = _text.Subscribe(_label.Get(), &UiText::SetText);  // now, with every new language, and when _left = 4
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/core/core.hpp"
#include "engine/core/name.hpp"
#include "engine/localisation/localisation.hpp"
#include "engine/localisation/number_format.hpp"

class LocString;

// A value that texts show. The texts keep it alive. Derived classes define how it is written.
class LocVariable : public Shared {
 public:
  virtual std::string Render(const Locale& locale) const = 0;
  // For patterns and plurals. Texts call Render only if this is nullopt.
  virtual std::optional<Digits> Number() const { return std::nullopt; }
  Event<> Changed;
};

namespace Detail {
template <class T> struct LocValue final : LocVariable {
  T Value;
  explicit LocValue(T value) : Value(std::move(value)) {}
  std::string Render(const Locale& locale) const override {
    if constexpr (std::is_arithmetic_v<T>)
      return NumberText(Value, {}, locale.Rules);
    else
      return Value;
  }
  std::optional<Digits> Number() const override {
    if constexpr (std::is_arithmetic_v<T>)
      return Value;
    else
      return std::nullopt;
  }
};
}  // namespace Detail

// A field that code assigns like a plain value. Copies of it share the same value.
template <class T> class LocHandle {
 public:
  LocHandle(T value = {}) : _value(Make<Detail::LocValue<T>>(std::move(value))) {}
  LocHandle(const LocHandle&) = default;
  LocHandle& operator=(const LocHandle&) = delete;  // ambiguous: would it copy the value or the handle?
  LocHandle& operator=(T value) {
    if (value == _value->Value) return *this;
    _value->Value = std::move(value);
    _value->Changed.RaiseGuarded();
    return *this;
  }
  const T& Value() const { return _value->Value; }
  operator const T&() const { return Value(); }
  const Ptr<Detail::LocValue<T>>& Variable() const { return _value; }

 private:
  Ptr<Detail::LocValue<T>> _value;
};
using LocInt = LocHandle<int64_t>;
using LocNumber = LocHandle<double>;
using LocText = LocHandle<std::string>;

// What fills a placeholder: a fixed number or text, a variable, or another localised string.
class LocArg {
 public:
  template <class T>
    requires std::is_arithmetic_v<T>
  LocArg(T value) : _value(Digits(value)) {}
  LocArg(std::string value) : _value(std::move(value)) {}
  LocArg(std::string_view value) : _value(std::string(value)) {}
  LocArg(const char* value) : _value(std::string(value)) {}
  template <class T> LocArg(const LocHandle<T>& handle) : _value(Ptr<LocVariable>(handle.Variable())) {}
  template <std::derived_from<LocVariable> T> LocArg(const Ptr<T>& variable) : _value(Ptr<LocVariable>(variable)) {}
  LocArg(const LocString& text);

 private:
  friend class LocString;
  struct Nested;
  std::variant<Digits, std::string, Ptr<LocVariable>, Ptr<Nested>> _value;
};

// An entry of a string table, and the values for its placeholders. Its text is empty if Table or Entry is.
class LocString {
 public:
  LocString() = default;
  // The values fill the placeholders {0}, {1} and so on.
  template <class... A> LocString(Name table, Name entry, A&&... values) : Table(table), Entry(entry) {
    static constexpr Name Places[] = {"0", "1", "2", "3", "4", "5", "6", "7"};
    static_assert(sizeof...(A) <= std::size(Places));
    size_t i = 0;
    (With(Places[i++], LocArg(std::forward<A>(values))), ...);
  }

  Name Table, Entry;
  bool IsSet() const { return Table && Entry; }

  LocString& With(Name place, LocArg value);  // replaces an older value of this placeholder
  struct Value {
    Name Place;
    LocArg Arg;
  };
  const std::vector<Value>& Values() const { return _values; }

  std::string Resolve(const Locale& locale = Localisation::Selected()) const;

  // Calls the handler at once, with every new language and after every change of a variable, for as long as both the
  // owner and the subscription live. Does nothing for a text that isn't set.
  template <class O, class F> [[nodiscard]] Subscription Subscribe(O* owner, F handler) const {
    return Follow(Callback<void(std::string_view)>(owner, std::move(handler)));
  }

 private:
  class Follower;
  Subscription Follow(Callback<void(std::string_view)> handler) const;
  void AppendTo(std::string& text, const Locale& locale) const;
  void Listen(Follower& follower) const;
  std::vector<Value> _values;
};

// In files a text is "Master/yes". Once the languages are loaded, a text that no table has is reported as a problem.
class DataReader;
class DataWriter;
class JsonNode;
void ReadValue(LocString& to, const JsonNode& from, DataReader& reader);
void ReadPlace(LocString& to, const JsonNode& from, DataReader& reader);  // doesn't check the tables
void WriteValue(const LocString& from, DataWriter& writer);
