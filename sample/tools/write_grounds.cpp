// Writes what belongs to the ground of the sample's scenes: mesh, map file and ground image, all from one picture.
#include <fmt/format.h>

#include <cmath>
#include <filesystem>

#include "engine/assets/png.h"
#include "engine/files/files.h"
#include "sample/packages/map_file.h"

namespace {

// `name` is the stem of all three files. The rows of a picture must be equally long, as the width
// is taken from the first, and both sides even, as the mesh halves them.
struct Ground {
  const char* name;
  sample::MapPicture picture;
  float hills;  // how high they are
};

// clang-format off
const Ground grounds[] = {
    {"meadow",
     {"888.............",
      "888.............",
      "888.............",
      "................",
      "................",
      "................",
      "................",
      "................",
      ".......##.......",
      ".77....##.......",
      ".77.............",
      "................"},
     1},
    {"quarry",
     {"........",
      "........",
      "........",
      "....###.",
      "......#.",
      "..#...#.",
      "..#.....",
      "........"},
     3},
};
// clang-format on

// Height grows toward -y. A square of the mesh covers two cells each way.
std::string meshOf(const Ground& ground) {
  // Two cells span 4 units, so a cell is 2 wide. The meadow's 16 by 12 cells give 8 by 6 squares,
  // 32 by 24 units.
  constexpr int side = 4;
  const int columns = int(ground.picture[0].size()) / 2, rows = int(ground.picture.size()) / 2;
  std::string text;
  for (int z = 0; z <= rows; ++z) {
    for (int x = 0; x <= columns; ++x) {
      // The product of sine and cosine lies between -1 and 1, so y stays between -hills and 0: for
      // the quarry, from -3 to 0.
      text += fmt::format("v {} {:.2f} {}\n", x * side, -ground.hills * (1 + std::sin(x) * std::cos(z)) / 2, z * side);
    }
  }
  for (int z = 0; z < rows; ++z) {
    for (int x = 0; x < columns; ++x) {
      // Vertices in an OBJ file count from 1, and each row has one more than there are columns. In
      // the meadow, x = 0 and z = 1 give 10, and the face 10 11 20 19 goes around the square.
      const int first = z * (columns + 1) + x + 1;
      text += fmt::format("f {} {} {} {}\n", first, first + 1, first + columns + 2, first + columns + 1);
    }
  }
  return text;
}

std::string imageOf(const Ground& ground) {
  engine::Texture image;
  image.width = int(ground.picture[0].size());
  image.height = int(ground.picture.size());
  for (auto& row : ground.picture) {
    for (char cell : row) {
      // One pixel for each cell: '#' becomes dark grey, '7' blue and all else green, '8' included.
      const uint8_t green = cell == '#' ? 60 : 160, blue = cell == '7' ? 220 : 60;
      image.pixels.insert(image.pixels.end(), {60, green, blue, 255});
    }
  }
  return engine::toPng(image);
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 2) {
    fmt::print("write_grounds CONTENT    writes the grounds of the sample's scenes into its folder of content\n");
    return 2;
  }
  const std::filesystem::path content = arguments[1];
  for (const Ground& ground : grounds) {
    const std::string name = ground.name;
    engine::writeFile(content / "ArtResources/Scene" / (name + ".obj"), meshOf(ground));
    engine::writeFile(content / "ArtResources/Textures/Map" / (name + ".png"), imageOf(ground));
    // GameRules looks for a scene's map in this folder, by the stem that its table row gives.
    engine::writeFile(content / "Mpt" / (name + ".mpt"), sample::mapFile(ground.picture));
  }
}
