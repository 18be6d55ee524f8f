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
using NamedValues = std::vector<NamedValue>;  // in their order; a name may come twice

namespace PlainJson {
std::string Write(const NamedValues& values);  // on one line
std::string Quoted(std::string_view text);
std::string TextOf(const PlainValue& value);  // a text as it is, without quotation marks

// Leaves out what is null. An object or a list inside is given as its JSON text. Throws std::runtime_error if the text
// isn't one JSON object.
NamedValues Read(std::string_view json);
}  // namespace PlainJson
