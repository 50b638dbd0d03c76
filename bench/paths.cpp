/*
 * Compares the client's path search and its straight-line test with Detour's on the same
 * triangles. Peer turns the triangles of a sample map into a Detour mesh, while the client reads
 * the same picture as a map file. Both answer the same 2000 random requests, which Times runs one
 * by one for the mean and the worst. Positions are in map units; Detour's second axis is height
 * and stays flat here, so a point's y becomes its z.
 */
#include <DetourNavMesh.h>
#include <DetourNavMeshBuilder.h>
#include <DetourNavMeshQuery.h>
#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <memory>
#include <random>
#include <stdexcept>

#include "bench/bench.h"
#include "paths/map_data.h"
#include "paths/map_util.h"
#include "sample/packages/map_file.h"

namespace {

constexpr float unitsPerCell = sample::cellPixels / 30.0f;

// The library's path finder, on the same triangles.
class Peer {
 public:
  explicit Peer(const std::vector<sample::MapTriangle>& triangles) {
    std::map<std::array<int, 2>, uint16_t> numbers;
    std::vector<uint16_t> vertices, polygons;
    for (const sample::MapTriangle& triangle : triangles) {
      for (const auto& corner : triangle.corners) {
        // The number is taken before the insertion, so new corners count up from 0. A corner that
        // is known keeps its number and adds no vertex, and so triangles that touch share their
        // vertices.
        const auto [number, isNew] = numbers.try_emplace(corner, uint16_t(numbers.size()));
        polygons.push_back(number->second);
        if (!isNew) continue;
        for (int place : {corner[0], 0, corner[1]}) vertices.push_back(uint16_t(place / sample::cellPixels));
      }
      constexpr uint16_t border = 0x800f;
      // Detour wants six numbers for a triangle: three vertices, then the neighbour across each
      // edge. A set high bit marks an outer edge, and 15 in the low bits makes it a wall. So
      // triangle numbers must stay below 0x8000.
      for (int link : triangle.links) polygons.push_back(link < 0 ? border : uint16_t(link));
    }
    // Detour's default filter passes only polygons with some flag set, so zeros here would leave
    // nothing to walk on.
    const std::vector<uint16_t> flags(triangles.size(), 1);
    const std::vector<uint8_t> areas(triangles.size(), 0);
    dtNavMeshCreateParams mesh{};
    mesh.verts = vertices.data();
    mesh.vertCount = int(numbers.size());
    mesh.polys = polygons.data();
    mesh.polyCount = int(triangles.size());
    mesh.nvp = 3;
    mesh.polyFlags = flags.data();
    mesh.polyAreas = areas.data();
    // The vertices are whole cells, and this turns them into units: a corner at cell 3 lies at 3 *
    // unitsPerCell.
    mesh.cs = unitsPerCell;
    mesh.ch = mesh.walkableHeight = mesh.walkableClimb = 1;
    mesh.bmax[0] = mesh.bmax[2] = 1000;
    mesh.bmax[1] = 1;
    mesh.buildBvTree = true;
    uint8_t* data = nullptr;
    int size = 0;
    // The order counts: the mesh needs the data, and the query needs the mesh. With this flag the
    // mesh owns the data once init has succeeded and frees it itself.
    if (!dtCreateNavMeshData(&mesh, &data, &size) || dtStatusFailed(mesh_->init(data, size, DT_TILE_FREE_DATA)) ||
        dtStatusFailed(query_->init(mesh_.get(), most))) {
      throw std::runtime_error("the library refuses the triangles");
    }
  }

  int findPath(glm::vec2 from, glm::vec2 to) {
    const Place start = place(from), end = place(to);
    int length = 0, corners = 0;
    // First finds the row of polygons between the ends, then pulls a straight line through them;
    // the result is the number of its corners. Both steps write to buffers of the object, so calls
    // must not overlap.
    query_->findPath(start.polygon, end.polygon, start.point, end.point, &filter_, polygons_.data(), &length, most);
    query_->findStraightPath(start.point, end.point, polygons_.data(), length, corners_.data(), nullptr, nullptr,
                             &corners, most);
    return corners;
  }
  float walkStraight(glm::vec2 from, glm::vec2 to) {
    const Place start = place(from);
    const float end[] = {to.x, 0, to.y};
    float part = 0, normal[3];
    int length = 0;
    // Detour gives the part of the way up to the first wall, or the largest float if the end is
    // reached.
    query_->raycast(start.polygon, start.point, end, &filter_, &part, normal, polygons_.data(), &length, most);
    return part;
  }

 private:
  struct Place {
    dtPolyRef polygon = 0;
    float point[3];
  };
  Place place(glm::vec2 at) const {
    // The second array is half the size of the search box: 0.1 units to each side and 1 up and
    // down. The point must therefore lie on or very near a triangle.
    const float point[] = {at.x, 0, at.y}, around[] = {0.1f, 1, 0.1f};
    Place place;
    query_->findNearestPoly(point, around, &filter_, &place.polygon, place.point);
    return place;
  }

  // Also the most search nodes that a Detour query accepts.
  static constexpr int most = 65535;
  std::unique_ptr<dtNavMesh, void (*)(dtNavMesh*)> mesh_{dtAllocNavMesh(), dtFreeNavMesh};
  // Declared after the mesh, so that it is freed before the mesh it points to.
  std::unique_ptr<dtNavMeshQuery, void (*)(dtNavMeshQuery*)> query_{dtAllocNavMeshQuery(), dtFreeNavMeshQuery};
  dtQueryFilter filter_;
  std::vector<dtPolyRef> polygons_ = std::vector<dtPolyRef>(most);
  std::vector<float> corners_ = std::vector<float>(3 * most);
};

struct Request {
  glm::vec2 from, to;
};

// Microseconds of one request.
struct Times {
  template <class Find>
  Times(const std::vector<Request>& requests, Find find) {
    for (const Request& request : requests) {
      // Dividing the nanoseconds by 1000 gives the microseconds of one call.
      const double time = nanoseconds(1000, [&] { keep(find(request.from, request.to)); });
      mean += time / double(requests.size());
      worst = std::max(worst, time);
    }
  }
  double mean = 0, worst = 0;
};

void measure(std::string_view name, const sample::MapPicture& picture) {
  const std::vector<sample::MapTriangle> triangles = sample::triangles(picture);
  // A fixed seed, so each run asks for the same paths.
  std::mt19937 random(1);
  auto place = [&] {
    const auto& [a, b, c] = triangles[random() % triangles.size()].corners;
    // The centre of a random triangle, from pixels to units: a corner sum of 90 is 30 pixels and
    // so 1 unit. Starting from triangles keeps both ends on walkable ground.
    return glm::vec2(a[0] + b[0] + c[0], a[1] + b[1] + c[1]) / 3.0f * (unitsPerCell / sample::cellPixels);
  };
  std::vector<Request> requests(2000);
  for (Request& request : requests) request = {place(), place()};

  Peer peer(triangles);
  client::MapData::makeCurrent(client::MapData::read(sample::mapFile(picture)));
  // Belongs to the map made current just above, as does the straight-line test further down, which
  // is given no map.
  client::NavAgent2D& nav = *engine::the<client::MapData>().nav;
  const Times ours(requests, [&](glm::vec2 from, glm::vec2 to) { return nav.FindPath(from, to).size(); });
  const Times theirs(requests, [&](glm::vec2 from, glm::vec2 to) { return peer.findPath(from, to); });
  auto fails = [&](const Request& each) { return nav.FindPath(each.from, each.to).empty(); };
  // Allows 2000 / 50 = 40 requests without a path. More would mean that quick failures are timed
  // instead of searches.
  const auto few = std::ssize(requests) / 50;  // some rooms have no door
  if (std::ranges::count_if(requests, fails) > few) throw std::logic_error("paths are not found");
  compare(fmt::format("{}, {} triangles: mean", name, triangles.size()), ours.mean, "Detour", theirs.mean, "µs");
  compare(fmt::format("{}, {} triangles: worst", name, triangles.size()), ours.worst, "Detour", theirs.worst, "µs");
  const Times ourLine(requests, client::MapUtil::CanWalkThePath);
  const Times theirLine(requests, [&](glm::vec2 from, glm::vec2 to) { return peer.walkStraight(from, to); });
  compare("  can one walk straight: mean", ourLine.mean, "Detour", theirLine.mean, "µs");
}

const Bench paths{"paths", [] {
                    engine::Services services;
                    measure("open field", sample::openField(45));
                    measure("open field", sample::openField(88));
                    measure("rooms", sample::rooms(51));
                    measure("rooms", sample::rooms(98));
                    measure("maze", sample::maze(63));
                    measure("maze", sample::maze(123));
                  }};

}  // namespace
