/*
 * Draws meshes into a picture on the processor, with a depth for each pixel. Add brings a mesh's
 * corners into the world and onto the screen, Fill finds the pixels of each triangle and keeps
 * what is nearest, and Shade lights it there. Develop comes last: it merges 3 by 3 fine pixels
 * into one and adds the shadow where nothing was drawn. Colours are squared in Add to serve as
 * light, and Develop takes the root again.
 */
#include "tools/models/Portrait.h"

#include "engine/render/Mesh.h"

namespace models {

// Stands outside the unnamed namespace because Portrait.h declares it as models::Corner. `color`
// is light, already squared; `normal` needn't have a length of 1.
struct Corner {
  Vec3 place, normal, color;
  float occlusion, glow, gloss;
};

namespace {

const Vec3 sunDirection = Normalize({.5f, .75f, .35f});

/// As the car shader does it, with colours as light.
Vec3 Shade(const Corner& c, Vec3 eye) {
  Vec3 normal = Normalize(c.normal), view = Normalize(eye - c.place), ray = glm::reflect(-view, normal);
  float rim = 1 - std::max(dot(normal, view), 0.f);
  // The third power keeps the rim narrow: .5 becomes .125.
  rim *= rim * rim;
  const Vec3 ground(.05f, .05f, .09f), horizon(1), zenith(.72f, .84f, 1);
  Vec3 around = Mix(Mix(ground, horizon * .55f, std::exp2(std::min(ray.y, 0.f) * 5)),
                    Mix(horizon, zenith, SmoothStep(0, .75f, ray.y)), SmoothStep(-.06f, .06f, ray.y));
  float spot = std::pow(std::max(dot(ray, sunDirection), 0.f), 32.f);
  Vec3 light =
      Mix(Vec3(.20f, .18f, .26f), Vec3(.44f, .50f, .62f), normal.y * .5f + .5f) * (.5f + .5f * c.occlusion) +
      Vec3(1.15f, 1.08f, .96f) * std::max(dot(normal, sunDirection), 0.f) + Vec3(.16f);
  Vec3 tint = Mix(c.color * 1.7f + .03f, Vec3(1), .12f + .88f * rim);
  Vec3 lit =
      c.color * light + spot * c.gloss * .8f + around * tint * (c.gloss * (.34f + .66f * rim)) * c.occlusion;
  return Mix(lit, c.color * 1.6f, c.glow);
}

}  // namespace

Portrait::Portrait(int width, int height, Vec3 eye, Vec3 target, float fieldOfView)
    : width_(width * fine), height_(height * fine), eye_(eye), pixels_(size_t(width_) * height_) {
  forward_ = Normalize(target - eye);
  right_ = Normalize(cross(engine::up, forward_));
  up_ = cross(forward_, right_);
  // Fine pixels per metre at a depth of 1 m. The angle is halved and turned into radians at once:
  // 90 degrees give half the width.
  scale_ = width_ / 2.f / std::tan(fieldOfView * pi / 360);
}

Vec3 Portrait::Project(Vec3 place) const {
  Vec3 away = place - eye_;
  // Depth is measured along the view, not straight to the point. It divides below, so places must
  // lie ahead of the eye.
  float depth = dot(away, forward_);
  return {width_ * .5f + dot(away, right_) / depth * scale_, height_ * .5f - dot(away, up_) / depth * scale_,
          depth};
}

void Portrait::Add(const engine::Mesh& mesh, const Mat4& place, Vec3 paint) {
  for (int part = 0; part < mesh.PartCount(); part++) {
    const std::vector<uint32_t>& indices = mesh.Indices(part);
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
      Corner corners[3];
      Vec3 screen[3];
      for (int k = 0; k < 3; k++) {
        const engine::Vertex& v = mesh.Vertices()[indices[i + k]];
        Vec3 color(v.color[0], v.color[1], v.color[2]);
        color /= 255;
        // Only the first part takes the paint, and the third material byte fades it to white: 255
        // leaves none of it.
        if (part == 0) color = Mix(color * paint, Vec3(1), v.material[2] / 255.f);
        corners[k] = {Point(place, v.position),
                      glm::mat3(place) * Vec3(v.normal[0], v.normal[1], v.normal[2]) / 127.f,
                      color * color,
                      v.color[3] / 255.f,
                      v.material[0] / 255.f,
                      v.material[1] / 255.f};
        screen[k] = Project(corners[k].place);
      }
      Fill(screen, corners);
    }
  }
}

void Portrait::Fill(const Vec3 (&screen)[3], const Corner (&corners)[3]) {
  auto area = [](Vec3 a, Vec3 b, Vec3 c) { return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x); };
  float whole = area(screen[0], screen[1], screen[2]);
  // Triangles without an area leave here too, as the shares below are divided by it.
  if (whole >= 0) return;  // it looks away
  auto [left, right] = std::minmax({screen[0].x, screen[1].x, screen[2].x});
  auto [top, bottom] = std::minmax({screen[0].y, screen[1].y, screen[2].y});
  for (int y = std::max(0, int(top)); y <= std::min(height_ - 1, int(bottom)); y++)
    for (int x = std::max(0, int(left)); x <= std::min(width_ - 1, int(right)); x++) {
      Vec3 at{x + .5f, y + .5f, 0};
      float share[3], sum = 0;
      for (int k = 0; k < 3; k++) {
        share[k] = area(at, screen[(k + 1) % 3], screen[(k + 2) % 3]) / whole;
        // A negative share means that the pixel lies outside. The huge negative sum then makes the
        // depth test skip it.
        if (share[k] < 0) sum = -1e9f;
        // Halfway on the screen between corners at depths 2 and 6, the shares become .25 and .083.
        // Their sum of .333 gives a depth of 3, and the nearer corner counts for three quarters.
        share[k] /= screen[k].z;  // things far away take fewer pixels
        sum += share[k];
      }
      Pixel& pixel = pixels_[size_t(y) * width_ + x];
      if (sum <= 0 || 1 / sum >= pixel.depth) continue;
      Corner c{};
      for (int k = 0; k < 3; k++) {
        float t = share[k] / sum;
        const Corner& from = corners[k];
        c.place += from.place * t, c.normal += from.normal * t, c.color += from.color * t;
        c.occlusion += from.occlusion * t, c.glow += from.glow * t, c.gloss += from.gloss * t;
      }
      pixel = {Shade(c, eye_), 1 / sum};
    }
}

engine::Ref<engine::Texture> Portrait::Develop(Vec2 shadow) const {
  return engine::Texture::Draw(width_ / fine, height_ / fine, [&](int x, int y) {
    Vec3 sum(0);
    float covered = 0, dark = 0;
    for (int i = 0; i < fine * fine; i++) {
      int fineX = x * fine + i % fine, fineY = y * fine + i / fine;
      const Pixel& pixel = pixels_[size_t(fineY) * width_ + fineX];
      if (pixel.depth < 1e9f) {
        sum += glm::min(pixel.color, Vec3(1));
        covered++;
      } else if (shadow.x > 0) {  // where the ground is
        Vec3 ray =
            forward_ + right_ * ((fineX - width_ * .5f) / scale_) - up_ * ((fineY - height_ * .5f) / scale_);
        if (ray.y >= 0) continue;
        Vec3 ground = eye_ - ray * (eye_.y / ray.y);
        float away = 1 - glm::length(Vec2(ground.x / shadow.x, ground.z / shadow.y));
        if (away > 0) dark += .55f * SmoothStep(0, .8f, away);
      }
    }
    constexpr float all = fine * fine;
    float alpha = (covered + dark) / all;
    if (alpha <= 0) return engine::Color{0, 0, 0, 0};
    // `sum` is averaged over covered samples alone, then darkened by the black shadow: with 3
    // covered and 6 others of .5 each, alpha is 6/9 and the colour is halved.
    Vec3 color = glm::sqrt(sum / std::max(covered, 1.f)) * (covered / (covered + dark));
    return engine::Color{color.r, color.g, color.b, alpha};
  });
}

}  // namespace models
