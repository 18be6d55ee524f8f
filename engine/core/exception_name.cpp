/*
 * Demangles the name of an exception's dynamic type and keeps what follows the last colon; a name
 * that can't be demangled becomes "exception".
 */
#include "engine/core/exception_name.hpp"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>
#include <string_view>

std::string ExceptionName(const std::exception& error) {
  int status = 0;
  std::unique_ptr<char, decltype(&std::free)> name(abi::__cxa_demangle(typeid(error).name(), nullptr, nullptr, &status),
                                                   &std::free);
  const std::string_view type = name ? name.get() : "exception";
  return std::string(type.substr(type.rfind(':') + 1));
}
