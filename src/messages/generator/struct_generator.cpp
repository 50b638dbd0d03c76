#include "messages/generator/struct_generator.h"

#include <fmt/format.h>
#include <fmt/ranges.h>
#include <google/protobuf/compiler/cpp/names.h>
#include <google/protobuf/descriptor.h>
#include <google/protobuf/io/coded_stream.h>
#include <google/protobuf/io/zero_copy_stream.h>

#include <algorithm>
#include <map>
#include <memory>
#include <set>
#include <stdexcept>

namespace client {
namespace {
using google::protobuf::Descriptor;
using google::protobuf::FieldDescriptor;
using google::protobuf::FileDescriptor;

struct ValueKind {
  std::string member;
  std::string protoType;
};

// The kinds of values that bodies have.
const std::map<FieldDescriptor::Type, ValueKind> valueKinds = {
    {FieldDescriptor::TYPE_INT32, {"int32_t", "int32"}},     {FieldDescriptor::TYPE_INT64, {"int64_t", "int64"}},
    {FieldDescriptor::TYPE_UINT32, {"uint32_t", "uint32"}},  {FieldDescriptor::TYPE_UINT64, {"uint64_t", "uint64"}},
    {FieldDescriptor::TYPE_FLOAT, {"float", "float32"}},     {FieldDescriptor::TYPE_DOUBLE, {"double", "float64"}},
    {FieldDescriptor::TYPE_BOOL, {"bool", "boolean"}},       {FieldDescriptor::TYPE_STRING, {"std::string", "text"}},
    {FieldDescriptor::TYPE_BYTES, {"std::string", "bytes"}}, {FieldDescriptor::TYPE_MESSAGE, {"", "record"}},
};

std::string valueType(const FieldDescriptor& field) {
  return field.message_type() ? field.message_type()->name() : valueKinds.at(field.type()).member;
}

std::string memberName(const FieldDescriptor& field) {
  bool keyword = google::protobuf::compiler::cpp::FieldName(&field).size() > field.name().size();
  return keyword ? field.name() + "_" : field.name();
}

std::vector<const FieldDescriptor*> fieldsOf(const Descriptor& type) {
  std::vector<const FieldDescriptor*> fields;
  for (int i = 0; i < type.field_count(); ++i) fields.push_back(type.field(i));
  return fields;
}

void refuse(const Descriptor& type, const std::string& why) { throw std::invalid_argument(type.name() + " " + why); }

void check(const Descriptor& type) {
  for (const FieldDescriptor* field : fieldsOf(type)) {
    if (field->number() != field->index() + 1) refuse(type, "must number its fields 1, 2, 3 in their order");
    if (!valueKinds.contains(field->type())) refuse(type, "has a field of an unknown kind: " + field->name());
  }
}

// The classes of a file, each behind the records that it holds.
class Ordered {
 public:
  explicit Ordered(const FileDescriptor& file) : file_(file) {
    for (int i = 0; i < file.message_type_count(); ++i) add(*file.message_type(i));
  }
  const std::vector<const Descriptor*>& classes() const { return classes_; }

 private:
  void add(const Descriptor& type) {
    if (type.file() != &file_ || std::ranges::count(classes_, &type)) return;
    if (!open_.insert(&type).second) refuse(type, "contains itself");
    check(type);
    for (const FieldDescriptor* field : fieldsOf(type)) {
      if (field->message_type()) add(*field->message_type());
    }
    classes_.push_back(&type);
  }

  const FileDescriptor& file_;
  std::set<const Descriptor*> open_;
  std::vector<const Descriptor*> classes_;
};

// The places of a class's texts and lists, those inside its records included.
struct Parts {
  explicit Parts(const Descriptor& type) : name_(type.name()) { add(type, ""); }
  std::vector<std::string> texts;
  std::vector<std::string> lists;

 private:
  void add(const Descriptor& type, const std::string& path) {
    for (const FieldDescriptor* field : fieldsOf(type)) {
      std::string member = path + memberName(*field);
      std::string place = fmt::format("offsetof({}, {})", name_, member);
      if (field->is_repeated()) {
        lists.push_back(fmt::format("{{{}, &protoLayout<{}>()}}", place, valueType(*field)));
      } else if (field->message_type()) {
        add(*field->message_type(), member + ".");
      } else if (valueType(*field) == "std::string") {
        texts.push_back(place);
      }
    }
  }
  std::string name_;
};

std::string withoutSuffix(const FileDescriptor& file) { return file.name().substr(0, file.name().rfind('.')); }

std::string structOf(const Descriptor& type) {
  std::string members;
  for (const FieldDescriptor* field : fieldsOf(type)) {
    std::string member = field->is_repeated() ? fmt::format("ProtoList<{}>", valueType(*field)) : valueType(*field);
    members += fmt::format("  {} {}{{}};\n", member, memberName(*field));
  }
  return fmt::format(R"(
struct {0} {{
{1}
  bool operator==(const {0}&) const = default;
  static const ProtoClass protoClass;
}};
)",
                     type.name(), members);
}

std::string arrayOf(const std::string& declaration, const std::vector<std::string>& entries) {
  if (entries.empty()) return "";
  return fmt::format("constexpr {}[] = {{\n    {},\n}};\n", declaration, fmt::join(entries, ",\n    "));
}

std::string descriptionOf(const Descriptor& type) {
  const std::string& name = type.name();
  std::vector<std::string> fields;
  for (const FieldDescriptor* field : fieldsOf(type)) {
    fields.push_back(fmt::format("{{{}, \"{}\", ProtoType::{}, {}, offsetof({}, {}), protoLayout<{}>()}}",
                                 field->number(), field->name(), valueKinds.at(field->type()).protoType,
                                 field->is_repeated(), name, memberName(*field), valueType(*field)));
  }
  const Parts parts(type);
  return "\n" + arrayOf("ProtoField fieldsOf" + name, fields) + arrayOf("uint32_t textsOf" + name, parts.texts) +
         arrayOf("ProtoLayout::List listsOf" + name, parts.lists) +
         fmt::format("constinit const ProtoClass {0}::protoClass{{\"{0}\", {1}, {{sizeof({0}), {2}, {3}}}}};\n", name,
                     fields.empty() ? "{}" : "fieldsOf" + name, parts.texts.empty() ? "{}" : "textsOf" + name,
                     parts.lists.empty() ? "{}" : "listsOf" + name);
}

std::string headerOf(const FileDescriptor& file, const std::vector<const Descriptor*>& classes) {
  std::string text = "#pragma once\n#include \"net/proto/proto_list.h\"\n";
  for (int i = 0; i < file.dependency_count(); ++i) {
    text += fmt::format("#include \"{}.h\"\n", withoutSuffix(*file.dependency(i)));
  }
  text += "\nnamespace client {\n";
  for (const Descriptor* type : classes) text += structOf(*type);
  return text + "\n}  // namespace client\n";
}

std::string sourceOf(const FileDescriptor& file, const std::vector<const Descriptor*>& classes) {
  std::string text = fmt::format("#include \"{}.h\"\n\nnamespace client {{\n", withoutSuffix(file));
  for (const Descriptor* type : classes) text += descriptionOf(*type);
  return text + "\n}  // namespace client\n";
}

std::string listOf(const std::vector<const FileDescriptor*>& files) {
  std::string text = "#include \"net/proto/proto_factory.h\"\n";
  std::set<std::string> classes;
  for (const FileDescriptor* file : files) {
    text += fmt::format("#include \"{}.h\"\n", withoutSuffix(*file));
    for (int i = 0; i < file->message_type_count(); ++i) {
      classes.insert(fmt::format("&{}::protoClass", file->message_type(i)->name()));
    }
  }
  return text + "\nnamespace client {\n\n" + arrayOf("const ProtoClass* allClasses", {classes.begin(), classes.end()}) +
         "constinit const std::span<const ProtoClass* const> ProtoFactory::classes = allClasses;\n" +
         "\n}  // namespace client\n";
}

void write(StructGenerator::Output& output, const std::string& name, const std::string& text) {
  std::unique_ptr<google::protobuf::io::ZeroCopyOutputStream> stream(output.Open(name));
  google::protobuf::io::CodedOutputStream(stream.get()).WriteString(text);
}
}  // namespace

bool StructGenerator::GenerateAll(const std::vector<const File*>& files, const std::string& parameter, Output* output,
                                  std::string* error) const {
  if (parameter != "classes") return CodeGenerator::GenerateAll(files, parameter, output, error);
  write(*output, "messages/classes.cpp", listOf(files));
  return true;
}

bool StructGenerator::Generate(const File* file, const std::string&, Output* output, std::string* error) const try {
  const std::vector<const Descriptor*> classes = Ordered(*file).classes();
  write(*output, withoutSuffix(*file) + ".h", headerOf(*file, classes));
  write(*output, withoutSuffix(*file) + ".cpp", sourceOf(*file, classes));
  return true;
} catch (const std::invalid_argument& fault) {
  *error = fault.what();
  return false;
}

}  // namespace client
