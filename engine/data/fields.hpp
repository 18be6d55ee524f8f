// One description a class serves reading, writing, copying and checking:
//
//   void Describe(Fields& f) override { Weapon::Describe(f); f("drawTime", _drawTime); f("string", _string, Fill::Child); }
//
// It names the same members in the same order every time: no conditions, no temporaries.
#pragma once
#include <cstdint>
#include <string_view>

struct ValueOps;                       // how values of one type are read, written and copied
template <class T> const ValueOps& OpsOf();

// What becomes of a reference that the file leaves out.
enum class Fill : uint8_t {
  None,      // it stays none
  Required,  // an error that names file, object and field
  Self,      // the first fitting component of the same object, else an error
  Child,     // the first below the object, itself included; for a list all of them
  Parent,    // the nearest above the object, itself included
  Scene,     // the first in the same scene or template
};

class Fields {
 public:
  virtual ~Fields() = default;
  template <class T> void operator()(std::string_view name, T& field, Fill missing = Fill::None) {
    Visit(name, &field, OpsOf<T>(), missing);
  }

 protected:
  virtual void Visit(std::string_view name, void* field, const ValueOps& ops, Fill missing) = 0;
};
