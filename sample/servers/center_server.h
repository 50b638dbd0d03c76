#pragma once
#include <map>
#include <mutex>
#include <string>
#include <vector>

#include "sample/servers/http_server.h"

namespace httplib {
struct Request;
}

namespace client {

// The makers' center server on loopback: counts players, gives orders their numbers, answers the scripts, and takes
// uploads that are signed.
class CenterServer {
 public:
  explicit CenterServer(std::string signingSalt);

  std::string address() const { return server_.address(); }

  void listGameServers(std::string list);              // for players who have logged in
  void answerOrders(std::string reply);                // in place of a number
  std::vector<std::string> requests() const;           // so far: path and query as they came
  std::map<std::string, std::string> uploads() const;  // by file name

 private:
  void note(const httplib::Request& request);
  std::string answerScripts(const httplib::Request& request);
  std::string order(const httplib::Request& request);
  std::string upload(const httplib::Request& request);

  const std::string signingSalt_;
  mutable std::mutex mutex_;  // guards the rest
  std::string gameServers_;
  std::string orderReply_;
  std::vector<std::string> requests_;
  std::map<std::string, std::string> uploads_;
  HttpServer server_;  // last: its end waits for answers that use the rest
};

}  // namespace client
