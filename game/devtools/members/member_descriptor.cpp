/*
 * Splits the spelling of a member into its names, collects the declared commands in one shared
 * list, and builds return values for the templates in the header.
 */
#include "game/devtools/members/member_descriptor.hpp"

#include <fmt/ranges.h>

std::string_view MemberDescriptor::Name() const { return Spelling.substr(Spelling.find_last_of(":&") + 1); }

std::string_view MemberDescriptor::DeclaringType() const {
  const size_t end = Spelling.rfind("::");
  if (end == Spelling.npos) return {};
  const std::string_view scope = Spelling.substr(0, end);
  return scope.substr(scope.find_last_of(":&") + 1);
}

CommandDeclaration::CommandDeclaration(MemberDescriptor member, DebugCommandAttribute attribute)
    : Member(std::move(member)), Attribute(std::move(attribute)) {
  All().push_back(this);
}

// A local static exists from the first call on, so declarations in other source files can add
// themselves during static initialization, in whatever order that runs.
std::vector<const CommandDeclaration*>& CommandDeclaration::All() {
  static std::vector<const CommandDeclaration*> all;
  return all;
}

Task<std::string> Detail::WithoutText(Task<> task) {
  co_await task;
  co_return "";
}

ReturnValue Detail::ListValue(std::vector<std::string> items) {
  return {.Text = fmt::format("[{}]", fmt::join(items, ", ")), .Items = std::move(items)};
}
