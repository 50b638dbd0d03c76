/*
 * Takes triangles from callers or from OBJ text and finds where a ray first hits them. `readObj`
 * strips the text to points and faces, lets tinyobjloader parse it and hands the result to `set`,
 * which checks everything before it replaces the shape. `hitBy` builds a Bullet tree for the first
 * ray and keeps it; since that tree points into the vectors of the mesh, `set` drops it whenever
 * they change.
 */
#include "engine/assets/mesh.h"

#include <BulletCollision/CollisionShapes/btBvhTriangleMeshShape.h>
#include <BulletCollision/CollisionShapes/btTriangleIndexVertexArray.h>
#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>
#include <tiny_obj_loader.h>

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <sstream>
#include <stdexcept>

#include "engine/assets/clip_to_box.h"
#include "engine/classes/class.h"

namespace engine {
namespace {

constexpr float farthestPoint = 1e9f;  // products of coordinates stay finite
constexpr const char* badNumber = "a point has a number that is not finite";
constexpr const char* badIndex = "a face names a point that is not there";

btVector3 toBullet(glm::vec3 point) { return {point.x, point.y, point.z}; }
glm::vec3 fromBullet(const btVector3& point) { return {point.x(), point.y(), point.z()}; }

struct NearestTriangle : btTriangleRaycastCallback {
  NearestTriangle(glm::vec3 from, glm::vec3 to) : btTriangleRaycastCallback(toBullet(from), toBullet(to)) {}
  // Bullet takes the returned fraction as its new limit, so farther triangles no longer count and
  // `m_hitFraction` ends at the nearest hit.
  btScalar reportHit(const btVector3&, btScalar fraction, int, int) override { return fraction; }
};

constexpr std::string_view blanks = " \t";

// What the library has to do for one file: a face takes the square of its number of corners in time.
class Work {
 public:
  void add(size_t corners) {
    if (corners > mostCorners) throw std::runtime_error("a face has " + std::to_string(corners) + " corners");
    // 20 faces of 1000 corners come to 20,000,000 and still pass; after them even a triangle,
    // which adds 9, is too much.
    squares_ += corners * corners;
    if (squares_ > mostSquares) throw std::runtime_error("it has too many faces with so many corners");
  }

 private:
  static constexpr size_t mostCorners = 1000, mostSquares = 20'000'000;  // the latter is 2 million triangles
  size_t squares_ = 0;
};

// "f 1/4/2 2/5/3 3/6/1" as "f 1 2 3": only the points count.
std::string withPointsOnly(std::string_view face, Work& work) {
  std::string kept = "f";
  size_t corners = 0;
  // Starting at 1 skips the "f". At the last corner `find_first_of` may give npos, and `substr`
  // then cuts the huge count down to the end of the line.
  for (size_t start = 1; (start = face.find_first_not_of(blanks, start)) != face.npos; ++corners) {
    const std::string_view corner = face.substr(start, face.find_first_of(blanks, start) - start);
    kept.append(" ").append(corner.substr(0, corner.find('/')));
    start += corner.size();
  }
  work.add(corners);
  return kept;
}

// All that the library is to see: a few bytes of what else such a file may hold can take it gigabytes or minutes.
std::string pointsAndFaces(const std::string& text) {
  std::string kept;
  Work work;
  for (std::string_view rest = text; !rest.empty();) {
    const std::string_view whole = rest.substr(0, rest.find_first_of("\r\n"));  // the library ends lines at both
    // The last line may lack a line end, hence the minimum. Between "\r" and "\n" lies an empty
    // line, which is skipped below.
    rest.remove_prefix(std::min(whole.size() + 1, rest.size()));
    std::string_view line = whole.substr(0, whole.find('#'));
    line.remove_prefix(std::min(line.find_first_not_of(blanks), line.size()));
    // This also drops "vn", "vt" and the like, whose second character is no blank.
    if (line.size() < 2 || blanks.find(line[1]) == blanks.npos) continue;
    if (line[0] == 'v') {
      if (line.find_first_of("nN") != line.npos) throw std::runtime_error(badNumber);  // "nan" and "inf" would be 0
      kept.append(line) += '\n';
    } else if (line[0] == 'f') {
      kept += withPointsOnly(line, work) + '\n';
    }
  }
  return kept;
}

}  // namespace

// The mesh needs at least one point, as `points_[0]` is taken; `hitBy` makes sure by asking for
// corners first. The members depend on their order: `shape` is built from `triangles`, and the box
// from `shape`.
struct Mesh::Tree {
  explicit Tree(const Mesh& mesh)
      : triangles(int(mesh.corners_.size() / 3), const_cast<int*>(mesh.corners_.data()), 3 * sizeof(int),
                  int(mesh.points_.size()), const_cast<float*>(&mesh.points_[0].x), sizeof(glm::vec3)),
        shape(&triangles, mesh.corners_.size() / 3 < mostInCompactTree),
        low(fromBullet(shape.getLocalAabbMin())),
        high(fromBullet(shape.getLocalAabbMax())) {
    // A ray has to begin in front of a triangle to hit it, also when all are flat.
    glm::vec3 room = 0.01f + glm::max(glm::abs(low), glm::abs(high)) * 1e-4f;
    // A coordinate of 0 gets a room of 0.01, one of 1000 about 0.11.
    low -= room;
    high += room;
  }

  static constexpr size_t mostInCompactTree = 1 << 20;
  btTriangleIndexVertexArray triangles;
  btBvhTriangleMeshShape shape;
  glm::vec3 low, high;
};

Mesh::Mesh() = default;
Mesh::~Mesh() = default;

void Mesh::set(std::vector<glm::vec3> points, std::vector<int> corners) {
  for (glm::vec3 point : points) {
    // A negated <= rather than a >, because a comparison with NaN is false: this way NaN throws,
    // too.
    if (!(std::abs(point.x) + std::abs(point.y) + std::abs(point.z) <= farthestPoint))
      throw std::runtime_error(badNumber);
  }
  // As size_t, -1 becomes a huge number, so this one comparison refuses negative indices, too.
  auto isPoint = [&](int corner) { return size_t(corner) < points.size(); };
  if (corners.size() % 3 != 0 || !std::all_of(corners.begin(), corners.end(), isPoint))
    throw std::runtime_error(badIndex);
  // All checks are done by now, so a throw has left the present shape and its tree whole.
  tree_ = nullptr;
  points_ = std::move(points);
  corners_ = std::move(corners);
}

void Mesh::readObj(const std::string& text) {
  tinyobj::attrib_t read;
  std::vector<tinyobj::shape_t> shapes;
  std::vector<tinyobj::material_t> materials;
  std::string warnings, errors;
  std::istringstream stream(pointsAndFaces(text));
  // By default the library splits faces with more corners into triangles, as `set` needs them.
  if (!tinyobj::LoadObj(&read, &shapes, &materials, &warnings, &errors, &stream)) {
    throw std::runtime_error(errors.substr(0, errors.find('\n')));
  }
  // It leaves such a face out when it has more than three corners.
  for (const char* warning : {"Vertex indices out of bounds", "invalid vertex index"}) {
    if (warnings.find(warning) != std::string::npos) throw std::runtime_error(badIndex);
  }
  // Points that no face uses are kept as well, because `vertex_index` counts all of them in this
  // order.
  std::vector<glm::vec3> points;
  for (size_t i = 0; i + 2 < read.vertices.size(); i += 3) {
    points.emplace_back(read.vertices[i], read.vertices[i + 1], read.vertices[i + 2]);
  }
  std::vector<int> corners;
  for (auto& shape : shapes) {
    for (auto& corner : shape.mesh.indices) corners.push_back(corner.vertex_index);
  }
  set(std::move(points), std::move(corners));
}

std::optional<float> Mesh::hitBy(glm::vec3 origin, glm::vec3 way, float limit) const {
  if (corners_.empty()) return {};
  if (!tree_) tree_ = std::make_unique<Tree>(*this);
  float enter = 0, leave = limit;
  // Bullet needs two finite ends, also when `limit` is infinite, so the ray is first cut to its
  // part within the box.
  if (!clipToBox(origin, way, tree_->low, tree_->high, enter, leave) || !std::isfinite(leave)) return {};
  NearestTriangle nearest(origin + way * enter, origin + way * leave);
  tree_->shape.performRaycast(&nearest, nearest.m_from, nearest.m_to);
  // The fraction starts at 1 and stays there when nothing is hit.
  if (nearest.m_hitFraction >= 1) return {};
  // The fraction counts between the two cut ends: with 2 and 6, a fraction of 0.25 is t = 3.
  return enter + (leave - enter) * nearest.m_hitFraction;
}

void describe(Class<Mesh> c) {
  c.base<Asset>().property<[](const Mesh& mesh) { return int(mesh.corners().size() / 3); }>("triangles");
}

}  // namespace engine
