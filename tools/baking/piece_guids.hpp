// Gives the pieces of a block's scene the GUIDs that they need. They follow from where a piece stands, so baking again
// changes none.
#pragma once
#include "tools/baking/record.hpp"

class PieceGuids {
 public:
  PieceGuids(std::string block, std::vector<std::string>& problems) : _block(std::move(block)), _problems(problems) {}
  void GiveTo(Record& piece);  // a root with an id

 private:
  std::string _block;
  std::vector<std::string>& _problems;
};
