#include <google/protobuf/compiler/plugin.h>

#include "messages/generator/struct_generator.h"

int main(int count, char** arguments) {
  client::StructGenerator generator;
  return google::protobuf::compiler::PluginMain(count, arguments, &generator);
}
