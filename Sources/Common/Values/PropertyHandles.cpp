/*
 * Registers the fields of the hashed name and of the force settings, applies such a force to a
 * body, and reads the build's number from the content folder.
 */
#include "Sources/Common/Values/PropertyHandles.h"

#include "engine/core/Static.h"
#include "engine/core/Strings.h"
#include "engine/scene/Transform.h"
#include "engine/storage/Files.h"
#include "engine/storage/Folders.h"

REFLECT(AnimatorPropertyHash) { FIELD(propertyName); }
REFLECT(PhysicsForceApplyParameters) {
  FIELD(direction);
  FIELD(force);
  FIELD(forceMode);
  FIELD(applyInLocalSpace);
}

void PhysicsForceApplyParameters::Apply(engine::RigidBody& body) const {
  engine::Vec3 push = direction * force;
  // A local push is turned by the body's rotation into the world's axes first.
  body.AddForce(applyInLocalSpace ? body.Rotation() * push : push, forceMode);
}

static engine::Static<std::optional<int>> bundleVersion;

int Ortavia::Tools::BundleVersionCodeRuntimeAccessProvider::BundleVersionCode() {
  // The file is looked for once. A missing or unreadable number is remembered as 0, so a file that
  // appears later isn't noticed.
  if (!*bundleVersion) {
    std::filesystem::path file = engine::Folders::Content() / "BundleVersionCode.txt";
    *bundleVersion =
        std::filesystem::exists(file) ? engine::TryParse<int>(engine::Files::Read(file)).value_or(0) : 0;
  }
  return **bundleVersion;
}
