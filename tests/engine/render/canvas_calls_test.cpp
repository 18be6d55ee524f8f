#include "engine/render/canvas_calls.hpp"

#include <gmock/gmock.h>

#include "engine/render/material.hpp"
#include "engine/render/texture.hpp"

struct CanvasCallsTest : testing::Test {
  std::vector<Ptr<Texture>> pictures;
  UiMesh mesh;
  std::vector<UiBatch> batches;
  CanvasCalls calls;

  CanvasCallsTest() {
    for (size_t i = 0; i <= CanvasCall::MostPictures; ++i) pictures.push_back(Texture::Create(1, 1));
  }
  void Add(const Ptr<Texture>& picture, const Material* look = nullptr, float clip = 0) {
    batches.push_back({picture.Get(), look, {{}, {clip, clip}}, {}, uint32_t(mesh.Indices.size()), 6});
    mesh.AddQuad(Rect{}, {}, {});
  }
  std::vector<uint32_t> QuadsOfCalls() {
    std::vector<uint32_t> counts;
    for (const CanvasCall& call : calls.Of({mesh.Vertices, mesh.Indices, batches}))
      counts.push_back(call.IndexCount / 6);
    return counts;
  }
};

TEST_F(CanvasCallsTest, PicturesAndColoursShareACallWhileThereIsRoom) {
  for (size_t i = 0; i < CanvasCall::MostPictures; ++i) {
    Add(nullptr);
    Add(pictures[i]);
  }
  Add(pictures[2]);
  EXPECT_THAT(QuadsOfCalls(), testing::ElementsAre(17));
  EXPECT_EQ(calls.Pictures()[0], CanvasCalls::NoPicture);
  EXPECT_EQ(calls.Pictures()[15 * 4], 7);
  EXPECT_EQ(calls.Pictures()[16 * 4], 2);

  Add(pictures.back());
  Add(nullptr);
  EXPECT_THAT(QuadsOfCalls(), testing::ElementsAre(17, 2));
  EXPECT_EQ(calls.Pictures()[17 * 4], 0);
}

TEST_F(CanvasCallsTest, MasksAndMaterialsBeginCallsOfTheirOwn) {
  const auto material = Material::Create("ui");
  Add(pictures[0]);
  Add(pictures[0], nullptr, 50);
  Add(pictures[1], nullptr, 50);
  Add(nullptr, nullptr, 60);
  Add(pictures[0], material.Get());
  Add(pictures[1], material.Get());
  Add(nullptr);
  EXPECT_THAT(QuadsOfCalls(), testing::ElementsAre(1, 2, 1, 1, 1, 1));
  EXPECT_EQ(calls.Pictures()[5 * 4], 0);
}
