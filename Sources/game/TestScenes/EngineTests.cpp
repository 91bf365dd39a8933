/*
 * Three separate trials of engine features: a summing job, the merging of meshes by material, and
 * the conversion of text to UTF-16 codes. The mesh trial has two steps: collecting fills
 * staticObjects, and combining reads that list, builds one mesh for each material and turns the
 * source renderers off.
 */
#include "Sources/game/TestScenes/EngineTests.h"

#include <map>
#include <numeric>
#include <span>

#include "engine/core/Format.h"
#include "engine/core/Strings.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash::Tests {

REFLECT(BurstTest) {
  BASE(Component);
  METHOD(RunTestJob);
}
REFLECT(StaticBatchingUtilityTest) {
  BASE(Component);
  FIELD(staticObjects);
  METHOD(CollectStaticMeshRenderersInChildren);
  METHOD(CombineStaticMeshes);
}
REFLECT(StringToCharCodeTest) {
  BASE(Component);
  FIELD(string);
  FIELD(stringCharCodes);
}

// ---- A job ----

namespace {
// The span doesn't own its numbers, so they must outlive the job.
struct MyJob {
  std::span<const int> Input;
  int Output = 0;
  void Execute() { Output = std::accumulate(Input.begin(), Input.end(), 0); }
};
}  // namespace

void BurstTest::RunTestJob() {
  std::vector<int> numbers(10);
  // The numbers are 0 to 9, so the log should show 45.
  std::iota(numbers.begin(), numbers.end(), 0);
  MyJob job{numbers};
  job.Execute();
  LogInfo(Format("The result of the sum is: {0}", job.Output));
}

// ---- Meshes ----

using Batching = StaticBatchingUtilityTest;

void Batching::CollectStaticMeshRenderersInChildren() {
  // Emptied first, or collecting twice would list each object twice.
  staticObjects.clear();
  for (const Ref<MeshRenderer>& renderer : sceneObject().GetAllInChildren<MeshRenderer>()) {
    // A RigidBody among the parents means that physics may move the object, and a merged mesh
    // couldn't follow.
    if (!renderer->GetInParents<RigidBody>()) staticObjects.push_back(&renderer->sceneObject());
  }
}

namespace {
struct Batch {
  std::vector<Vertex> vertices;
  std::vector<uint32_t> indices;

  void Add(const Mesh& mesh, int part, const Mat4& toWorld) {
    // Taken before the new vertices are added: with 100 already there, index 2 of the mesh becomes
    // 102. All vertices of the mesh are copied for each part, so this one offset fits whatever the
    // part uses.
    const uint32_t first = uint32_t(vertices.size());
    // Leaves out the translation, which mustn't affect a direction; Normalize then takes out the
    // scale.
    const glm::mat3 turn(toWorld);
    for (Vertex vertex : mesh.Vertices()) {
      vertex.position = Vec3(toWorld * Vec4(vertex.position, 1));
      vertex.SetNormal(Normalize(turn * Vec3(vertex.normal[0], vertex.normal[1], vertex.normal[2])));
      vertices.push_back(vertex);
    }
    for (uint32_t index : mesh.Indices(part)) indices.push_back(first + index);
  }
};
}  // namespace

void Batching::CombineStaticMeshes() {
  // The keys are plain pointers; the source renderers, which are only disabled, go on holding the
  // materials.
  std::map<Material*, Batch> batches;
  for (const Ref<SceneObject>& object : staticObjects) {
    const Ref<MeshRenderer> renderer = object ? object->Get<MeshRenderer>() : nullptr;
    // One that is on the graphics card already has no corners to copy.
    if (!renderer || !renderer->GetMesh() || renderer->GetMesh()->Vertices().empty()) continue;
    for (int part = 0; part < renderer->GetMesh()->PartCount(); ++part) {
      const int last = int(renderer->Materials().size()) - 1;
      // Parts beyond the last material share it: three parts with two materials use 0, 1 and 1.
      batches[&*renderer->GetMaterial(std::min(part, last))].Add(*renderer->GetMesh(), part,
                                                                 object->transform().ToWorld());
    }
    // Otherwise the object would be drawn twice, by itself and in its batch.
    renderer->SetEnabled(false);
  }
  const Ref<SceneObject> root = SceneObject::Make("STATIC OBJECTS ROOT");
  for (auto& [material, batch] : batches) {
    // These objects are given no pose, because the vertices are in world space already.
    const auto renderer = SceneObject::Make("Batch", &root->transform())->Add<MeshRenderer>();
    const Ref<Mesh> mesh = New<Mesh>();
    mesh->Set(std::move(batch.vertices), std::move(batch.indices));
    renderer->SetMesh(mesh);
    renderer->SetMaterial(Ref<Material>(material));
  }
}

// ---- Characters ----

void StringToCharCodeTest::AfterRead() {
  stringCharCodes.clear();
  for (std::string_view rest = string; !rest.empty();) {
    // Also shortens rest by the character taken, which is what ends the loop.
    const char32_t code = TakeCharacter(rest);
    if (code < 0x10000) {
      stringCharCodes += Format("{0} ", uint32_t(code));
    } else {  // two units of 16 bits
      // U+1F600 less 0x10000 is 0xF600; its upper bits give 0xD83D and its lower ten 0xDE00,
      // written as "55357 56832 ".
      stringCharCodes +=
          Format("{0} {1} ", 0xD800 + ((code - 0x10000) >> 10), 0xDC00 + ((code - 0x10000) & 0x3FF));
    }
  }
}

}  // namespace Ortavia::Velodash::Tests
