#include "engine/url_request.h"

#include <memory>

#include "engine/services.h"
#include "engine/url_transport.h"

namespace engine {

UrlRequest::UrlRequest(std::string url, std::vector<FormPart> form) : url_(std::move(url)), form_(std::move(form)) {
  the<UrlTransport>().carry(*this);
}

void UrlRequest::sendOff(std::string url) { the<UrlTransport>().keep(std::make_unique<UrlRequest>(std::move(url))); }

std::string UrlRequest::text() const {
  constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";
  return bytes().starts_with(byteOrderMark) ? bytes().substr(byteOrderMark.size()) : bytes();
}

}  // namespace engine
