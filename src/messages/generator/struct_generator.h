#pragma once
#include <google/protobuf/compiler/code_generator.h>

#include <string>
#include <vector>

namespace client {

// The protoc plug-in that turns the schema into plain structs with their descriptions: a header and a source for each
// .proto file or, with the parameter "classes", one list of the classes of all files.
class StructGenerator : public google::protobuf::compiler::CodeGenerator {
 public:
  using File = google::protobuf::FileDescriptor;
  using Output = google::protobuf::compiler::GeneratorContext;

  bool GenerateAll(const std::vector<const File*>& files, const std::string& parameter, Output* output,
                   std::string* error) const override;
  bool Generate(const File* file, const std::string& parameter, Output* output, std::string* error) const override;
};

}  // namespace client
