/*
 * Serves three routes over HTTP: a text reply for the scripts, a numbered order, and signed file
 * uploads. Each handler first records the request and then builds its answer. The handlers run on
 * threads of the HTTP library while the owner may set replies or read the records, so both sides
 * take the same mutex for a short moment in each method.
 */
#include "sample/servers/center_server.h"

#include <fmt/format.h>
#include <httplib.h>

#include "core/util.h"

namespace client {

// The routes go in before `start`, so the first request already finds its handler.
CenterServer::CenterServer(std::string signingSalt) : signingSalt_(std::move(signingSalt)) {
  auto& answers = server_.answers();
  answers.Get("/lumo/center/api.php", [this](const httplib::Request& request, httplib::Response& response) {
    note(request);
    response.set_content(answerScripts(request), "text/plain");
  });
  answers.Get("/lumo/api/pay_callback.php", [this](const httplib::Request& request, httplib::Response& response) {
    note(request);
    response.set_content(order(request), "application/json");
  });
  answers.Post("/upload", [this](const httplib::Request& request, httplib::Response& response) {
    note(request);
    std::string reply = upload(request);
    // `upload` returns an empty string only when the signature doesn't match, since a success
    // starts with "uploaded".
    response.status = reply.empty() ? 403 : 200;
    response.set_content(reply, "text/plain");
  });
  server_.start();
}

void CenterServer::listGameServers(std::string list) {
  std::lock_guard lock(mutex_);
  gameServers_ = std::move(list);
}

void CenterServer::answerOrders(std::string reply) {
  std::lock_guard lock(mutex_);
  orderReply_ = std::move(reply);
}

std::vector<std::string> CenterServer::requests() const {
  std::lock_guard lock(mutex_);
  return requests_;
}

std::map<std::string, std::string> CenterServer::uploads() const {
  std::lock_guard lock(mutex_);
  return uploads_;
}

void CenterServer::note(const httplib::Request& request) {
  std::lock_guard lock(mutex_);
  requests_.push_back(request.target);
}

std::string CenterServer::answerScripts(const httplib::Request& request) {
  std::lock_guard lock(mutex_);
  // Any other value of `r`, or none, gets the greeting: `serverFlag=s1` gives "welcome, s1".
  return request.get_param_value("r") == "vhkx" ? gameServers_ : "welcome, " + request.get_param_value("serverFlag");
}

std::string CenterServer::order(const httplib::Request& request) {
  std::lock_guard lock(mutex_);
  // A reply that was set stays in force for every order until it is set to an empty string.
  if (!orderReply_.empty()) return orderReply_;
  std::string money = request.get_param_value("money");
  // The handler has already noted this request, so the very first one gives "order1". Requests to
  // the other routes count too, so numbers can skip. Gold is the money with a 0 appended: "6"
  // becomes "60".
  return fmt::format(R"({{"error": "", "orderId": "order{}", "pid": 7, "sign": "signed", "gold": "{}0"}})",
                     requests_.size(), money);
}

std::string CenterServer::upload(const httplib::Request& request) {
  auto field = [&](const char* name) { return request.get_file_value(name).content; };
  // The three parts are joined without separators, in this order; the client must hash them the
  // same way.
  if (field("sign") != Util::md5(field("role_id") + field("time") + signingSalt_)) return {};
  auto file = request.get_file_value("file");
  std::lock_guard lock(mutex_);
  // A second upload with the same file name replaces the first.
  uploads_[file.filename] = file.content;
  return "uploaded " + file.filename;
}

}  // namespace client
