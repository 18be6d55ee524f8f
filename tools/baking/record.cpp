#include "tools/baking/record.hpp"

#include "engine/core/json_writer.hpp"

Record::Record(std::string_view text) : _value(std::string(JsonWriter().Value(text).Text())) {}
Record::Record(double number) : _value(std::string(JsonWriter().Value(number).Text())) {}

Record Record::From(const JsonNode& node) {
  switch (node.Kind()) {
    case JsonKind::Text: return {*node.Text()};
    case JsonKind::Bool: return {*node.Bool()};
    case JsonKind::Number: return node.Int() ? Record(*node.Int()) : Record(*node.Number());
    case JsonKind::List: {
      List items;
      node.Items([&](const JsonNode& item) { items.push_back(From(item)); });
      return {std::move(items)};
    }
    case JsonKind::Object: {
      Record object;
      node.Members([&](std::string_view name, const JsonNode& value) { object[name] = From(value); });
      return object;
    }
    default: {
      Record none;
      none._value = std::string("null");
      return none;
    }
  }
}

Record& Record::operator[](std::string_view member) {
  for (auto& [name, value] : All())
    if (name == member) return value;
  return All().emplace_back(std::string(member), Record()).second;
}

const Record* Record::Find(std::string_view member) const {
  if (auto* all = std::get_if<Members>(&_value))
    for (auto& [name, value] : *all)
      if (name == member) return &value;
  return nullptr;
}

void Record::Remove(std::string_view member) {
  std::erase_if(All(), [&](auto& one) { return one.first == member; });
}

Record::List& Record::Items() {
  if (!std::holds_alternative<List>(_value)) _value = List();
  return std::get<List>(_value);
}

std::string Record::Text() const {
  const JsonDocument document("[" + Line() + "]");
  std::string text;
  document.Root().Items([&](const JsonNode& item) { text = item.Text().value_or(""); });
  return text;
}

std::string Record::Line() const {
  if (auto* json = std::get_if<std::string>(&_value)) return *json;
  std::string line;
  if (auto* items = std::get_if<List>(&_value)) {
    for (const Record& item : *items) line += (line.empty() ? "" : ", ") + item.Line();
    return "[" + line + "]";
  }
  for (auto& [name, value] : std::get<Members>(_value))
    line += fmt::format("{}\"{}\": {}", line.empty() ? "" : ", ", name, value.Line());
  return "{" + line + "}";
}

std::string Record::Print(size_t indent, RecordForm form) const {
  std::string line = Line();
  if (std::holds_alternative<std::string>(_value) || indent + line.size() <= form.Width) return line;
  const std::string start = "\n" + std::string(indent + 2, ' ');
  const std::string end = form.EndsOnOwnLine ? "\n" + std::string(indent, ' ') : "";
  std::string text;
  if (auto* items = std::get_if<List>(&_value)) {
    for (const Record& item : *items) text += (text.empty() ? "" : ",") + start + item.Print(indent + 2, form);
    return "[" + text + end + "]";
  }
  for (auto& [name, value] : std::get<Members>(_value))
    text += fmt::format("{}{}\"{}\": {}", text.empty() ? "" : ",", start, name, value.Print(indent + 2, form));
  return "{" + text + end + "}";
}
