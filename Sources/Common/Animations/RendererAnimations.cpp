/*
 * Animates how renderers and particle systems look. Blinks and texture scrolling run on ticks of
 * an update layer and write to the renderer's overrides, leaving the material as it is. The
 * particle animators have no tick of their own: the caller passes a progress, and they work out
 * colours, rate and speed from it.
 */
#include "Sources/Common/Animations/RendererAnimations.h"

#include "engine/render/ParticleSystem.h"

using namespace engine;

namespace Ortavia::Animations {

void MaterialColorBlinkAnimation::Start(Color normal, Color blink, float time, PropertyId id,
                                        bool multiplyColor, bool repeat) {
  defaultColor = normal;
  blinkColor = multiplyColor ? normal * blink : blink;
  colorChangeTime = time;
  colorPropertyID = id;
  loop = repeat;
  isLerpingToBlinkColor = true;
  colorChangeTimer = 0;
  isStarted = true;
  IRegisterableExtensions::AddToUpdate(Ref<IRegisterableUpdatable>(this), EUpdateLayer::Animations);
}
// Reads the material and not the override, so a restart in mid-blink still returns to the true
// colour. The renderer must exist.
void MaterialColorBlinkAnimation::Start(Color blink, float time, PropertyId id, bool multiplyColor,
                                        bool repeat) {
  Start(renderer->GetMaterial()->GetColor(id), blink, time, id, multiplyColor, repeat);
}

void MaterialColorBlinkAnimation::Stop() {
  if (!isStarted) return;
  isStarted = false;
  IRegisterableExtensions::RemoveFromUpdate(Ref<IRegisterableUpdatable>(this), EUpdateLayer::Animations);
  if (renderer) renderer->Overrides().SetColor(colorPropertyID, defaultColor);
}

void MaterialColorBlinkAnimation::UpdateObject(float deltaTime) {
  colorChangeTimer += deltaTime;
  // Past the end of one way the direction turns and the rest of the time carries over. With
  // colorChangeTime 0.5 and the timer at 0.6, 0.1 remains, progress is 0.2, and on the way back
  // the blend is 0.8.
  if (colorChangeTimer > colorChangeTime) {
    isLerpingToBlinkColor = !isLerpingToBlinkColor;
    colorChangeTimer -= colorChangeTime;
    // Turning towards the blink colour again means one full blink is over; Stop then puts back the
    // default colour.
    if (isLerpingToBlinkColor && !loop) return Stop();
  }
  // A time of 0 would divide by zero, so it counts as a finished way.
  float progress = colorChangeTime > 0 ? Clamp01(colorChangeTimer / colorChangeTime) : 1;
  Color color = Lerp(defaultColor, blinkColor, isLerpingToBlinkColor ? progress : 1 - progress);
  renderer->Overrides().SetColor(colorPropertyID, color);
}

REFLECT(RendererBlinker) {
  BASE(Component);
  FIELD(rendererComponent);
  FIELD(activityTime);
  FIELD(inactivityTime);
  FIELD(stopOnDisable);
  METHOD(StartBlinking);
  METHOD(Stop);
}

void RendererBlinker::StartBlinking() {
  // Keeps a second call from adding the blinker to the layer twice or resetting its timer.
  if (isActive) return;
  isActive = true;
  timer = 0;
  AddToUpdate(EUpdateLayer::Animations, Ref<::IUpdatable>(this));
}
void RendererBlinker::Stop() {
  if (!isActive) return;
  isActive = false;
  RemoveFromUpdate(EUpdateLayer::Animations, Ref<::IUpdatable>(this));
}
void RendererBlinker::OnDisable() {
  if (stopOnDisable) Stop();
}
void RendererBlinker::UpdateObject(float deltaTime) {
  if (!rendererComponent) return Stop();
  timer += deltaTime;
  // The renderer's own state tells which phase runs, so no second flag can disagree with it.
  bool on = rendererComponent->Enabled();
  float phase = on ? activityTime : inactivityTime;
  if (timer < phase) return;
  // Keeps the excess, so the rhythm does not drift: 0.6 in a phase of 0.5 leaves 0.1 for the next.
  timer -= phase;
  rendererComponent->SetEnabled(!on);
}

// The colours are read through the member, as the argument has already been moved from. This
// relies on particleSystem being declared before initialColors.
ParticlesColorAnimator::ParticlesColorAnimator(Ref<ParticleSystem> particles)
    : particleSystem(std::move(particles)), initialColors(particleSystem->colors) {}

// Blends from the saved colours each time, so calls do not add up and t = 0 restores them. Alpha
// is taken from the saved colour, so it stays the same.
void ParticlesColorAnimator::LerpToColor(Color color, float t) {
  for (size_t i = 0; i < initialColors.size(); ++i) {
    color.a = initialColors[i].a;
    particleSystem->colors[i] = Lerp(initialColors[i], color, t);
  }
}

REFLECT(ParticlesEmissionAnimator) {
  FIELD(particlesSystem);
  FIELD(emissionRange);
  FIELD(animationCurve);
}
REFLECT(ParticlesEmissionAndSimulationSpeedAnimator) {
  BASE(ParticlesEmissionAnimator);
  FIELD(simulationSpeedRange);
}

void ParticlesEmissionAnimator::Activate() {
  particlesSystem->rate = emissionRange.min;
  particlesSystem->Play();
}
void ParticlesEmissionAnimator::Deactivate() { particlesSystem->Stop(); }
void ParticlesEmissionAnimator::LerpParameters(float t) {
  // The curve shapes t before the range is applied: if it gives 0.5, a range of 10 to 30 yields
  // 20.
  particlesSystem->rate = emissionRange.Lerp(animationCurve.At(t));
}
// Hides the base method and is not virtual; called through the base type, only the rate changes.
void ParticlesEmissionAndSimulationSpeedAnimator::LerpParameters(float t) {
  ParticlesEmissionAnimator::LerpParameters(t);
  particlesSystem->speed = simulationSpeedRange.Lerp(animationCurve.At(t));
}

}  // namespace Ortavia::Animations

namespace Ortavia {

void UVScrollAnimation::SetTarget(PropertyId id, Ref<Renderer> renderer) {
  texturePropertyID = id;
  meshRenderer = std::move(renderer);
  // Starts from the material's vector, so the tiling in x and y is kept and only z and w move.
  currentOffset = meshRenderer->GetMaterial()->Vector(id);
}

void UVScrollAnimation::UpdateObject(float deltaTime) {
  // Wrapped at 1, where the texture repeats, so the offset stays small: 0.95 plus 0.1 gives 0.05.
  currentOffset.z = Repeat(currentOffset.z + scrollSpeed.x * deltaTime, 1);
  currentOffset.w = Repeat(currentOffset.w + scrollSpeed.y * deltaTime, 1);
  meshRenderer->Overrides().SetVector(texturePropertyID, currentOffset);
}

}  // namespace Ortavia
