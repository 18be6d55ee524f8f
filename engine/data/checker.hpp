// Collects what is wrong with content, by rules of which the running game is spared.
#pragma once
#include <string>
#include <vector>

// `void Validate(Checker& check) const` of assets, components and the records in their fields tells it.
class Checker {
 public:
  std::vector<std::string> Problems;
  std::string Place;  // of whatever is asked

  void Problem(const std::string& what) { Problems.push_back(Place + " " + what); }  // "has chances that add up to 0.9"
  void Expect(bool isFine, const std::string& otherwise) {
    if (!isFine) Problem(otherwise);
  }
};
