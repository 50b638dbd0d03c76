#include "engine/log.h"

int main() {
  engine::Services services;
  engine::Log::echo = true;
  engine::logInfo("The client ends");
}
