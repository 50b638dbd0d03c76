#include <DetourNavMesh.h>
#include <DetourNavMeshBuilder.h>
#include <DetourNavMeshQuery.h>
#include <fmt/format.h>

#include <map>
#include <memory>
#include <random>

#include "actors/paths/map_data.h"
#include "bench/bench.h"
#include "engine/log.h"
#include "sample/packages/map_file.h"

namespace {

using Point = std::array<float, 2>;
constexpr float unitsPerPixel = 1.0f / 30;

// The library's path finder on the same triangles.
class Peer {
 public:
  explicit Peer(const std::vector<sample::MapTriangle>& triangles) {
    std::map<std::array<int, 2>, unsigned short> numbers;
    std::vector<unsigned short> vertices, polygons;
    for (const sample::MapTriangle& triangle : triangles) {
      for (const auto& corner : triangle.corners) {
        const auto [vertex, isNew] = numbers.try_emplace(corner, (unsigned short)numbers.size());
        if (isNew) {
          for (int value : {corner[0] / sample::cellPixels, 0, corner[1] / sample::cellPixels}) vertices.push_back((unsigned short)value);
        }
        polygons.push_back(vertex->second);
      }
      for (int link : triangle.links) polygons.push_back(link < 0 ? 0x800f : (unsigned short)link);
    }
    const std::vector<unsigned short> flags(triangles.size(), 1);
    const std::vector<unsigned char> areas(triangles.size(), 0);
    dtNavMeshCreateParams mesh{};
    mesh.verts = vertices.data(), mesh.vertCount = int(numbers.size());
    mesh.polys = polygons.data(), mesh.polyCount = int(triangles.size()), mesh.nvp = 3;
    mesh.polyFlags = flags.data(), mesh.polyAreas = areas.data();
    mesh.cs = sample::cellPixels * unitsPerPixel, mesh.ch = 1;
    mesh.walkableHeight = mesh.walkableClimb = 1;
    mesh.bmax[0] = mesh.bmax[2] = 1000, mesh.bmax[1] = 1;
    mesh.buildBvTree = true;
    unsigned char* data = nullptr;
    int size = 0;
    if (!dtCreateNavMeshData(&mesh, &data, &size) || dtStatusFailed(mesh_->init(data, size, DT_TILE_FREE_DATA)) ||
        dtStatusFailed(query_->init(mesh_.get(), 65535))) throw std::runtime_error("no mesh");
  }
  int corners(Point from, Point to) {
    const float start[] = {from[0], 0, from[1]}, end[] = {to[0], 0, to[1]}, around[] = {0.1f, 1, 0.1f};
    dtPolyRef first = 0, last = 0;
    float onFirst[3], onLast[3];
    query_->findNearestPoly(start, around, &filter_, &first, onFirst);
    query_->findNearestPoly(end, around, &filter_, &last, onLast);
    if (!first || !last) return 0;
    int length = 0, corners = 0;
    query_->findPath(first, last, onFirst, onLast, &filter_, way_.data(), &length, int(way_.size()));
    if (length == 0 || way_[length - 1] != last) return 0;
    query_->findStraightPath(onFirst, onLast, way_.data(), length, straight_.data(), nullptr, nullptr, &corners, int(straight_.size() / 3));
    return corners;
  }

 private:
  std::unique_ptr<dtNavMesh, void (*)(dtNavMesh*)> mesh_{dtAllocNavMesh(), dtFreeNavMesh};
  std::unique_ptr<dtNavMeshQuery, void (*)(dtNavMeshQuery*)> query_{dtAllocNavMeshQuery(), dtFreeNavMeshQuery};
  dtQueryFilter filter_;
  std::vector<dtPolyRef> way_ = std::vector<dtPolyRef>(65535);
  std::vector<float> straight_ = std::vector<float>(3 * 65535);
};

struct Times { double mean = 0, worst = 0; };

template <class Find>
Times measure(const std::vector<std::array<Point,2>>& requests, Find find) {
  Times times;
  for (auto& [from, to] : requests) {
    const double time = nanoseconds(1000, [&] { keep(find(from, to)); });  // one of 1,000: microseconds
    times.mean += time / double(requests.size());
    times.worst = std::max(times.worst, time);
  }
  return times;
}

void measureMap(std::string_view name, const sample::MapPicture& picture) {
  const auto triangles = sample::triangles(picture);
  client::MapData map = client::MapData::read(sample::mapFile(picture));
  Peer peer(triangles);
  std::mt19937 random(1);
  std::vector<std::array<Point, 2>> requests(2000);
  for (auto& request : requests) {
    for (Point& point : request) {
      const auto& corners = triangles[random() % triangles.size()].corners;  // its middle
      for (int axis : {0, 1}) point[axis] = float(corners[0][axis] + corners[1][axis] + corners[2][axis]) / 3 * unitsPerPixel;
    }
  }
  int found=0, foundPeer=0;
  for (auto& [a,b] : requests) { found += !map.nav->FindPath({a[0],a[1]},{b[0],b[1]}).empty(); foundPeer += peer.corners(a,b) > 0; }
  fmt::print("{} {}\n", found, foundPeer);
  const Times ours = measure(requests, [&](Point from, Point to) { return map.nav->FindPath({from[0], from[1]}, {to[0], to[1]}).size(); });
  const Times theirs = measure(requests, [&](Point from, Point to) { return peer.corners(from, to); });
  const std::string what = fmt::format("{}, {} triangles", name, triangles.size());
  compare(what + ": mean", ours.mean, "Detour", theirs.mean, "µs");
  compare(what + ": worst", ours.worst, "Detour", theirs.worst, "µs");
}

const Bench paths{"paths", [] {
  engine::Services services;
  measureMap("open field", sample::openField(45));
  measureMap("open field", sample::openField(88));
  measureMap("rooms", sample::rooms(51));
  measureMap("rooms", sample::rooms(98));
  measureMap("maze", sample::maze(63));
  measureMap("maze", sample::maze(123));
}};

}  // namespace
