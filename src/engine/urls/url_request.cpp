#include "engine/urls/url_request.h"

#include <filesystem>
#include <memory>
#include <stdexcept>

#include "engine/classes/class.h"
#include "engine/device/application.h"
#include "engine/objects/services.h"
#include "engine/texts/byte_order_mark.h"
#include "engine/urls/url.h"
#include "engine/urls/url_transport.h"

namespace engine {

UrlRequest::UrlRequest(std::string url, std::vector<FormPart> form) : url_(std::move(url)), form_(std::move(form)) {
  the<UrlTransport>().carry(*this);
}

void UrlRequest::sendOff(std::string url) { the<UrlTransport>().keep(std::make_unique<UrlRequest>(std::move(url))); }

std::string UrlRequest::text() const { return withoutByteOrderMark(bytes()); }

// Scripts may read what belongs to the client, not any file of the device.
static std::shared_ptr<UrlRequest> requestOfScript(const std::string& url) {
  std::string file = std::filesystem::path(fileOfUrl(url)).lexically_normal();
  auto& application = the<Application>();
  bool allowed = file.empty();
  for (auto* folder : {&application.packageStore, &application.writableFolder, &application.temporaryFolder}) {
    allowed |= !folder->empty() && file.starts_with(*folder + "/");
  }
  if (!allowed) throw std::invalid_argument(file + " is none of the client's files");
  return std::make_shared<UrlRequest>(url);
}

void describe(Class<UrlRequest> c) {
  c.maker<&requestOfScript>()
      .property<&UrlRequest::url>("url")
      .property<&UrlRequest::done>("done")
      .property<&UrlRequest::error>("error")
      .property<&UrlRequest::progress>("progress")
      .property<&UrlRequest::text>("text")
      .property<&UrlRequest::bytes>("bytes");
}

}  // namespace engine
