#pragma once

namespace client {

// The subjects of ThingProxy, each in a file of its own. A function registers the handlers of its subject.
void listenToMovePushes();
void listenToFightPushes();
void listenToBuffPushes();
void listenToFollowerPushes();  // pets and companions
void listenToDropPushes();
void listenToNoticePushes();

}  // namespace client
