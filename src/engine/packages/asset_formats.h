#pragma once
#include <memory>

#include "engine/packages/asset_package.h"

namespace engine {

// Makes the asset that a file of a package holds; the file's suffix says which kind. Throws what is wrong with the
// file.
std::unique_ptr<Asset> makeAsset(const PackedFile& file, AssetPackage& package);

// Throws when the JSON of all files together has too many values: a few packed bytes can hold gigabytes of them.
void checkJson(const std::vector<PackedFile>& files);

class Texture;
std::unique_ptr<Texture> readPicture(const std::string& bytes);  // PNG or JPEG; its size without the pixels

bool isPicture(std::string_view fileName);
bool isMesh(std::string_view fileName);
bool isShader(std::string_view fileName);
bool isScene(std::string_view fileName);

}  // namespace engine
