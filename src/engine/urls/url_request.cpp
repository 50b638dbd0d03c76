#include "engine/urls/url_request.h"

#include <memory>

#include "engine/classes/class.h"
#include "engine/objects/services.h"
#include "engine/texts/byte_order_mark.h"
#include "engine/urls/url_transport.h"

namespace engine {

UrlRequest::UrlRequest(std::string url, size_t longestAnswer) : url_(std::move(url)), longestAnswer_(longestAnswer) {
  the<UrlTransport>().carry(*this);
}

UrlRequest::UrlRequest(std::string url, std::vector<FormPart> form)
    : url_(std::move(url)), form_(std::move(form)), longestAnswer_(longestText) {
  the<UrlTransport>().carry(*this);
}

void UrlRequest::sendOff(std::string url) {
  the<UrlTransport>().keep(std::make_unique<UrlRequest>(std::move(url), longestText));
}

std::string UrlRequest::text() const { return withoutByteOrderMark(bytes()); }

void describe(Class<UrlRequest> c) {
  c.constructor<std::string>()
      .property<&UrlRequest::url>("url")
      .property<&UrlRequest::done>("done")
      .property<&UrlRequest::error>("error")
      .property<&UrlRequest::progress>("progress")
      .property<&UrlRequest::text>("text")
      .property<&UrlRequest::bytes>("bytes");
}

}  // namespace engine
