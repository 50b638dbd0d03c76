#pragma once
#include <string>
#include <system_error>

// Why a connection ended: the numbers by which the scripts know it. The servers have more of their own.
namespace client::DisconnectCode {

inline constexpr int notConnected = 0;  // something was to be sent without a connection
inline constexpr int noAnswer = 1;      // to the heartbeat
inline constexpr int noConnect = -1;
inline constexpr int banned = -1031;
inline constexpr int reset = 10054;

int of(const std::error_code& socketError);
std::string inWords(int code);

}  // namespace client::DisconnectCode
