#pragma once
#include <cstdint>
#include <string>

#include "engine/objects/shared.h"

namespace engine {
class Node;
}

namespace client {

// A speech bubble in the scene. Its timer job keeps this object alive, and the bubble goes with the object.
class SpeakPanel : public Shared {
 public:
  ~SpeakPanel() override;
  static Node& speak(Node& parent, std::string msg, float time);  // on a new node, which stays when the bubble goes

  // Without a parent the bubble hangs over the speaker, if the speaker is there.
  void Init(Node* parent);

  int64_t ID = 0;  // of the speaker: "50…" is a scene object, "59…" a ground effect
  std::string text;
  float time = 0;  // in half seconds

 private:
  void build(Node& parent, bool isTall);
  void DelayDestroy();

  Ref<Node> speakObj_;
};

}  // namespace client
