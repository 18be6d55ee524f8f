// The ValueOps of simple types: numbers, texts, vectors, rotations, colours, dates and the like.
#include <fmt/format.h>

#include <charconv>
#include <cmath>

#include "engine/core/date_time.hpp"
#include "engine/core/guid.hpp"
#include "engine/core/name.hpp"
#include "engine/data/data_reader.hpp"
#include "engine/data/data_writer.hpp"
#include "engine/math/color.hpp"
#include "engine/math/quaternion.hpp"

namespace {
template <class T> constexpr ValueOps Number(std::string_view name) {
  // bool has to be tested first: it is neither floating nor signed and would otherwise count as
  // Unsigned. There are no Read and Write functions here; Kind tells how the value is stored.
  return {.Name = name,
          .Kind = std::is_same_v<T, bool>       ? ValueKind::Bool
                  : std::is_floating_point_v<T> ? ValueKind::Float
                  : std::is_signed_v<T>         ? ValueKind::Int
                                                : ValueKind::Unsigned,
          .Size = sizeof(T),
          .Plain = true};
}

template <class T> constexpr ValueOps Own(std::string_view name, void (*read)(void*, const JsonNode&, DataReader&),
                                          void (*write)(const void*, DataWriter&)) {
  return {.Name = name, .Size = sizeof(T), .Plain = true, .Read = read, .Write = write};
}
// Like Own, but for types that can't be marked Plain, such as lists that own memory: they bring
// functions of their own for assigning and for telling whether a value is set.
template <class T> constexpr ValueOps Assigned(std::string_view name, void (*read)(void*, const JsonNode&, DataReader&),
                                               void (*write)(const void*, DataWriter&)) {
  ValueOps ops = Own<T>(name, read, write);
  ops.Plain = false;
  ops.Assign = &Detail::Assign<T>;
  ops.IsSet = &Detail::IsSet<T>;
  return ops;
}

// Vectors are lists of floats.
bool ReadFloats(float* to, size_t count, const JsonNode& from, DataReader& reader) {
  // Room for the longest list asked for here, the four floats of a Vec4 or of a colour with alpha.
  // A larger `count` would write past the end.
  float values[4];
  size_t read = 0;
  from.Items([&](const JsonNode& item) {
    auto number = item.Number();
    if (number && read < count) values[read] = float(*number);
    // An item that is no number adds count + 1, so the sum can no longer equal `count`: for three
    // floats, [1,"x",2] gives 1 + 4 + 1 = 6. Numbers beyond `count` are counted but not stored, so
    // lists that are too long fail as well.
    read += number ? 1 : count + 1;
  });
  // The target is written only after the whole list has proved right, so a bad list leaves the old
  // value in place. A value that is no list has no items and fails here too.
  if (read != count) {
    reader.Expected(fmt::format("a list of {} numbers", count));
    return false;
  }
  std::copy_n(values, count, to);
  return true;
}
void WriteFloats(const float* from, size_t count, DataWriter& writer) {
  writer.Json.BeginList();
  for (size_t i = 0; i < count; ++i) writer.Json.Value(from[i]);
  writer.Json.EndList();
}
template <class V> constexpr ValueOps Vector(std::string_view name) {
  // Takes V to be nothing but floats in a row: a Vec3 of 12 bytes gives 3. A type with any other
  // member would be read and written wrongly.
  constexpr size_t count = sizeof(V) / sizeof(float);
  return Own<V>(
      name,
      [](void* to, const JsonNode& from, DataReader& reader) {
        ReadFloats(static_cast<float*>(to), count, from, reader);
      },
      [](const void* from, DataWriter& writer) { WriteFloats(static_cast<const float*>(from), count, writer); });
}

void ReadRotation(void* to, const JsonNode& from, DataReader& reader) {
  Vec3 degrees;
  // Files hold rotations as three angles in degrees, not as the four parts of the quaternion. If
  // the list is wrong, the old rotation stays.
  if (ReadFloats(&degrees.X, 3, from, reader)) *static_cast<Quat*>(to) = Quat::Euler(degrees);
}
void WriteRotation(const void* from, DataWriter& writer) {  // rounded: otherwise 90 would be written as 89.99999
  Vec3 degrees = static_cast<const Quat*>(from)->ToEuler();
  // Three decimals are kept. 359.9996 rounds to 360 and is written as 0; -0.0001 rounds to -0,
  // which equals 0 and so loses its sign. Equal rotations would otherwise give different texts.
  for (float* angle : {&degrees.X, &degrees.Y, &degrees.Z}) {
    *angle = std::round(*angle * 1000) / 1000;
    if (*angle >= 360 || *angle == 0) *angle = 0;
  }
  WriteFloats(&degrees.X, 3, writer);
}

void ReadColor(void* to, const JsonNode& from, DataReader& reader) {
  auto& color = *static_cast<Color*>(to);
  if (auto text = from.Text()) {
    auto parsed = Color::Parse(*text);
    if (parsed)
      color = *parsed;
    else
      reader.Expected("a colour like \"#ff8000\" or \"#ff8000cc\"");
    return;
  }
  // Three numbers leave out alpha, which then becomes 1.
  if (from.Count() == 3) {
    ReadFloats(&color.R, 3, from, reader);
    color.A = 1;
  } else {
    // Whatever has a count other than 3 ends up here, numbers and null included, so the message
    // for them asks for 4 numbers.
    ReadFloats(&color.R, 4, from, reader);
  }
}
void WriteColor(const void* from, DataWriter& writer) {
  auto& color = *static_cast<const Color*>(from);
  std::string text = color.ToString();
  // The text is used only if parsing it gives back exactly this colour. Otherwise four floats are
  // written, so that nothing is lost by rounding to hex digits.
  if (Color::Parse(text) == color)
    writer.Json.Value(text);
  else
    WriteFloats(&color.R, 4, writer);
}

void ReadGuid(void* to, const JsonNode& from, DataReader& reader) {
  auto text = from.Text();
  auto guid = text ? Guid::Parse(*text) : std::nullopt;
  // An empty text is accepted as the default Guid, whatever Parse makes of it; a value that is no
  // text is still an error.
  if (text && text->empty()) guid = Guid();
  if (guid)
    *static_cast<Guid*>(to) = *guid;
  else
    reader.Expected("a GUID");
}
void WriteGuid(const void* from, DataWriter& writer) { writer.Json.Value(static_cast<const Guid*>(from)->ToString()); }

void ReadName(void* to, const JsonNode& from, DataReader& reader) {
  auto text = from.Text();
  if (text)
    *static_cast<Name*>(to) = Name(*text);
  else
    reader.Expected("a text");
}
void WriteName(const void* from, DataWriter& writer) { writer.Json.Value(static_cast<const Name*>(from)->Text()); }

// Time spans are written in seconds.
void ReadSpan(void* to, const JsonNode& from, DataReader& reader) {
  // The seconds may have a fraction; they are rounded to the nearest tick rather than cut off,
  // since a decimal fraction is seldom exact in a double.
  auto seconds = from.Number();
  if (!seconds) {
    reader.Expected("a number of seconds");
    return;
  }
  *static_cast<TimeSpan*>(to) = TimeSpan(std::llround(*seconds * TimeSpan::TicksPerSecond));
}
void WriteSpan(const void* from, DataWriter& writer) {
  writer.Json.Value(static_cast<const TimeSpan*>(from)->TotalSeconds());
}

// "2024-01-08", "2024-01-08T15:30:00" and the like, with a Z for UTC.
std::optional<DateTime> ParseDate(std::string_view text) {
  DateTimeKind kind = DateTimeKind::Unspecified;
  if (text.ends_with('Z')) {
    text.remove_suffix(1);
    kind = DateTimeKind::Utc;
  }
  // Year, month, day, hour, minute and second; parts that the text leaves out keep these values.
  int parts[6]{1, 1, 1, 0, 0, 0};
  // The character at index i must follow part i; the seconds have none, as only a fraction can
  // come after them.
  constexpr std::string_view Separators = "--T::";
  double fraction = 0;
  for (size_t i = 0; i < 6; ++i) {
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), parts[i]);
    if (error != std::errc()) return std::nullopt;
    text.remove_prefix(size_t(end - text.data()));
    // The text may end after the day or any later part: "2024-01-08T15" means 15:00:00. "2024-01"
    // ends too early, at i = 1, and fails below.
    if (text.empty() && i >= 2) break;
    if (i == 5) {
      auto [last, bad] = std::from_chars(text.data(), text.data() + text.size(), fraction);
      // The fraction must use up the rest of the text and begin with a point, so ".25" gives 0.25,
      // while a sign before it or letters after it are refused. The rest isn't empty here, since
      // the loop would have ended above.
      if (bad != std::errc() || last != text.data() + text.size() || text[0] != '.') return std::nullopt;
    } else if (text.empty() || text[0] != Separators[i])
      return std::nullopt;
    else
      text.remove_prefix(1);
  }
  // Numbers that DateTime rejects with out_of_range become nullopt, so that ReadDate reports them
  // like any other bad text.
  try {
    return DateTime(parts[0], parts[1], parts[2], parts[3], parts[4], parts[5], 0, kind) +
           TimeSpan(std::llround(fraction * TimeSpan::TicksPerSecond));
  } catch (const std::out_of_range&) { return std::nullopt; }
}
void ReadDate(void* to, const JsonNode& from, DataReader& reader) {
  auto text = from.Text();
  auto date = text ? ParseDate(*text) : std::nullopt;
  if (date)
    *static_cast<DateTime*>(to) = *date;
  else
    reader.Expected("a date like \"2024-01-08T15:30:00Z\"");
}
void WriteDate(const void* from, DataWriter& writer) {
  auto& date = *static_cast<const DateTime*>(from);
  std::string text = fmt::format("{:04}-{:02}-{:02}T{:02}:{:02}:{:02}", date.Year(), date.Month(), date.Day(),
                                 date.Hour(), date.Minute(), date.Second());
  // The ticks beyond the whole second are written as seven digits without the zeros at the end:
  // 2500000 becomes ".2500000" and then ".25". As the rest isn't 0, the cut can't reach the
  // seconds.
  if (int64_t rest = date.Ticks() % TimeSpan::TicksPerSecond) {
    text += fmt::format(".{:07}", rest);
    text.resize(text.find_last_not_of('0') + 1);
  }
  // Only UTC leaves a mark in the text; a date without Z is read back as Unspecified.
  writer.Json.Value(text + (date.Kind() == DateTimeKind::Utc ? "Z" : ""));
}

using Bools = std::vector<bool>;
// std::vector<bool> packs its values into bits and has no bool& to give to the reader, so each
// item is read into a variable first. The finished list replaces the old one as a whole.
void ReadBools(void* to, const JsonNode& from, DataReader& reader) {
  Bools all;
  reader.ReadItems(from, [&](size_t, const JsonNode& item) {
    bool value = false;
    reader.Read(value, item);
    all.push_back(value);
  });
  *static_cast<Bools*>(to) = std::move(all);
}
void WriteBools(const void* from, DataWriter& writer) {
  writer.Json.BeginList();
  for (bool value : *static_cast<const Bools*>(from)) writer.Json.Value(value);
  writer.Json.EndList();
}
}  // namespace

// constinit makes the compiler fill in these tables, so they are ready before any static object is
// constructed, whatever the order of the files.
constinit const ValueOps OpsFor<bool>::Value = Number<bool>("bool");
constinit const ValueOps OpsFor<int8_t>::Value = Number<int8_t>("int8");
constinit const ValueOps OpsFor<int16_t>::Value = Number<int16_t>("int16");
constinit const ValueOps OpsFor<int32_t>::Value = Number<int32_t>("int");
constinit const ValueOps OpsFor<int64_t>::Value = Number<int64_t>("int64");
constinit const ValueOps OpsFor<uint8_t>::Value = Number<uint8_t>("uint8");
constinit const ValueOps OpsFor<uint16_t>::Value = Number<uint16_t>("uint16");
constinit const ValueOps OpsFor<uint32_t>::Value = Number<uint32_t>("uint");
constinit const ValueOps OpsFor<uint64_t>::Value = Number<uint64_t>("uint64");
constinit const ValueOps OpsFor<float>::Value = Number<float>("float");
constinit const ValueOps OpsFor<double>::Value = Number<double>("double");
constinit const ValueOps OpsFor<Vec2>::Value = Vector<Vec2>("Vec2");
constinit const ValueOps OpsFor<Vec3>::Value = Vector<Vec3>("Vec3");
constinit const ValueOps OpsFor<Vec4>::Value = Vector<Vec4>("Vec4");
constinit const ValueOps OpsFor<Quat>::Value = Own<Quat>("Quat", &ReadRotation, &WriteRotation);
constinit const ValueOps OpsFor<Color>::Value = Own<Color>("Color", &ReadColor, &WriteColor);
constinit const ValueOps OpsFor<Guid>::Value = Own<Guid>("Guid", &ReadGuid, &WriteGuid);
constinit const ValueOps OpsFor<Name>::Value = Assigned<Name>("Name", &ReadName, &WriteName);
constinit const ValueOps OpsFor<TimeSpan>::Value = Own<TimeSpan>("TimeSpan", &ReadSpan, &WriteSpan);
constinit const ValueOps OpsFor<DateTime>::Value = Own<DateTime>("DateTime", &ReadDate, &WriteDate);
// Like the numbers, texts are told apart by Kind and have no Read or Write here, but they need
// Assign because a string owns memory.
constinit const ValueOps OpsFor<std::string>::Value{.Name = "text",
                                                    .Kind = ValueKind::Text,
                                                    .Size = sizeof(std::string),
                                                    .Assign = &Detail::Assign<std::string>,
                                                    .IsSet = &Detail::IsSet<std::string>};
constinit const ValueOps OpsFor<Bools>::Value = Assigned<Bools>("list of bool", &ReadBools, &WriteBools);
