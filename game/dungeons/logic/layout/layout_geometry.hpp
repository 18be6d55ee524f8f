// Where blocks are and how they meet, in whole millimetres. Y is up; blocks are moved, never turned.
#pragma once
#include <cstdint>
#include <string>

#include <fmt/format.h>

class DataReader;
class DataWriter;
class Fields;
class JsonNode;

// Coordinates wrap at 32 bits.
struct Int3 {
  int X = 0, Y = 0, Z = 0;

  constexpr double XMetres() const { return X / 1000.0; }
  constexpr double YMetres() const { return Y / 1000.0; }
  constexpr double ZMetres() const { return Z / 1000.0; }
  std::string ToString() const { return fmt::format("({}, {}, {}) mm", X, Y, Z); }

  friend constexpr bool operator==(Int3, Int3) = default;
  friend constexpr Int3 operator+(Int3 a, Int3 b) { return {Add(a.X, b.X), Add(a.Y, b.Y), Add(a.Z, b.Z)}; }
  friend constexpr Int3 operator-(Int3 a, Int3 b) {
    return {Subtract(a.X, b.X), Subtract(a.Y, b.Y), Subtract(a.Z, b.Z)};
  }
  friend void ReadValue(Int3& to, const JsonNode& from, DataReader& reader);
  friend void WriteValue(const Int3& from, DataWriter& writer);

 private:
  static constexpr int Add(int a, int b) { return int(uint32_t(a) + uint32_t(b)); }
  static constexpr int Subtract(int a, int b) { return int(uint32_t(a) - uint32_t(b)); }
};

// The direction in which a connector leads out of its block.
enum class Facing { PosZ, PosX, NegZ, NegX };
constexpr Facing Opposite(Facing facing) { return Facing((int(facing) & 3) ^ 2); }

enum class ConnectorFlags { None = 0, Entrance = 1, Exit = 2, All = 3 };

// An opening of a block: a parent can attach to an entrance, a child to an exit.
struct LayoutConnector {
  Int3 Position;
  ::Facing Facing = ::Facing::PosZ;
  ConnectorFlags Flags = ConnectorFlags::None;
  int HierarchyIndex = 0, SerializedIndex = 0;  // only in files: nothing reads them

  constexpr bool IsEntrance() const { return int(Flags) & int(ConnectorFlags::Entrance); }
  constexpr bool IsExit() const { return int(Flags) & int(ConnectorFlags::Exit); }
  void Describe(Fields& f);
};

struct LayoutBox {
  Int3 Min, Max;

  constexpr LayoutBox Offset(Int3 offset) const { return {Min + offset, Max + offset}; }

  // Whether the boxes share more than the tolerance on each axis; touching ones don't.
  constexpr bool Overlaps(const LayoutBox& other, int toleranceMm) const {
    return OverlapsFootprint(other, toleranceMm) && Share(Min.Y, Max.Y, other.Min.Y, other.Max.Y, toleranceMm);
  }
  // The same for their outlines on the ground.
  constexpr bool OverlapsFootprint(const LayoutBox& other, int toleranceMm) const {
    return Share(Min.X, Max.X, other.Min.X, other.Max.X, toleranceMm) &&
           Share(Min.Z, Max.Z, other.Min.Z, other.Max.Z, toleranceMm);
  }

  void Describe(Fields& f);
  friend constexpr bool operator==(const LayoutBox&, const LayoutBox&) = default;

 private:
  static constexpr bool Share(int64_t min, int64_t max, int64_t otherMin, int64_t otherMax, int tolerance) {
    return min < otherMax - tolerance && otherMin < max - tolerance;
  }
};
