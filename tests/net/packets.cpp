/*
 * Feeds framed packets from GameServer::frame into ByteArrayBuffer and checks what comes out. A
 * frame is a four-byte length followed by that many bytes, and the buffer gives back those bytes
 * without the length. The tests cut the stream at different places, fill the buffer and break a
 * length.
 */
#include <gtest/gtest.h>

#include <vector>

#include "net/byte_array_buffer.h"
#include "sample/servers/game_server.h"

using namespace client;

namespace {

// Stops when next() has no whole packet yet. A packet of length zero still counts, which is why
// the four zero bytes in the stream yield an empty string.
std::vector<std::string> packets(ByteArrayBuffer& buffer) {
  std::vector<std::string> all;
  while (auto packet = buffer.next()) all.emplace_back(*packet);
  return all;
}

TEST(Packets, ComeOutWholeHoweverTheStreamIsCut) {
  const std::string empty(4, '\0'), big(300, 'b');
  const std::string stream =
      GameServer::frame(1, 2, "one") + empty + GameServer::frame(3) + GameServer::frame(4, 0, big);
  ByteArrayBuffer whole;
  whole.pushByteArray(stream);
  const auto expected = packets(whole);
  ASSERT_EQ(expected.size(), 4u);
  EXPECT_EQ(expected[0], std::string("\1\0\0\0\2\0\0\0one", 11));
  EXPECT_EQ(expected[1], "");
  EXPECT_EQ(expected[3].substr(8), big);

  // The first and last cut make one part empty, so pushing nothing must change nothing.
  for (size_t cut = 0; cut <= stream.size(); ++cut) {
    ByteArrayBuffer buffer;
    std::vector<std::string> all;
    for (auto part : {stream.substr(0, cut), stream.substr(cut)}) {
      buffer.pushByteArray(part);
      for (auto& packet : packets(buffer)) all.push_back(packet);
    }
    ASSERT_EQ(all, expected) << cut;
  }
  ByteArrayBuffer buffer;
  std::vector<std::string> all;
  for (char byte : stream) {
    buffer.pushByteArray({&byte, 1});
    for (auto& packet : packets(buffer)) all.push_back(packet);
  }
  EXPECT_EQ(all, expected);
}

TEST(Packets, FillTheBufferOnlyWhenOneOfThemIsWhole) {
  ByteArrayBuffer buffer;
  // Eight bytes of numbers and the text add up to exactly longestPacket, the longest length that
  // is still accepted.
  buffer.pushByteArray(GameServer::frame(1, 0, std::string(ByteArrayBuffer::longestPacket - 8, 'x')));
  EXPECT_FALSE(buffer.isFull());
  buffer.pushByteArray(GameServer::frame(2));
  EXPECT_TRUE(buffer.isFull());
  buffer.next();
  EXPECT_FALSE(buffer.isFull());
}

TEST(Packets, EndWithALengthThatNoneHas) {
  for (int32_t length : {-1, ByteArrayBuffer::longestPacket + 1}) {
    ByteArrayBuffer buffer;
    buffer.pushByteArray(GameServer::frame(1) + std::string(reinterpret_cast<char*>(&length), 4) +
                         GameServer::frame(2));
    EXPECT_EQ(packets(buffer).size(), 1u);
    EXPECT_TRUE(buffer.broken());
    // A broken buffer gives nothing more, not even the good frame behind the bad length, until
    // clear() drops the rest.
    buffer.clear();
    buffer.pushByteArray(GameServer::frame(3));
    EXPECT_EQ(packets(buffer).size(), 1u);
  }
}

}  // namespace
