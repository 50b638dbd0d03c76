#include "net/disconnect_code.h"

#include <algorithm>
#include <cerrno>

namespace client::DisconnectCode {
namespace {

constexpr struct {
  int code, error;
} socketErrors[] = {
    {10013, EACCES},     {10024, EMFILE},       {10047, EAFNOSUPPORT}, {10049, EADDRNOTAVAIL},
    {10050, ENETDOWN},   {10051, ENETUNREACH},  {10052, ENETRESET},    {10053, ECONNABORTED},
    {reset, ECONNRESET}, {10055, ENOBUFS},      {10057, ENOTCONN},     {10058, EPIPE},
    {10060, ETIMEDOUT},  {10061, ECONNREFUSED}, {10064, EHOSTDOWN},    {10065, EHOSTUNREACH},
};
constexpr int otherSocketError = -1;

constexpr struct {
  int code;
  const char* words;
} ownCodes[] = {
    {notConnected, "there is something to send, but no connection"},
    {noAnswer, "the heartbeat stays unanswered"},
    {noConnect, "no connection comes about"},
    {banned, "the account is banned"},
};

}  // namespace

int of(const std::error_code& socketError) {
  auto* found = std::ranges::find(socketErrors, socketError.value(), [](auto& each) { return each.error; });
  return found == std::end(socketErrors) ? otherSocketError : found->code;
}

std::string inWords(int code) {
  for (auto& own : ownCodes) {
    if (own.code == code) return own.words;
  }
  for (auto& each : socketErrors) {
    if (each.code == code) return std::generic_category().message(each.error);
  }
  return "the server wants it so";
}

}  // namespace client::DisconnectCode
