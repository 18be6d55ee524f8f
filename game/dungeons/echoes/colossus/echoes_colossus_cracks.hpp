// Shows on the colossus's body how far he has cracked, and with lit signs how many blows he can still take.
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
    std::vector<Ptr<Material>> BySigns;  // by how many signs are lit
    void Describe(Fields& f);
  };
  std::vector<Piece> _pieces;
};
