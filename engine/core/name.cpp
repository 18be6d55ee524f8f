/*
 * Registers texts that are known only at run time, and refuses two texts with the same number.
 */
#include "engine/core/name.hpp"

#include <mutex>
#include <stdexcept>
#include <string>
#include <unordered_map>

Name::Name(std::string_view text) : _number(NumberOf(text)) {
  static auto& lock = *new std::mutex;
  static auto& known = *new std::unordered_map<uint64_t, std::string>;
  std::lock_guard guard(lock);
  // Map nodes don't move when the table grows, so the pointer stays valid.
  const std::string& kept = known.try_emplace(_number, text).first->second;
  if (kept != text) throw std::logic_error("\"" + kept + "\" and \"" + std::string(text) + "\" have one number");
  _text = kept.c_str();
}
