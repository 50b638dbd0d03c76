#pragma once
#include <atomic>
#include <memory>
#include <optional>
#include <string>

namespace engine {

// The first address of a host, in numbers. Waits for the name server.
std::optional<std::string> addressOfHost(const std::string& name);

// The same while the client goes on. Dropping it is quick, too.
class HostLookup {
 public:
  explicit HostLookup(const std::string& name);

  bool done() const { return answer_->done; }
  const std::optional<std::string>& address() const { return answer_->address; }  // once done

 private:
  struct Answer {
    std::optional<std::string> address;
    std::atomic<bool> done = false;
  };
  std::shared_ptr<Answer> answer_ = std::make_shared<Answer>();
};

// Who is asked: tests have a name server of their own.
struct NameServer {
  std::optional<std::string> (*ask)(const std::string& name) = addressOfHost;
};

}  // namespace engine
