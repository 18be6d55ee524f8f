// A JSON object whose members are all of one type, with names of their own: the states of a controller, for example.
#pragma once
#include <type_traits>
#include <vector>

#include "engine/core/name.hpp"
#include "engine/data/data_reader.hpp"
#include "engine/data/data_writer.hpp"

template <class T> struct Members {
  struct Member {
    Name Id;
    T Value;
  };
  std::vector<Member> All;  // in the order of the file
  const T* Find(Name id) const {
    for (auto& member : All)
      if (member.Id == id) return &member.Value;
    return nullptr;
  }
};

// A type with a `void SetShort(Name)` may be written as just a text.
template <class T> void ReadValue(Members<T>& to, const JsonNode& from, DataReader& reader) {
  to.All.clear();
  if (from.Kind() != JsonKind::Object) return reader.Expected("an object");
  from.Members([&](std::string_view name, const JsonNode& value) {
    if (name == "$comment") return;
    DataReader::Step step(reader, name);
    if (to.Find(Name(name))) return reader.Problem("is there twice");
    auto& member = to.All.emplace_back(Name(name));
    if constexpr (requires { member.Value.SetShort(Name()); })
      if (auto text = value.Text()) return member.Value.SetShort(Name(*text));
    reader.Read(member.Value, value);
  });
}
template <class T> void WriteValue(const Members<T>& from, DataWriter& writer) {
  writer.Json.BeginObject();
  for (auto& member : from.All) {
    writer.Json.Name(member.Id.Text());
    writer.Write(member.Value);
  }
  writer.Json.EndObject();
}
