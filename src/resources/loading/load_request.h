#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/objects/callback.h"
#include "engine/urls/url_request.h"
#include "resources/loading/load_param.h"

namespace client {

// A URL with all who asked for it.
class LoadRequest {
 public:
  using DownCompleteDelegate = Callback<void(const std::shared_ptr<LoadParam>& param)>;
  using ErrorDelegate = Callback<void(const LoadRequest& request)>;
  using ProcessDelegate = Callback<void(float processValue, int32_t received)>;
  struct Requester {  // each member may be left out
    DownCompleteDelegate completeFun = {};
    ErrorDelegate errorFun = {};
    ProcessDelegate processFun = {};
    Value customParam = {};  // comes back with the result
    bool isSaveRes = false;  // whether the loader keeps the result in its cache for this requester
  };
  // A transfer that has hardly begun after so many checks, one in each frame, fails.
  static constexpr int TIME_OUT_FRAMES = 450;
  enum class State { running, done, failed };

  LoadRequest(std::string url, LoadFileType type, int priority)
      : requestURl(std::move(url)), fileType(type), priority(priority) {}

  const std::string requestURl;
  const LoadFileType fileType;
  int priority;                         // 1 to 3; 3 is served first
  std::vector<std::string> dependList;  // URLs that have to be in the cache first
  std::vector<Requester> requestersList;
  bool isTimeOut = false;

  bool isSaveRes() const;
  int32_t referenceCount() const;  // how many requesters keep the result
  void AddRequester(Requester requester) { requestersList.push_back(std::move(requester)); }
  bool DelRequester(const DownCompleteDelegate& completeFun);  // true when nobody is left

  void Load();
  State Check();
  std::shared_ptr<LoadParam> result();  // throws when the answer can't be converted
  std::string error() const;            // why it has failed
  void ErrorCallBack() const;

 private:
  void ProcessCallBack() const;

  std::unique_ptr<UrlRequest> wwwObj_;
  int frame_ = 0;
};

}  // namespace client
