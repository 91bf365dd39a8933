#include "tools/models/Letters.h"

#include <sstream>
#include <string_view>

namespace models {

namespace {

/// Strokes as places on a grid, column and row, from the lower left corner.
constexpr std::string_view letters[] = {
    "10 38,38 50,22 42",                          // A
    "10 18,17 47 56 55 44 14,14 44 53 52 41 11",  // B
    "67 27 16 12 21 61",                          // C
    "10 18,17 47 56 52 41 11",                    // D
    "10 18,17 67,14 54,11 61",                    // E
    "10 18,17 67,14 54",                          // F
    "67 27 16 12 21 41 52 54 34",                 // G
    "10 18,50 58,14 54",                          // H
    "30 38,27 47,21 41",                          // I
    "58 52 41 21 12 13",                          // J
    "10 18,14 58,25 50",                          // K
    "10 18,11 61",                                // L
    "10 18,50 58,18 33,33 58",                    // M
    "10 18,50 58,18 50",                          // N
    "27 47 56 52 41 21 12 16 27",                 // O
    "10 18,17 47 56 55 44 14",                    // P
    "27 47 56 52 41 21 12 16 27,43 50",           // Q
    "10 18,17 47 56 55 44 14,34 50",              // R
    "67 27 16 15 24 44 53 52 41 01",              // S
    "07 67,30 38",                                // T
    "18 12 21 41 52 58",                          // U
    "18 30,30 58",                                // V
    "10 18,50 58,10 35,35 50",                    // W
    "18 50,10 58",                                // X
    "18 34,34 58,30 34",                          // Y
    "07 67,58 10,01 61",                          // Z
};
constexpr float thickness = .13f;  // of a stroke, half
constexpr float columns[] = {-.5f, -.37f, -.16f, 0, .16f, .37f, .5f};
constexpr float rows[] = {-.55f, -.42f, -.25f, -.14f, 0, .14f, .25f, .42f, .55f};

std::vector<Vec2> PlacesOf(const std::string& stroke) {
  std::vector<Vec2> places;
  std::istringstream words(stroke);
  for (std::string word; words >> word;)
    places.push_back({columns[size_t(word[0] - '0')], rows[size_t(word[1] - '0')]});
  return places;
}

/// From the middle of a stroke to its edge. Its ends are cut level or upright.
Vec2 EdgeAt(const std::vector<Vec2>& places, size_t i) {
  const bool isClosed = places.front() == places.back();
  const size_t last = places.size() - 1;
  auto across = [&](size_t from) {
    Vec2 way = glm::normalize(places[from + 1] - places[from]);
    return Vec2(-way.y, way.x);
  };
  if (isClosed || (i > 0 && i < last)) {
    Vec2 before = across(i > 0 ? i - 1 : last - 1), after = across(i < last ? i : 0);
    return (before + after) * (thickness / (1 + glm::dot(before, after)));
  }
  Vec2 side = across(i > 0 ? i - 1 : 0);
  return std::abs(side.x) > std::abs(side.y) ? Vec2(thickness / side.x, 0) : Vec2(0, thickness / side.y);
}

}  // namespace

void AddLetter(MeshBuilder& mesh, char letter, Vec3 middle, float height) {
  const float scale = height / (2 * rows[8]);
  std::istringstream strokes{std::string(letters[letter - 'A'])};
  for (std::string stroke; std::getline(strokes, stroke, ',');) {
    const std::vector<Vec2> places = PlacesOf(stroke);
    auto at = [&](size_t i, float side) {
      return middle + Vec3((places[i] + EdgeAt(places, i) * side) * scale, 0);
    };
    for (size_t i = 0; i + 1 < places.size(); ++i)
      mesh.Quad(at(i, -1), at(i + 1, -1), at(i + 1, 1), at(i, 1), middle + engine::forward);
  }
}

}  // namespace models
