#include <fmt/format.h>
#include <google/protobuf/compiler/importer.h>
#include <google/protobuf/dynamic_message.h>
#include <google/protobuf/util/message_differencer.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <map>
#include <random>

#include "net/proto/proto_factory.h"
#include "sample_folder.h"

// Our bodies against those of the protobuf library, which reads the same schema.

namespace client {
namespace {
using google::protobuf::Descriptor;
using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

class Schema : public google::protobuf::compiler::MultiFileErrorCollector {
 public:
  Schema() {
    const std::filesystem::path root = sampleFolder / "../src";
    folder_.MapPath("", root.string());
    for (const auto& file : std::filesystem::recursive_directory_iterator(root / "messages")) {
      if (file.path().extension() == ".proto") read(file.path().lexically_relative(root).string());
    }
  }
  const std::map<std::string, const Descriptor*>& classes() const { return classes_; }
  std::unique_ptr<Message> create(const Descriptor* type) {
    return std::unique_ptr<Message>(messages_.GetPrototype(type)->New());
  }

 private:
  void read(const std::string& name) {
    const google::protobuf::FileDescriptor* file = importer_.Import(name);
    for (int i = 0; file && i < file->message_type_count(); ++i) {
      classes_[file->message_type(i)->name()] = file->message_type(i);
    }
  }
  void AddError(const std::string& file, int line, int, const std::string& fault) override {
    ADD_FAILURE() << file << ":" << line << ": " << fault;
  }

  google::protobuf::compiler::DiskSourceTree folder_;
  google::protobuf::compiler::Importer importer_{&folder_, this};
  google::protobuf::DynamicMessageFactory messages_;
  std::map<std::string, const Descriptor*> classes_;
};

// Gives every field a value, numbers of any size; lists get two.
void fill(Message& message, std::mt19937_64& random) {
  using Values = google::protobuf::Reflection;
  const Values& values = *message.GetReflection();
  for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
    const FieldDescriptor* field = message.GetDescriptor()->field(i);
    for (int count = field->is_repeated() ? 2 : 1; count > 0; --count) {
      auto put = [&](auto set, auto add, auto value) {
        (values.*(field->is_repeated() ? add : set))(&message, field, value);
      };
      const uint64_t number = random() >> random() % 64 | 1;
      switch (field->type()) {
        case FieldDescriptor::TYPE_INT32:
          put(&Values::SetInt32, &Values::AddInt32, int32_t(number));
          break;
        case FieldDescriptor::TYPE_INT64:
          put(&Values::SetInt64, &Values::AddInt64, int64_t(number));
          break;
        case FieldDescriptor::TYPE_UINT32:
          put(&Values::SetUInt32, &Values::AddUInt32, uint32_t(number));
          break;
        case FieldDescriptor::TYPE_UINT64:
          put(&Values::SetUInt64, &Values::AddUInt64, number);
          break;
        case FieldDescriptor::TYPE_FLOAT:
          put(&Values::SetFloat, &Values::AddFloat, float(number));
          break;
        case FieldDescriptor::TYPE_DOUBLE:
          put(&Values::SetDouble, &Values::AddDouble, double(number));
          break;
        case FieldDescriptor::TYPE_BOOL:
          put(&Values::SetBool, &Values::AddBool, true);
          break;
        case FieldDescriptor::TYPE_MESSAGE:
          fill(*(field->is_repeated() ? values.AddMessage(&message, field) : values.MutableMessage(&message, field)),
               random);
          break;
        default:
          put(&Values::SetString, &Values::AddString, fmt::format("名 {}", number));
      }
    }
  }
}

TEST(Protobuf, ReadsAndWritesTheSameBodiesForEveryClass) {
  Schema schema;
  ASSERT_EQ(schema.classes().size(), ProtoFactory::classes.size());
  std::mt19937_64 random;
  for (const auto& [name, type] : schema.classes()) {
    SCOPED_TRACE(name);
    std::unique_ptr<Message> filled = schema.create(type);
    fill(*filled, random);
    const std::string body = filled->SerializeAsString();
    EXPECT_EQ(ProtoFactory::serialize(ProtoFactory::deserialize(body, name)), body);

    std::unique_ptr<Message> fresh = schema.create(type);
    EXPECT_TRUE(fresh->ParseFromString(ProtoFactory::serialize(ProtoFactory::create(name))));
    EXPECT_TRUE(google::protobuf::util::MessageDifferencer::Equivalent(*fresh, *schema.create(type)));
  }
}
}  // namespace
}  // namespace client
