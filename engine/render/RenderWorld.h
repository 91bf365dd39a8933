// All that is active and has to do with the picture.
#pragma once

#include <vector>

#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/render/Renderer.h"

namespace engine {

class RenderWorld {
 public:
  static RenderWorld& Get();

  const std::vector<Renderer*>& Renderers() const { return renderers_; }
  const std::vector<Camera*>& Cameras() const { return cameras_; }
  const std::vector<Light*>& Lights() const { return lights_; }

  void Enter(Renderer& renderer) { Enter(renderers_, renderer); }
  void Enter(Camera& camera) { Enter(cameras_, camera); }
  void Enter(Light& light) { Enter(lights_, light); }
  void Enter(LodGroup& group) { Enter(groups_, group); }
  void Leave(Renderer& renderer) { Leave(renderers_, renderer); }
  void Leave(Camera& camera) { Leave(cameras_, camera); }
  void Leave(Light& light) { Leave(lights_, light); }
  void Leave(LodGroup& group) { Leave(groups_, group); }

  /// Says to every renderer how much of it is seen from there.
  void ChooseLevels(Vec3 eye);

 private:
  template <class T>
  static void Enter(std::vector<T*>& list, T& item) {
    if (item.index_ >= 0) return;
    item.index_ = int(list.size());
    list.push_back(&item);
  }
  template <class T>
  static void Leave(std::vector<T*>& list, T& item) {
    if (item.index_ < 0) return;
    // After a restart of the application, what the last one forgot isn't in the list.
    if (size_t(item.index_) < list.size() && list[item.index_] == &item) {
      list[item.index_] = list.back();
      list[item.index_]->index_ = item.index_;
      list.pop_back();
    }
    item.index_ = -1;
  }

  std::vector<Renderer*> renderers_;
  std::vector<Camera*> cameras_;
  std::vector<Light*> lights_;
  std::vector<LodGroup*> groups_;
};

}  // namespace engine
