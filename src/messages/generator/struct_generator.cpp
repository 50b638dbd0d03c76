#include "messages/generator/struct_generator.h"

#include <google/protobuf/compiler/cpp/names.h>
#include <google/protobuf/descriptor.h>
#include <google/protobuf/io/printer.h>
#include <google/protobuf/io/zero_copy_stream.h>

#include <algorithm>
#include <map>
#include <memory>

namespace client {
namespace {
using google::protobuf::Descriptor;
using google::protobuf::FieldDescriptor;
using google::protobuf::io::Printer;
using google::protobuf::io::ZeroCopyOutputStream;

struct TypeWords {
  const char* member;
  const char* initial;
  const char* code;
};

// The kinds of values that bodies have.
const std::map<FieldDescriptor::Type, TypeWords> typeWords = {
    {FieldDescriptor::TYPE_INT32, {"int32_t", " = 0", "int32"}},
    {FieldDescriptor::TYPE_INT64, {"int64_t", " = 0", "int64"}},
    {FieldDescriptor::TYPE_UINT32, {"uint32_t", " = 0", "uint32"}},
    {FieldDescriptor::TYPE_UINT64, {"uint64_t", " = 0", "uint64"}},
    {FieldDescriptor::TYPE_FLOAT, {"float", " = 0", "float32"}},
    {FieldDescriptor::TYPE_DOUBLE, {"double", " = 0", "float64"}},
    {FieldDescriptor::TYPE_BOOL, {"bool", " = false", "boolean"}},
    {FieldDescriptor::TYPE_STRING, {"std::string", "", "text"}},
    {FieldDescriptor::TYPE_BYTES, {"std::string", "", "bytes"}},
    {FieldDescriptor::TYPE_MESSAGE, {"", "", "record"}},
};

std::string withoutSuffix(const google::protobuf::FileDescriptor& file) {
  return file.name().substr(0, file.name().rfind('.'));
}

std::string memberName(const FieldDescriptor& field) {
  bool keyword = google::protobuf::compiler::cpp::FieldName(&field).size() > field.name().size();
  return keyword ? field.name() + "_" : field.name();
}

std::string valueType(const FieldDescriptor& field) {
  return field.message_type() ? field.message_type()->name() : typeWords.at(field.type()).member;
}

std::string memberType(const FieldDescriptor& field) {
  return field.is_repeated() ? "ProtoList<" + valueType(field) + ">" : valueType(field);
}

// A struct holds its records by value: they have to stand before it.
void addInOrder(const Descriptor* type, std::vector<const Descriptor*>& ordered) {
  if (std::find(ordered.begin(), ordered.end(), type) != ordered.end()) return;
  for (int i = 0; i < type->field_count(); ++i) {
    const Descriptor* record = type->field(i)->message_type();
    if (record && record->file() == type->file()) addInOrder(record, ordered);
  }
  ordered.push_back(type);
}

std::vector<const Descriptor*> classesInOrder(const google::protobuf::FileDescriptor& file) {
  std::vector<const Descriptor*> ordered;
  for (int i = 0; i < file.message_type_count(); ++i) addInOrder(file.message_type(i), ordered);
  return ordered;
}

// Where the texts and lists of a class lie, those inside its records included.
void addParts(const Descriptor& type, const std::string& path, std::vector<std::string>& texts,
              std::vector<std::pair<std::string, std::string>>& lists) {
  for (int i = 0; i < type.field_count(); ++i) {
    const FieldDescriptor& field = *type.field(i);
    std::string member = path + memberName(field);
    if (field.is_repeated()) {
      lists.emplace_back(member, valueType(field));
    } else if (field.message_type()) {
      addParts(*field.message_type(), member + ".", texts, lists);
    } else if (field.cpp_type() == FieldDescriptor::CPPTYPE_STRING) {
      texts.push_back(member);
    }
  }
}

void writeHeader(const google::protobuf::FileDescriptor& file, Printer& out) {
  out.Print("#pragma once\n#include \"net/proto/proto_list.h\"\n");
  for (int i = 0; i < file.dependency_count(); ++i) {
    out.Print("#include \"$path$.h\"\n", "path", withoutSuffix(*file.dependency(i)));
  }
  out.Print("\nnamespace client {\n");
  for (const Descriptor* type : classesInOrder(file)) {
    out.Print("\nstruct $name$ {\n", "name", type->name());
    for (int i = 0; i < type->field_count(); ++i) {
      const FieldDescriptor& field = *type->field(i);
      out.Print("  $type$ $name$$default$;\n", "type", memberType(field), "name", memberName(field), "default",
                field.is_repeated() ? "" : typeWords.at(field.type()).initial);
    }
    out.Print("\n  bool operator==(const $name$&) const = default;\n  static const ProtoClass protoClass;\n};\n", "name",
              type->name());
  }
  out.Print("\n}  // namespace client\n");
}

void writeSource(const google::protobuf::FileDescriptor& file, Printer& out) {
  out.Print("#include \"$path$.h\"\n\nnamespace client {\n", "path", withoutSuffix(file));
  for (const Descriptor* type : classesInOrder(file)) {
    const std::string& name = type->name();
    out.Print("\nstatic constexpr ProtoField fieldsOf$name$[] = {\n", "name", name);
    for (int i = 0; i < type->field_count(); ++i) {
      const FieldDescriptor& field = *type->field(i);
      out.Print("    {$number$, \"$name$\", ProtoType::$code$, $repeated$, offsetof($class$, $member$), protoLayout<$type$>()},\n",
                "number", std::to_string(field.number()), "name", field.name(), "code", typeWords.at(field.type()).code,
                "repeated", field.is_repeated() ? "true" : "false", "class", name, "member", memberName(field), "type",
                valueType(field));
    }
    out.Print("};\n");
    std::vector<std::string> texts;
    std::vector<std::pair<std::string, std::string>> lists;
    addParts(*type, "", texts, lists);
    if (!texts.empty()) {
      out.Print("static constexpr uint32_t textsOf$name$[] = {\n", "name", name);
      for (const std::string& text : texts) out.Print("    offsetof($class$, $member$),\n", "class", name, "member", text);
      out.Print("};\n");
    }
    if (!lists.empty()) {
      out.Print("static constexpr ProtoLayout::List listsOf$name$[] = {\n", "name", name);
      for (const auto& [list, elements] : lists) {
        out.Print("    {offsetof($class$, $member$), &protoLayout<$elements$>()},\n", "class", name, "member", list, "elements", elements);
      }
      out.Print("};\n");
    }
    out.Print("constinit const ProtoClass $name$::protoClass{\"$name$\", fieldsOf$name$, {sizeof($name$), $texts$, $lists$}};\n",
              "name", name, "texts", texts.empty() ? "{}" : "textsOf" + name, "lists", lists.empty() ? "{}" : "listsOf" + name);
  }
  out.Print("\n}  // namespace client\n");
}
}  // namespace

bool StructGenerator::Generate(const File* file, const std::string&, Context* context, std::string*) const {
  std::unique_ptr<ZeroCopyOutputStream> header(context->Open(withoutSuffix(*file) + ".h"));
  Printer headerPrinter(header.get(), '$');
  writeHeader(*file, headerPrinter);
  std::unique_ptr<ZeroCopyOutputStream> source(context->Open(withoutSuffix(*file) + ".cpp"));
  Printer sourcePrinter(source.get(), '$');
  writeSource(*file, sourcePrinter);
  return true;
}

bool StructGenerator::GenerateAll(const std::vector<const File*>& files, const std::string& parameter, Context* context,
                                  std::string* error) const {
  return CodeGenerator::GenerateAll(files, parameter, context, error);
}

}  // namespace client
