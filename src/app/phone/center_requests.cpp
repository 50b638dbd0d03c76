/*
 * Builds the addresses for requests to the center server and sends them. Both requests start from
 * url and pass their text values through queryValue. Regstat sends its request off and is done,
 * while SendMsgToPhp hands the text of the reply to a callback.
 */
#include "app/phone/center_requests.h"

#include <fmt/format.h>

#include "core/environment/runtime_environment.h"
#include "core/environment/sdk_info.h"
#include "engine/log.h"
#include "engine/urls/url.h"
#include "resources/loading/load_manager.h"

namespace client {

std::string CenterRequests::url(std::string_view path) {
  return webAddress(the<RuntimeEnvironment>().centerServerUrl).append(path);
}

std::string CenterRequests::queryValue(std::string_view text) {
  std::string safe;
  for (char c : text) {
    // Only these four characters are replaced, by a percent sign and two hex digits: "a&b+c"
    // becomes "a%26b%2bc". The percent sign is among them, since otherwise a text that already
    // holds "%26" would be read as "&".
    bool isPlain = std::string_view("&#%+").find(c) == std::string_view::npos;
    safe += isPlain ? std::string(1, c) : fmt::format("%{:02x}", c);
  }
  return safe;
}

void CenterRequests::Regstat(const std::string& type) {
  auto& environment = the<RuntimeEnvironment>();
  auto& phone = the<SDKInfo>();
  std::string address =
      fmt::format("{}?r=regstat&mac={}&type={}&channel={}&package={}", url("/lumo/center/api.php"),
                  queryValue(phone.MACAddress), queryValue(type), queryValue(environment.channel), environment.market);
  if (!phone.IMEI.empty()) address += "&imei=" + queryValue(phone.IMEI);
  UrlRequest::sendOff(address);
}

void CenterRequests::SendMsgToPhp(const std::string& urlParam, Callback<void(const std::string&)> loadCallback) {
  auto& environment = the<RuntimeEnvironment>();
  // urlParam goes in as it is, because it is a piece of query with its own "&" and "="; whoever
  // writes it must encode the values inside.
  std::string address = fmt::format("{}?{}&serverFlag={}&market={}", url("/lumo/center/api.php"), urlParam,
                                    queryValue(environment.flag), environment.market);
  logInfo("SendMsgToPhp:{}", withoutQuery(address));
  auto answer = [loadCallback](const std::shared_ptr<LoadParam>& reply) { loadCallback(reply->text); };
  // The address is captured by copy, as the answer may come after this function has returned. The
  // log gets it without the query, which carries the caller's values.
  auto failed = [address](const LoadRequest&) {
    logError("The center server doesn't answer: {}", withoutQuery(address));
  };
  the<LoadManager>().LoadJson(address, {.completeFun = LoadManager::DownCompleteDelegate(answer), .errorFun = failed},
                              2);
}

}  // namespace client
