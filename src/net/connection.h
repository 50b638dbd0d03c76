#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <system_error>
#include <utility>
#include <vector>

#include "engine/objects/object.h"
#include "net/base_cmd.h"
#include "net/byte_array_buffer.h"
#include "net/disconnect_code.h"
#include "net/proto/proto_factory.h"
#include "net/tcp_socket.h"

namespace client {

class NetworkManager;

// A connection to a game server, known by its name. The one named "MainConnection" carries the game: when it is lost,
// all end. Any other one ends by itself, and nobody is told.
class Connection : public Object {
 public:
  enum class ConnectState { UnInit, Connecting, Connected, Disconnect };

  Connection(NetworkManager& manager, std::string name) : connerctionName(std::move(name)), manager_(manager) {}

  const std::string connerctionName;
  ConnectState connectState = ConnectState::UnInit;

  // Connects to a numeric address; an address or port that isn't given stays as it was. The client stands still
  // meanwhile, except on iOS.
  void connect(const std::string& server = {}, int port = 0);
  void awaitAddress();  // `connect` follows
  // What is sent meanwhile goes out as soon as it is connected.
  bool isConnecting() const { return awaitsAddress_ || attempt_; }
  void reconnect();  // after an attempt that failed
  void close();
  bool isConnect() const { return socket_ != nullptr; }

  void sendMsg(BaseCmd request) { sendMessage(request.typeId, {}); }
  template <ProtoStruct T>
  void sendMsg(const T& request) {
    const int32_t id = T::protoClass.id();
    if (!id) return OnDisconnect(DisconnectCode::notConnected);  // a record is nothing to be sent
    sendMessage(id, ProtoFactory::serialize(request));
  }
  void sendBytes(int msgid, std::string_view body);

  void onBagTimer();  // a fixed step: takes what has arrived to the network manager

 private:
  void endAttempt(std::error_code failure);
  void OnConnect();
  void receive();
  bool dispatchNext();
  void sendMessage(int msgid, std::string_view body);
  std::string frame(int msgid, std::string_view body);
  void send(std::string_view frame);
  void OnDisconnect(int errorCode);

  NetworkManager& manager_;
  std::string server_;
  int port_ = 0;
  std::unique_ptr<TcpSocket> attempt_;  // while it connects
  std::unique_ptr<TcpSocket> socket_;   // while it is connected
  bool attemptFailed_ = false;
  bool awaitsAddress_ = false;
  std::vector<std::pair<int, std::string>> early_;  // requests, by their ids, that wait for the connection
  bool isNew_ = false;                              // connected, and nobody has been told yet
  int reconnectCount_ = 0;                          // how often it was lost since it last connected
  int32_t serialNumber_ = 0;                        // of the next frame
  ByteArrayBuffer buffer_;
};

}  // namespace client
