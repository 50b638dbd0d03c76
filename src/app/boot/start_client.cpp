/*
 * Lists script classes and commands first, then makes the first scene with its one component.
 */
#include "app/boot/start_client.h"

#include "app/boot/init_behaviour_script.h"
#include "app/commands.h"
#include "app/script_classes.h"
#include "engine/scenes/scenes.h"

namespace client {

void startClient() {
  listScriptClasses();
  listCommands();
  the<Scenes>().make("InitScene").add<InitBehaviourScript>();
}

}  // namespace client
