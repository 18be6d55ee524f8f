// A JSON object whose members are all of one type, with names of their own: the states of a controller, for example.
#pragma once
#include <algorithm>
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

// Existing members stay, unless the text has one of the same name: so an object that extends another one lists only the
// differences. A type with a `void SetShort(Name)` may be written as just a text.
template <class T> void ReadValue(Members<T>& to, const JsonNode& from, DataReader& reader) {
  std::vector<Name> given;
  if (from.Kind() != JsonKind::Object) {
    reader.Expected("an object");
    return;
  }
  from.Members([&](std::string_view name, const JsonNode& value) {
    if (name == "$comment") return;
    DataReader::Step step(reader, name);
    const Name id(name);
    if (std::ranges::find(given, id) != given.end()) {
      reader.Problem("is there twice");
      return;
    }
    given.push_back(id);
    auto known = std::ranges::find(to.All, id, &Members<T>::Member::Id);
    T& member = known == to.All.end() ? to.All.emplace_back(id).Value : known->Value = T();
    if constexpr (requires { member.SetShort(id); })
      if (auto text = value.Text()) {
        member.SetShort(Name(*text));
        return;
      }
    reader.Read(member, value);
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
