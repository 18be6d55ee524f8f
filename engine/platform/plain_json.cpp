/*
 * Translates between JSON objects and lists of named plain values. Read passes each member that
 * isn't null to ValueOf, which picks the type in the variant, and Write visits the variant to put
 * the value back. Nested objects and lists become strings on the way in, so Write puts them out as
 * quoted texts, not as structures.
 */
#include "engine/platform/plain_json.hpp"

#include <simdjson.h>

#include <cmath>

#include "engine/core/json_writer.hpp"

namespace {
PlainValue ValueOf(simdjson::dom::element element) {
  using enum simdjson::dom::element_type;
  switch (element.type()) {
    case BOOL: return bool(element);
    case INT64: return int64_t(element);
    case DOUBLE:
    // simdjson reports UINT64 only for integers beyond int64_t, such as 9223372036854775808. As a
    // double they may lose their last digits.
    case UINT64: return double(element);
    case STRING: return std::string(std::string_view(element));
    default: return std::string(simdjson::minify(element));
  }
}
}  // namespace

std::string PlainJson::Quoted(std::string_view text) { return std::string(JsonWriter().Value(text).Text()); }

std::string PlainJson::TextOf(const PlainValue& value) {
  struct {
    std::string operator()(bool b) { return b ? "true" : "false"; }
    std::string operator()(int64_t i) { return fmt::to_string(i); }
    std::string operator()(double d) { return std::isfinite(d) ? fmt::to_string(d) : "null"; }
    std::string operator()(const std::string& text) { return text; }
  } write;
  return std::visit(write, value);
}

std::string PlainJson::Write(const NamedValues& values) {
  JsonWriter json;
  json.BeginObject();
  for (auto& [name, value] : values) std::visit([&](auto& plain) { json.Name(name).Value(plain); }, value);
  return std::string(json.EndObject().Text());
}

NamedValues PlainJson::Read(std::string_view json) {
  try {
    simdjson::dom::parser parser;
    NamedValues values;
    // Names and texts are copied into strings, since simdjson's views point into the parser, which
    // ends with this function.
    for (auto [name, value] : simdjson::dom::object(parser.parse(json.data(), json.size())))
      if (!value.is_null()) values.push_back({std::string(name), ValueOf(value)});
    return values;
  } catch (const simdjson::simdjson_error& error) {
    throw std::runtime_error(std::string("not a JSON object: ") + error.what());
  }
}
