// How much the colossus has suffered, and how many blows he still stands: on his own body.
#pragma once
#include "engine/render/mesh.hpp"
#include "engine/render/renderer.hpp"

class EchoesColossusCracks : public Component {
 public:
  void Show(int stage, int signs);
  void Describe(Fields& f) override { f("pieces", _pieces); }

 private:
  struct Piece {
    Ref<Renderer> Shown;
    std::vector<Ptr<Mesh>> Stages;       // by how far it has cracked
    std::vector<Ptr<Material>> BySigns;  // by how many are lit
    void Describe(Fields& f);
  };
  std::vector<Piece> _pieces;
};
