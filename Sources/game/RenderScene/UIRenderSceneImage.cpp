/*
 * Puts the picture of a loaded scene into a RawImage while this component is on. OnEnable asks the
 * loader, at once or a frame later, and ShowScene is called back when the scene stands: it chooses
 * the texture, hands it to the image and the scene, and only then shows the image. OnDisable takes
 * the wish back. hasAsked_ ties them together, being true from the asking until the hiding.
 */
#include "Sources/game/RenderScene/UIRenderSceneImage.h"

#include "Sources/game/RenderScene/RenderScene.h"
#include "engine/host/Screen.h"
#include "engine/host/Window.h"
#include "engine/render/Camera.h"
#include "engine/render/Texture.h"
#include "engine/tasks/Wait.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(UIRenderSceneImage) {
  BASE(Component);
  FIELD(img);
  FIELD(sceneLoader);
  FIELD(UnloadOnHide);
  FIELD(AutoCreateTexture);
  FIELD(RendTexture);
  FIELD(RenderResolution);
  FIELD(setSceneAsActive);
  FIELD(cutOut);
}

void UIRenderSceneImage::OnCreate() {
  if (!img) img = Get<RawImage>();
  if (!sceneLoader) sceneLoader = Get<RenderSceneLoader>();
}

void UIRenderSceneImage::OnEnable() {
  img->SetEnabled(false);
  sceneLoader->IsLoaded() ? Load() : LoadSoon().Forget();
}

Task<> UIRenderSceneImage::LoadSoon() {
  co_await NextFrame(Point::Update, Life());  // a window that is only loaded ahead is off again by then
  if (IsActiveAndEnabled() && !hasAsked_) Load();
}

void UIRenderSceneImage::Load() {
  hasAsked_ = true;
  sceneLoader->Load(Bind<&UIRenderSceneImage::ShowScene>(this), setSceneAsActive);
}

void UIRenderSceneImage::ShowScene() {
  auto scene = sceneLoader->CurrentRenderScene();
  // The callback may come after the window was hidden, or for a scene that failed to load.
  if (!hasAsked_ || !scene) return;
  if (AutoCreateTexture) {
    const Vec2 size = Resolution();
    // Another window may show the same scene in the same size: then one picture serves both.
    RendTexture = scene->SceneCamera() ? scene->SceneCamera()->TargetTexture() : nullptr;
    if (!RendTexture || Vec2(RendTexture->Width(), RendTexture->Height()) != size)
      RendTexture = New<RenderTexture>(int(size.x), int(size.y));
  }
  img->texture = RendTexture;
  scene->SetRenderTexture(RendTexture);
  if (auto withRoom = As<RenderScene>(scene)) withRoom->ShowRoom(!cutOut);
  OnSceneReady(*scene);
  img->SetEnabled(true);
}

void UIRenderSceneImage::OnLateUpdate() {
  if (!AutoCreateTexture || !RendTexture) return;
  const Vec2 size = Resolution();
  if (Vec2(RendTexture->Width(), RendTexture->Height()) != size)
    RendTexture->Resize(int(size.x), int(size.y));
}

void UIRenderSceneImage::OnDisable() {
  // Hidden before it asked: unloading now would take the scene from another window that shares it.
  if (!std::exchange(hasAsked_, false)) return;
  if (!UnloadOnHide) return sceneLoader->SetRenderSceneRendererState(false);
  if (AutoCreateTexture) img->texture = RendTexture = nullptr;
  sceneLoader->Unload();
}

Vec2 UIRenderSceneImage::Resolution() const {
  if (RenderResolution != Vec2(0)) return RenderResolution;
  const Canvas* canvas = Canvas::Above(img->transform());
  // A scale of 2, with a picture 960 wide on a screen of 1920, gives 1: an image of 300 by 200
  // units then gets 300 by 200 pixels.
  const float seen = canvas ? canvas->ScaleFactor() * float(Window::Picture().width) / Screen::Size().x : 1;
  return glm::max(glm::round(img->rect().Size() * seen), Vec2(1));
}

}  // namespace Ortavia::Velodash
