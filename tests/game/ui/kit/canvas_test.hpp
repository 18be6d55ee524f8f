// A canvas that a test puts together while it is inactive.
#pragma once
#include "engine/data/data_reader.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "game/core/transform_extensions.hpp"
#include "tests/game/ui/kit/kit_test.hpp"

// Put sets fields as a file would. References in them are names of objects.
class AssembledCanvasTest : public KitTest, References {
 protected:
  void SetUp() override {
    KitTest::SetUp();
    Root = &Scenes::Active().Create<UiRect>("Root", nullptr, false);
    Root->Add<UiCanvas>();
  }
  template <class... C> SceneObject& Node(std::string name, SceneObject* parent = nullptr) {
    SceneObject& object = Scenes::Active().Create<UiRect>(std::move(name), &(parent ? *parent : *Root).Tf());
    (object.Add<C>(), ...);
    return object;
  }
  template <class T> T& Put(SceneObject& object, std::string_view fields) {
    T& component = object.Add<T>();
    const JsonDocument document(fields);
    DataReader reader("test", this);
    reader.ReadFields(&component, document.Root(), component.DescribedFields());
    EXPECT_EQ(reader.Problems, std::vector<std::string>());
    return component;
  }
  void Wake() {
    Root->SetActive(true);
    Step(2 * Frame);
  }

  Ref<SceneObject> Root;

 private:
  Entity* Find(std::string_view name, const TypeInfo& type, DataReader&) override {
    SceneObject& object = TransformExtensions::FindDeepChildD(Root->Tf(), name)->Object();
    for (Component* component : object.Components())
      if (type.Cast(component)) return component;
    return &object;
  }
  void Check(std::string_view, const TypeInfo*, DataReader&) override {}
  void FillIn(void*, const FieldTable::Field&, const JsonNode&, DataReader&) override {}
};
