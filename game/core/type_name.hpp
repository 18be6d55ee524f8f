// The name of a class that is only known at run time.
#pragma once
#include <cxxabi.h>

#include <memory>
#include <string>
#include <typeinfo>

// Returns the name without its namespaces and outer classes: "State_Chase".
inline std::string BareTypeName(const std::type_info& type) {
  const std::unique_ptr<char, void (*)(void*)> whole(abi::__cxa_demangle(type.name(), {}, {}, {}), &std::free);
  std::string_view name = whole ? whole.get() : type.name();
  if (name.ends_with('>')) name = name.substr(0, name.find('<'));
  return std::string(name.substr(name.rfind(':') + 1));
}
