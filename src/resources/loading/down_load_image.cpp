#include "resources/loading/down_load_image.h"

#include <filesystem>
#include <stdexcept>

#include "engine/application.h"
#include "engine/class.h"
#include "engine/files.h"
#include "resources/loading/load_manager.h"

namespace client {

void DownLoadImage::setUrl(const std::string& url, int priority, Callback<void()> completeFun) {
  _url = url;
  this->completeFun = std::move(completeFun);
  using Loaded = LoadManager::DownCompleteDelegate;
  the<LoadManager>().LoadImg(url, {.completeFun = Loaded::to<&DownLoadImage::onImageLoaded>(this)}, priority);
}

void DownLoadImage::onImageLoaded(const std::shared_ptr<LoadParam>& param) {
  if (param->url != _url || !texture) return;  // it is to show another one by now, or none
  texture->setTexture(param->texture2d.get());
  auto complete = completeFun;  // it may set another one
  complete();
}

void DownLoadImage::Dispose(bool unloadAllLoadedObjects) {
  using Loaded = LoadManager::DownCompleteDelegate;
  std::string url = std::exchange(_url, {});
  the<LoadManager>().removeResource(url, unloadAllLoadedObjects, Loaded::to<&DownLoadImage::onImageLoaded>(this));
}

std::string DownLoadImage::GetImageBytes(const std::string& path) const {
  std::filesystem::path file = std::filesystem::weakly_canonical(path);
  auto isBelow = [&](const std::string& folder) {
    auto rest = file.lexically_relative(std::filesystem::weakly_canonical(folder));
    return !folder.empty() && !rest.empty() && *rest.begin() != "..";
  };
  auto& application = the<Application>();
  bool allowed =
      isBelow(application.writableFolder) || isBelow(application.temporaryFolder) || path == the<AlbumPicture>().file;
  if (!allowed) throw std::invalid_argument("scripts may not read " + path);
  return readFile(file);
}

void describe(Class<DownLoadImage> c) {
  c.constructor<TexturePicture*>()
      .method<&DownLoadImage::setUrl>("setUrl")
      .method<&DownLoadImage::GetImageBytes>("GetImageBytes")
      .method<&DownLoadImage::Dispose>("Dispose")
      .field<&DownLoadImage::texture>("texture")
      .field<&DownLoadImage::res>("res")
      .field<&DownLoadImage::_url>("_url")
      .field<&DownLoadImage::completeFun>("completeFun");
}

}  // namespace client
