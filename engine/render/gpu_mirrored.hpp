// An object that the render port may keep a copy of. The port compares versions before it draws, and is told when the
// original is freed.
#pragma once
#include <cstdint>

class GpuMirrored {
 public:
  uint64_t MirrorId() const { return _id; }  // never used again for another object
  uint32_t Version() const { return _version; }

 protected:
  GpuMirrored() : _id(++_last) {}
  GpuMirrored(const GpuMirrored&) = delete;
  ~GpuMirrored();
  void Touch() { ++_version; }
  void DropCopies() const;  // they are made again when it is next drawn

 private:
  static inline uint64_t _last = 0;
  const uint64_t _id;
  uint32_t _version = 1;
};
