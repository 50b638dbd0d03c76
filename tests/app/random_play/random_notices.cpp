/*
 * Makes the bytes of a notice by walking the fields that its class describes and writing a value
 * into each. Whether a body is wild is thrown once, in bodyOf, and the methods that fill it read
 * that from isWild_. The dice are shared with the caller, so a throw added here changes all that a
 * seed plays afterwards.
 */
#include "random_notices.h"

#include <limits>

#include "engine/files/gzip.h"
#include "full_world.h"

namespace client {

std::string RandomNotices::bodyOf(int messageId) {
  const ProtoClass* type = ProtoFactory::find(messageId);
  if (!type) return {};
  isWild_ = dice_.oneIn(4);
  const ProtoMessage message(*type);
  fill(*type, message.object());
  std::string body = ProtoFactory::serialize(message);
  // About one body in twelve, a third of a quarter. An empty one must not get here, as upTo(-1)
  // would divide by zero.
  if (isWild_ && !body.empty() && dice_.oneIn(3)) {
    const int place = dice_.upTo(int(body.size()) - 1);
    body[place] = char(dice_.upTo(255));
  }
  return body;
}

void RandomNotices::fill(const ProtoClass& type, void* object) {
  for (const ProtoField& field : type.fields) {
    if (!field.repeated) fillValue(field, field.in(object));
    // A repeated field gets none to three values.
    for (int count = field.repeated ? dice_.upTo(3) : 0; count > 0; --count) {
      fillValue(field, field.in<AnyProtoList>(object).append(1, *field.values));
    }
  }
}

void RandomNotices::fillValue(const ProtoField& field, void* value) {
  switch (field.type) {
    using enum ProtoType;
    // Signed and unsigned share the bits: a wild INT64_MAX is cut to -1 here, which a uint32 reads
    // as 4294967295.
    case int32:
    case uint32:
      *static_cast<int32_t*>(value) = int32_t(integerFor(field.name, false));
      break;
    case int64:
    case uint64:
      *static_cast<int64_t*>(value) = integerFor(field.name, true);
      break;
    case float32:
      *static_cast<float*>(value) = number();
      break;
    case float64:
      *static_cast<double*>(value) = number();
      break;
    case boolean:
      *static_cast<bool*>(value) = dice_.oneIn(2);
      break;
    case text:
      *static_cast<std::string*>(value) = dice_.oneOf({"", "1", "名字", "[ff0000]{0}", "../x"});
      break;
    case bytes:  // a voice
      *static_cast<std::string*>(value) = isWild_ ? "noise" : gzip(std::string(800, '\x80'));
      break;
    case record:
      fill(field.record(), value);
      break;
  }
}

int64_t RandomNotices::integerFor(std::string_view field, bool isLong) {
  auto has = [&](std::string_view part) { return field.find(part) != field.npos; };
  if (isWild_ && dice_.oneIn(3)) return dice_.oneOf<int64_t>({-1, INT32_MAX, INT32_MIN, INT64_MAX, 100'000});
  if (has("skill_id") || has("scheme")) return dice_.anyOf(FullWorld::skills);
  if (has("scene")) return dice_.anyOf(FullWorld::scenes);
  if (has("status") || has("buff")) return dice_.anyOf(FullWorld::buffs);
  // 510 to 513. This has to come before the test for long fields, which would give 500 to 509.
  if (has("drop_id")) return lastId + 1 + dice_.upTo(3);
  if (field == "viewer_set") return FullWorld::ownId;
  if (has("speed")) return dice_.oneOf({100, 150});
  if (isLong || has("mover")) {
    if (dice_.oneIn(4)) return FullWorld::ownId;
    return dice_.oneIn(12) ? 0 : firstId + dice_.upTo(lastId - firstId);
  }
  // The last throw, 5 to 20, is made even if another value is picked, as the list is built first.
  return dice_.oneOf({0, 0, 1, 1, 1, 2, 3, 4, 5 + dice_.upTo(15), 100});
}

float RandomNotices::number() {
  constexpr float endless = std::numeric_limits<float>::infinity();
  // Infinity minus itself is NaN.
  if (isWild_ && dice_.oneIn(3)) return dice_.oneOf({endless, endless - endless, -1e30f, 0.0f});
  // Within 6 of the start, in steps of a tenth.
  return FullWorld::start.x + float(dice_.upTo(120) - 60) / 10;
}

}  // namespace client
