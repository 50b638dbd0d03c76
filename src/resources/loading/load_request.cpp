#include "resources/loading/load_request.h"

#include <algorithm>

#include "engine/log.h"
#include "engine/urls/url.h"

namespace client {

bool LoadRequest::isSaveRes() const {
  return std::any_of(requestersList.begin(), requestersList.end(), [](auto& requester) { return requester.isSaveRes; });
}

int32_t LoadRequest::referenceCount() const {
  if (fileType == LoadFileType::ATLAS) return 1;
  return int32_t(
      std::count_if(requestersList.begin(), requestersList.end(), [](auto& each) { return each.isSaveRes; }));
}

bool LoadRequest::DelRequester(const DownCompleteDelegate& completeFun) {
  auto found = std::find_if(requestersList.begin(), requestersList.end(),
                            [&](auto& requester) { return requester.completeFun == completeFun; });
  if (found != requestersList.end()) requestersList.erase(found);
  return requestersList.empty();
}

void LoadRequest::Load() {
  const bool isText = fileType == LoadFileType::TXT || fileType == LoadFileType::JSON;
  wwwObj_ = std::make_unique<UrlRequest>(requestURl, isText ? UrlRequest::longestText : UrlRequest::longestContent);
}

LoadRequest::State LoadRequest::Check() {
  ++frame_;
  if (wwwObj_->failed()) return State::failed;
  if (frame_ > TIME_OUT_FRAMES && wwwObj_->progress() <= 0.1f) {
    isTimeOut = true;
    logError("{} load out time! , progress: {}", withoutQuery(requestURl), wwwObj_->progress());
    return State::failed;
  }
  if (wwwObj_->done()) return State::done;
  ProcessCallBack();
  return State::running;
}

std::shared_ptr<LoadParam> LoadRequest::result() {
  auto param = std::make_shared<LoadParam>(fileType, *wwwObj_);
  param->referenceCount = referenceCount();
  wwwObj_ = nullptr;
  return param;
}

std::string LoadRequest::error() const {
  if (isTimeOut) return "no answer in time";
  return wwwObj_ && wwwObj_->failed() ? wwwObj_->error() : "the answer is of no use";
}

void LoadRequest::ProcessCallBack() const {
  for (auto& requester : std::vector(requestersList)) {  // a callback may withdraw others
    guarded(withoutQuery(requestURl) + " exception ",
            [&] { requester.processFun(wwwObj_->progress(), int32_t(wwwObj_->received())); });
  }
}

void LoadRequest::ErrorCallBack() const {
  auto requesters = requestersList;
  for (auto requester = requesters.rbegin(); requester != requesters.rend(); ++requester) {
    guarded(withoutQuery(requestURl) + "  exception ", [&] { requester->errorFun(*this); });
  }
}

}  // namespace client
