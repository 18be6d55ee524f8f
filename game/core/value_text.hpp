// How single values are written in a save text.
#pragma once
#include <fmt/format.h>

#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <variant>

#include "engine/core/date_time.hpp"
#include "engine/core/decimal.hpp"
#include "engine/core/enum_names.hpp"
#include "engine/core/guid.hpp"
#include "engine/math/vector.hpp"

using TextRoom = fmt::memory_buffer;

// Each type has a pair of functions. The text that ToValueText returns may point into `room`. FromValueText throws
// std::invalid_argument if the text isn't a value of this type, or is a number that isn't finite. A TimeSpan is
// the exception: it becomes zero if the text isn't one.
std::string_view ToValueText(bool value, TextRoom& room);
std::string_view ToValueText(int value, TextRoom& room);
std::string_view ToValueText(int64_t value, TextRoom& room);
std::string_view ToValueText(float value, TextRoom& room);   // 7 significant digits
std::string_view ToValueText(double value, TextRoom& room);  // 15 significant digits
std::string_view ToValueText(Decimal value, TextRoom& room);
std::string_view ToValueText(DateTime value, TextRoom& room);  // to the second, without the DateTimeKind
std::string_view ToValueText(TimeSpan value, TextRoom& room);
std::string_view ToValueText(const Guid& value, TextRoom& room);  // in quotation marks
inline std::string_view ToValueText(const std::string& value, TextRoom&) { return value; }

void FromValueText(std::string_view text, bool& value);
void FromValueText(std::string_view text, int& value);
void FromValueText(std::string_view text, int64_t& value);
void FromValueText(std::string_view text, float& value);
void FromValueText(std::string_view text, double& value);
void FromValueText(std::string_view text, Decimal& value);
void FromValueText(std::string_view text, DateTime& value);
void FromValueText(std::string_view text, TimeSpan& value);
void FromValueText(std::string_view text, Guid& value);
inline void FromValueText(std::string_view text, std::string& value) { value = text; }

std::optional<int> ParseInt(std::string_view text);  // nullopt if it isn't a whole number, or out of range

// A small record is stored as a JSON object of its fields, which this function lists:
//   friend auto FieldsOf(Size& s) { return std::array{ValueField{"Width", &s.Width}, ValueField{"Height", &s.Height}};
//   }
struct ValueField {
  std::string_view Name;
  std::variant<bool*, int*, float*> Place;
};
std::string_view FieldsToText(std::span<const ValueField> fields, TextRoom& room);
void FieldsFromText(std::string_view text, std::span<const ValueField> fields);  // missing fields keep their values

inline auto FieldsOf(Vec2Int& v) { return std::array{ValueField{"x", &v.X}, ValueField{"y", &v.Y}}; }
inline auto FieldsOf(Vec3& v) {
  return std::array{ValueField{"x", &v.X}, ValueField{"y", &v.Y}, ValueField{"z", &v.Z}};
}

template <class T>
concept ValueRecord = requires(T& record) { FieldsOf(record); };
template <ValueRecord T> std::string_view ToValueText(T value, TextRoom& room) {
  return FieldsToText(FieldsOf(value), room);
}
template <ValueRecord T> void FromValueText(std::string_view text, T& value) { FieldsFromText(text, FieldsOf(value)); }

// An enumerator is stored as a JSON object with its number.
template <class E>
  requires std::is_enum_v<E>
std::string_view ToValueText(E value, TextRoom& room) {
  int number = int(value);
  return FieldsToText(std::array{ValueField{"_value", &number}}, room);
}
template <class E>
  requires std::is_enum_v<E>
void FromValueText(std::string_view text, E& value) {
  int number = 0;
  FieldsFromText(text, std::array{ValueField{"_value", &number}});
  if (EnumName(E(number)).empty()) throw std::invalid_argument(fmt::format("{} is no {}", number, Detail::NameOf<E>()));
  value = E(number);
}
