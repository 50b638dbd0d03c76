#pragma once
#include <memory>
#include <string>

#include "engine/ui/texture_picture.h"
#include "resources/loading/load_param.h"

namespace client {

// The picture that the player last chose in the phone's album: the phone bridge knows it.
struct AlbumPicture {
  std::string file;
};

// Shows the picture behind a URL, for the scripts.
class DownLoadImage : public Object {
 public:
  explicit DownLoadImage(TexturePicture* texture) : texture(texture) {}

  void setUrl(const std::string& url, int priority, Callback<void()> completeFun);
  void Dispose(bool unloadAllLoadedObjects);

  // The whole file. Only those that belong to the client, and the one from the album; throws for any other.
  std::string GetImageBytes(const std::string& path) const;

  Ref<TexturePicture> texture;
  Value res;  // free for the scripts
  std::string _url;
  Callback<void()> completeFun;

 private:
  void onImageLoaded(const std::shared_ptr<LoadParam>& param);
};

void describe(Class<DownLoadImage> c);

}  // namespace client
