// JSON objects of plain values: settings, preferences, lines of event logs.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

using PlainValue = std::variant<bool, int64_t, double, std::string>;
struct NamedValue {
  std::string Name;
  PlainValue Value;
  friend bool operator==(const NamedValue&, const NamedValue&) = default;
};
using NamedValues = std::vector<NamedValue>;  // in the order of the JSON; a name may occur twice

namespace PlainJson {
std::string Write(const NamedValues& values);  // on one line
std::string Quoted(std::string_view text);
std::string TextOf(const PlainValue& value);  // a text as it is, without quotation marks

// Skips members that are null. Nested objects and lists are returned as their JSON text. Throws std::runtime_error if
// the text isn't one JSON object.
NamedValues Read(std::string_view json);
}  // namespace PlainJson
