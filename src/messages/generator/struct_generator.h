#pragma once
#include <google/protobuf/compiler/code_generator.h>

#include <string>
#include <vector>

namespace client {

// The protoc plug-in that turns the schema into plain structs with their descriptions: a header and a source for each
// .proto file or, with the parameter "catalogue", one list of the classes of all files.
class StructGenerator : public google::protobuf::compiler::CodeGenerator {
 public:
  using File = google::protobuf::FileDescriptor;
  using Context = google::protobuf::compiler::GeneratorContext;

  bool Generate(const File* file, const std::string& parameter, Context* context, std::string* error) const override;
  bool GenerateAll(const std::vector<const File*>& files, const std::string& parameter, Context* context,
                   std::string* error) const override;
};

}  // namespace client
