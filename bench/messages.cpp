/*
 * Compares the client's own encoder and decoder of messages with protobuf's on the same content.
 * An object is filled through its field table and serialized once, and protobuf parses that body
 * into its twin, so both sides hold equal values. Encoding is then timed from the two objects,
 * decoding from the one body.
 */
#include "bench/bench.h"
#include "messages/core/chat_and_bag.h"
#include "messages/core/chat_and_bag.pb.h"
#include "messages/core/movement.h"
#include "messages/core/movement.pb.h"
#include "net/proto/proto_factory.h"
#include "net/proto/proto_writer.h"

using namespace client;

namespace {
// Gives every field a value of a usual size.
void fill(const ProtoClass& type, void* object, size_t listSize) {
  // The table tells the type and place of each member, so no message type needs code of its own
  // here. Records are filled by recursion, so a record type that contained itself would never end.
  for (const ProtoField& field : type.fields) {
    static constexpr int32_t numbers[] = {1, 73, 3, 12'041, 60, 2, 5'120'034, 9, 420, 1};
    // The position in the table picks the number, which gives the same content in each run: the
    // field at index 12 takes numbers[2], which is 3.
    const int32_t number = numbers[(&field - type.fields.data()) % std::size(numbers)];
    for (size_t i = 0; i < (field.repeated ? listSize : 1); ++i) {
      void* value = field.repeated ? field.in<AnyProtoList>(object).append(1, *field.values) : field.in(object);
      switch (field.type) {
        case ProtoType::int64:
        case ProtoType::uint64:
          *static_cast<int64_t*>(value) = 100'000'000'000 + number;
          break;
        case ProtoType::float32:
          *static_cast<float*>(value) = float(number) / 8;
          break;
        case ProtoType::float64:
          *static_cast<double*>(value) = double(number) / 8;
          break;
        case ProtoType::boolean:
          *static_cast<bool*>(value) = true;
          break;
        case ProtoType::text:
        case ProtoType::bytes:
          *static_cast<std::string*>(value) = "少年游侠";
          break;
        case ProtoType::record:
          // Lists inside a record get two items whatever the outer size, or the body would grow by
          // a factor of listSize with each level.
          fill(field.record(), value, 2);
          break;
        default:
          *static_cast<int32_t*>(value) = number;
      }
    }
  }
}

template <class Ours, class Peer>
void compareBoth(const std::string& what, size_t listSize) {
  Ours ours;
  fill(Ours::protoClass, &ours, listSize);
  const std::string body = ProtoFactory::serialize(ours);
  Peer peer;
  peer.ParseFromString(body);

  // Bigger bodies get fewer rounds: 900 bytes give 50,000,000 / 1000 / 10 = 5000. The 100 keeps
  // tiny bodies from asking for millions.
  const size_t count = 50'000'000 / (body.size() + 100) / 10;
  ProtoWriter writer;
  std::string written;
  compare(what + ", encode",
          nanoseconds(count,
                      [&] {
                        for (size_t i = 0; i < count; ++i) keep(writer.write(ours));
                      }),
          "protobuf", nanoseconds(count, [&] {
            for (size_t i = 0; i < count; ++i) keep(peer.SerializeToString(&written));
          }));
  compare(what + ", decode",
          nanoseconds(count,
                      [&] {
                        for (size_t i = 0; i < count; ++i) keep(ProtoFactory::deserialize<Ours>(body));
                      }),
          "protobuf", nanoseconds(count, [&] {
            for (size_t i = 0; i < count; ++i) {
              // Made anew for each round, because a used object would keep its memory and make
              // parsing cheaper.
              Peer read;
              keep(read.ParseFromString(body));
            }
          }));
}

const Bench messages{"messages", [] {
                       compareBoth<client::Proto80400102, ::Proto80400102>("a player comes into view", 3);
                       compareBoth<client::Proto80400105, ::Proto80400105>("an actor moves", 3);
                       compareBoth<client::Proto51401201, ::Proto51401201>("a reply with 200 items", 100);
                     }};
}  // namespace
