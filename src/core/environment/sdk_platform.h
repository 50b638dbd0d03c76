#pragma once
#include <cstdint>
#include <string>

namespace client {

// The SDKs for accounts and payments, of which the phone host carries one. The channel file names it.
enum class SDKPlatformType : int32_t {
  nosdk,
  tolvan,  // stands for many channels
  wr,
  sorvik,
  brenmoor,  // our own
  vh2468,
  nimbel,  // stands for many channels
  f5190,
  varnholtfanti,  // the edition in traditional Chinese
  morvel,
  kwb,  // a second edition of the game
};

class SDKPlatform {
 public:
  void Init();  // takes the SDK that the launch settings name

  SDKPlatformType CUR_PLATFORM = SDKPlatformType::nosdk;

  // The part of the installation file's name that tells the channel.
  std::string GetPackageName() const;
};

}  // namespace client
