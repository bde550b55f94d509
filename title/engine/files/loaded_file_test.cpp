/*
 * Checks LoadedFile with small files built in memory, in both byte orders for the node tests. A
 * convert function follows the pointers of a file and tells whether it is intact; only then does
 * the matching read function go through the same bytes as plain records and boil them down to one
 * number or text. The files come from word lists with hand-counted places or from the sample
 * game's writer. ExpectSurvivesDamage gets the same pairs of functions.
 */
#include "title/engine/files/loaded_file.h"

#include <gtest/gtest.h>

#include "sample/writers/file_writer.h"
#include "title/engine/files/damage_test_util.h"
#include "title/engine/math/vector.h"

namespace title {
namespace {

struct Key {
  f32 time, value;
};

// Takes 40 bytes in a file: name lies at 20, keyCount at 24, keys at 28, sibling at 32 and partner
// at 36. The word lists below count on these places.
struct Node {
  u32 id;
  u16 small;
  u8 bytes[2];
  Vec3 position;
  Ptr<const char> name;
  s32 keyCount;
  Ptr<Key> keys;
  Ptr<Node> sibling;
  Ptr<Node> partner;  ///< one of the other nodes
};

struct Root {
  u32 version;
  Ptr<Ptr<Node>> nodes;  ///< ends with 0
};

// The byte order has to be set before the header is asked for. Partners aren't followed here: they
// have to lead to nodes that the list or the siblings reach.
bool ConvertNodes(LoadedFile& file, std::endian order) {
  if (order == std::endian::big) file.SetBigEndian();
  Root& root = file.Header<Root>();
  // ReadNodes looks into the list without a test for null, so a file without one must not pass.
  file.Require(root.nodes);
  for (Node* node : file.FollowEach(root.nodes, ListEnd::Zero)) {
    for (; node; node = file.Follow(node->sibling)) file.Follow(node->keys, node->keyCount);
  }
  return file.Intact();
}

// Needs data that ConvertNodes has accepted. A null name or partner adds 0, and keys are only
// touched when keyCount is above 0.
float ReadNodes(void* data) {
  float sum = 0;
  for (Ptr<Node>* first = static_cast<Root*>(data)->nodes; *first; ++first) {
    for (Node* node = *first; node; node = node->sibling) {
      sum += node->position.y + (node->name ? std::strlen(node->name) : 0) + (node->partner ? +node->partner->id : 0);
      for (int i = 0; i < node->keyCount; ++i) sum += node->keys[i].value;
    }
  }
  return sum;
}

/// Words of the file's order and texts, one behind the other.
class FileWriter {
 public:
  explicit FileWriter(std::endian order) : order_(order) {}
  FileWriter& Words(std::initializer_list<uint32_t> words) {
    for (uint32_t word : words) {
      // On a little-endian host 7 is appended as 07 00 00 00, and for a big-endian file as 00 00
      // 00 07.
      if (order_ == std::endian::big) word = SwapBytes(word);
      bytes_.append(reinterpret_cast<const char*>(&word), 4);
    }
    return *this;
  }
  FileWriter& Text(std::string_view text) {
    bytes_ += text;
    return *this;
  }
  const std::string& Bytes() const { return bytes_; }

 private:
  const std::endian order_;
  std::string bytes_;
};

std::string NodeFile(std::endian order) {
  const auto bits = [](float value) { return std::bit_cast<uint32_t>(value); };
  // One word holds small and both bytes, but only small depends on the order. The file gets 34 12
  // 01 02 or 12 34 01 02, which is 0x1234, 1, 2 either way.
  const uint32_t small = order == std::endian::big ? 0x12340102 : 0x02011234;
  return FileWriter(order)
      .Words({7, 8})                                            // 0: Root
      .Words({20, 60, 0})                                       // 8: its nodes
      .Words({1, small, 0, bits(1.5f), 0, 100, 2, 108, 0, 60})  // 20
      .Words({2, small, 0, bits(10), 0, 103, 0, 0, 0, 20})      // 60
      .Text(std::string_view("ab\0c\0..", 8))                   // 100
      .Words({0, bits(100), 0, bits(1000)})                     // 108
      .Bytes();
}

TEST(LoadedFile, MakesRecordsOfEitherByteOrder) {
  for (std::endian order : {std::endian::little, std::endian::big}) {
    const LoadedBytes loaded(NodeFile(order));
    LoadedFile file("nodes", loaded.Data(), loaded.Size());
    ASSERT_TRUE(ConvertNodes(file, order));
    const Node& node = *static_cast<Root*>(loaded.Data())->nodes[0];
    EXPECT_EQ(node.small, 0x1234);
    EXPECT_EQ(node.bytes[0], 1);
    EXPECT_EQ(node.bytes[1], 2);
    EXPECT_STREQ(node.name, "ab");
    // Heights 1.5 and 10, name lengths 2 and 1, partners' ids 2 and 1, keys 100 and 1000. A float
    // holds the sum 1117.5 exactly, so it can be compared for equality.
    EXPECT_EQ(ReadNodes(loaded.Data()), 1.5f + 10 + 2 + 1 + 2 + 1 + 100 + 1000);
  }
}

TEST(LoadedFile, TakesRecordsAtAnyPlace) {
  for (uint32_t bytes : {1, 2, 3}) {
    // The filling moves all behind the root off the multiples of 4. With 1 byte the node lies at
    // 9, its list at 49 and its key at 57, which is node + 48. The node is its own partner, so its
    // id 1 is in the sum.
    const uint32_t node = 8 + bytes;
    const LoadedBytes loaded(FileWriter(std::endian::little)
                                 .Words({7, 8 + bytes + 40})
                                 .Text(std::string(bytes, 'x'))
                                 .Words({1, 0, 0, std::bit_cast<uint32_t>(1.5f), 0, 0, 1, node + 48, 0, node})
                                 .Words({node, 0, 0, std::bit_cast<uint32_t>(100.f)})
                                 .Bytes());
    LoadedFile file("nodes", loaded.Data(), loaded.Size());
    ASSERT_TRUE(ConvertNodes(file, std::endian::little)) << bytes;
    EXPECT_EQ(ReadNodes(loaded.Data()), 1.5f + 1 + 100) << bytes;
  }
}

TEST(LoadedFile, ReadsWhatTheSampleGameWrites) {
  for (std::endian order : {std::endian::little, std::endian::big}) {
    char first[] = "ab", second[] = "c";
    Key keys[] = {{0, 100}, {0, 1000}};
    Node nodes[] = {{.id = 1, .position = {0, 1.5f, 0}, .name = first},
                    {.id = 2, .position = {0, 10, 0}, .name = second, .keyCount = 2, .keys = keys}};
    // Only the second node has a partner, so the sum holds one id, where NodeFile's has two.
    nodes[1].partner = &nodes[0];
    Ptr<Node> list[] = {&nodes[0], &nodes[1], nullptr};
    Root root{7, list};

    sample::FileWriter writer(order);
    writer.Add(root);
    writer.Add(list);
    writer.Add(nodes);
    writer.Add(keys);
    const LoadedBytes loaded(writer.Finish());
    LoadedFile file("nodes", loaded.Data(), loaded.Size());
    ASSERT_TRUE(ConvertNodes(file, order));
    EXPECT_EQ(ReadNodes(loaded.Data()), 1.5f + 10 + 2 + 1 + 1 + 100 + 1000);
  }
}

TEST(LoadedFile, SurvivesDamage) {
  for (std::endian order : {std::endian::little, std::endian::big}) {
    ExpectSurvivesDamage(
        NodeFile(order), [order](LoadedFile& file) { return ConvertNodes(file, order); }, ReadNodes);
  }
}

// The second node has a keyCount of 0, so its keys pointer may hold anything and must not make a
// Key of the place it names. A partner is different: it has to lead to a node.
TEST(LoadedFile, KnowsWhatAnEmptyListIsOf) {
  constexpr uint32_t kSecond = 60, kKeys = 28, kPartner = 36;
  const auto convert = [](uint32_t partner, uint32_t noKeys = 8) {  // in the middle of something else
    std::string bytes = NodeFile(std::endian::little);
    const auto set = [&](uint32_t place, uint32_t word) { std::memcpy(&bytes[place], &word, sizeof word); };
    set(kSecond + kKeys, noKeys);
    set(kSecond + kPartner, partner);
    const LoadedBytes loaded(bytes);
    LoadedFile file("", loaded.Data(), loaded.Size());
    return ConvertNodes(file, std::endian::little);
  };
  EXPECT_TRUE(convert(20));
  EXPECT_FALSE(convert(8)) << "there is no node";
  EXPECT_TRUE(convert(20, 0xCDCDCDCD)) << "nobody reads keys that aren't there";
}

// A script for each stage, of events that are as long as their kind asks for. Stages may share one.
struct Event {
  u32 kind, size;
};
struct Speech {  ///< behind an event of kind 1
  Ptr<const char> text;
  u16 voice, volume;
};
struct Stage {
  s32 number;
  Ptr<Event> script;
};

bool ConvertStages(LoadedFile& file) {
  for (const Stage& stage : file.FollowList(file.Start<Stage>(), ListEnd::MinusOne)) {
    // Stages 0 and 3 both lead to 36. The script is gone through for stage 0 and left alone for
    // stage 3.
    if (file.HasFollowed(stage.script)) continue;
    file.FollowMixedList(stage.script, ListEnd::MinusOne, [&](Event& event) {
      // A speech starts right behind the 8 bytes of its event: the event at 48 has it at 56.
      // ReadStages prints the text without a test for null, so it is required.
      const Speech* const speech = event.kind == 1 ? file.Follow(Ptr<Speech>::At(GuestAddress(&event + 1))) : nullptr;
      if (speech) file.Require(speech->text);
      return event.size;
    });
  }
  return file.Intact();
}

std::string ReadStages(const void* data) {
  std::string story;
  // Steps as ConvertStages does: by whole stages up to -1, and within a script by the size that
  // the event itself gives. A stage without events still adds its "/".
  for (auto* stage = static_cast<const Stage*>(data); stage->number != -1; ++stage) {
    for (const Event* event = stage->script; event && event->kind != 0xFFFFFFFF;) {
      if (event->kind == 1) {
        const auto& speech = reinterpret_cast<const Speech&>(event[1]);
        story += fmt::format("{}{}.{} ", speech.text.get(), speech.voice, speech.volume);
      }
      event = reinterpret_cast<const Event*>(reinterpret_cast<const char*>(event) + event->size);
    }
    story += "/";
  }
  return story;
}

std::string StageFile() {
  return FileWriter(std::endian::little)
      .Words({0, 36, 1, 32, 2, 0, 3, 36, 0xFFFFFFFF})                // 0: stages 0 and 3 share a script
      .Words({7, 12, 12345, 1, 16, 72, 4 << 16 | 3, 0xFFFFFFFF, 0})  // 36: its events
      .Text(std::string_view("go\0\0", 4))                           // 72
      .Bytes();
}

TEST(LoadedFile, FollowsSharedListsAndRecordsOfManySizes) {
  const LoadedBytes loaded(StageFile());
  LoadedFile file("stages", loaded.Data(), loaded.Size());
  ASSERT_TRUE(ConvertStages(file));
  // Stage 1 leads to 32, where the -1 that ends the stages is also the end of an empty script.
  // Stage 2 has a null script. Both add just "/".
  EXPECT_EQ(ReadStages(loaded.Data()), "go3.4 ///go3.4 /") << "stage 1 has the end of the stages' own list";
  ExpectSurvivesDamage(StageFile(), ConvertStages, ReadStages);
}

}  // namespace
}  // namespace title
