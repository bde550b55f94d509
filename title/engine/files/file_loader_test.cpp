/*
 * Runs the loader on small game files that each test writes, either pass by pass with
 * FileLoaderTick or through Wait. The results show in the callbacks, the data, the log and the
 * memory in use. One loader serves the whole process, so the tests release what they loaded,
 * compare counters with their earlier values, and put whatever stops the loader into child
 * processes.
 */
#include "title/engine/files/file_loader.h"

#include <gmock/gmock.h>

#include <memory>
#include <random>
#include <thread>
#include <vector>

#include "runtime/app/log.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/files/loaded_file.h"
#include "title/engine/files/read_ahead.h"

namespace title {
namespace {

using testing::ElementsAre;

std::string_view DataOf(const FileRequest& request) {
  return {static_cast<const char*>(request.GetData()), request.GetSize()};
}

TEST(FilePath, FindsAFileByEachFormOfItsName) {
  GameFiles files;
  files.Write("data/stage.bin", "stage");
  // A leading slash, dot parts and either kind of slash lead to the same path.
  for (const char* name :
       {"data/stage.bin", "/data/stage.bin", "./data/stage.bin", "data/././stage.bin", "data\\stage.bin"}) {
    EXPECT_EQ(FileResolvePath(name), "game:\\data\\stage.bin") << name;
  }
  EXPECT_EQ(FileResolvePath("data/other.bin"), "");
}

TEST(File, EightAreOpenAtMost) {
  GameFiles files;
  files.Write("a", "a");
  File open[File::kMaxOpen + 1];
  // The comparison of addresses is false only for the ninth file, the one that must not open.
  for (File& file : open) EXPECT_EQ(file.Open("game:\\a"), &file != &open[File::kMaxOpen]);
  const auto information = open[3].GetInfo();
  ASSERT_TRUE(information);
  EXPECT_EQ(information->size, 1u);
  EXPECT_EQ(information->lastWriteTime, FileFindInfo("game:\\a")->lastWriteTime);
  // Closing any one of them makes room for the ninth.
  open[3].Close();
  EXPECT_TRUE(open[File::kMaxOpen].Open("game:\\a"));
}

TEST(FileLoader, LoadsOneFileAfterTheOther) {
  GameFiles files;
  const std::string large(5000, 'x');
  files.Write("a", "first");
  // An empty file goes the same way as others: 0 bytes read is not less than its size of 0.
  files.Write("b", "");
  files.Write("c", large);
  std::vector<std::string> events;
  int passes = 0;
  FileRequest a, b, c;
  ASSERT_TRUE(a.Load("a", kHeapMain, [&](LoadedFile&) {
    events.push_back("a");
    // Answers Again twice, so it is called three times, and b has to wait until the third call is
    // over.
    return ++passes < 3 ? LoadStep::Again : LoadStep::Done;
  }));
  ASSERT_TRUE(b.Load("b", kHeapMainTop, [&](LoadedFile&) {
    events.push_back("b");
    // Releasing from inside the callback frees the file at once, and the Done that follows must
    // not bring it back.
    b.Release();
    return LoadStep::Done;
  }));
  ASSERT_TRUE(c.Load("c", kHeapMain));
  // The refused call leaves the running load alone: c still receives its own 5000 bytes below.
  EXPECT_FALSE(c.Load("a", kHeapMain)) << "it is busy";
  EXPECT_EQ(c.GetData(), nullptr);

  // c was asked for last, so this wait finishes a and b as well.
  c.Wait();
  EXPECT_THAT(events, ElementsAre("a", "a", "a", "b"));
  EXPECT_EQ(DataOf(a), "first");
  EXPECT_EQ(b.GetData(), nullptr);
  EXPECT_EQ(DataOf(c), large);

  a.Release();
  EXPECT_EQ(a.GetData(), nullptr);
  // Queued but not yet opened when the loader exits, so this load is given up, while the finished
  // file of c is freed.
  EXPECT_TRUE(a.Load("c", kHeapMain));
  FileLoaderExit();
  EXPECT_FALSE(a.IsBusy());
  EXPECT_EQ(c.GetData(), nullptr);
}

TEST(FileLoader, NobodyWaitsForWhatWasReadAhead) {
  GameFiles files;
  files.Write("a", "first");
  files.Write("b", "second");
  // The count runs on through the whole process, so only the difference tells something.
  const int waits = FileWaitCount();
  const uint32_t used = MemHeapStats(kHeapMain).usedBytes;
  std::string seen;
  FileReadAhead("a", [&seen](std::span<const uint8_t> bytes) {
    seen.assign(bytes.begin(), bytes.end());
    // Asks for another file from inside a pass, which adds to the queue while the loader is
    // working on it.
    FileReadAhead("b");
  });
  // Must be passed over quietly. If it stopped the loader, the loads below would fail.
  FileReadAhead("missing");
  do FileLoaderTick();
  while (FileLoaderActivity());
  EXPECT_EQ(seen, "first");

  FileRequest request;
  ASSERT_TRUE(request.Load("a", kHeapMain));
  request.Wait();
  EXPECT_EQ(DataOf(request), "first");
  EXPECT_EQ(FileWaitCount(), waits);

  // Has five letters like "first", so path and size match the file that was read ahead. Only
  // because that one is used up does the new text arrive.
  files.Write("a", "other");
  ASSERT_TRUE(request.Load("a", kHeapMain));
  request.Wait();
  EXPECT_EQ(DataOf(request), "other") << "it was kept for one load";
  EXPECT_EQ(FileWaitCount(), waits + 1);

  request.Release();
  // Nobody loaded b, so its buffer is held until here.
  FileReadAheadEnd();
  EXPECT_EQ(MemHeapStats(kHeapMain).usedBytes, used);
}

// A finished request remains in the loader's list. If its new load kept the old place there, a
// would come before b and the order would be "ab".
TEST(FileLoader, AFileThatIsLoadedAgainStandsInLineAgain) {
  GameFiles files;
  files.Write("a", "a");
  files.Write("b", "b");
  std::string order;
  FileRequest a, b;
  // Makes a callback for each name. The name is copied, since the parameter is gone when the
  // callback runs.
  const auto note = [&](char name) { return [&order, name](LoadedFile&) { return order += name, LoadStep::Done; }; };
  ASSERT_TRUE(a.Load("a", kHeapMain));
  a.Wait();
  ASSERT_TRUE(b.Load("b", kHeapMain, note('b')));
  ASSERT_TRUE(a.Load("a", kHeapMain, note('a')));
  a.Wait();
  EXPECT_EQ(order, "ba");
}

TEST(FileLoader, WaitsForRoomAndReadsAFileThatIsCutMeanwhileAgain) {
  GameFiles files;
  files.Write("a", std::string(10000, 'x'));
  std::vector<void*> blocks;
  // Fills the heap with ever smaller blocks, from 64 MiB down to 32 bytes, so that the 10240 bytes
  // for the file can't be had.
  for (size_t size = 64 << 20; size >= 32;) {
    if (void* block = MemHeapAlloc(kHeapUncached, size)) {
      blocks.push_back(block);
    } else {
      size /= 2;
    }
  }
  FileRequest request;
  ASSERT_TRUE(request.Load("a", kHeapUncached));
  // The first pass opens the file and notes its size of 10000. All three find no room, but the
  // warning is logged once.
  for (int pass = 0; pass < 3; ++pass) FileLoaderTick();
  // The noted size is now wrong: the read brings 5 bytes instead of 10000, and the second attempt
  // takes the new size.
  files.Write("a", "short");
  for (void* block : blocks) MemHeapFree(kHeapUncached, block);
  request.Wait();
  EXPECT_EQ(DataOf(request), "short");
  const auto told = [](const char* what) {
    const std::vector<std::string> log = rex::RecentLogLines();
    return std::ranges::count_if(log, [&](const std::string& line) { return line.find(what) != std::string::npos; });
  };
  while (!told("a can't be read")) std::this_thread::yield();  // the log is written in the background
  EXPECT_EQ(told("a waits for room"), 1);
}

// The loader stops for good, so each of these runs in a process of its own.
TEST(FileLoaderDeathTest, StopsAtAFileThatCanNotBeHad) {
  // Runs in the child process. Its failed expectations can't reach the parent directly, so they
  // become exit code 1, which doesn't match the expected 0.
  const auto stopped = [](FileRequest& request) {
    EXPECT_THROW(request.Wait(), std::runtime_error);
    EXPECT_TRUE(FileLoaderHasFailed() && request.IsBusy());
    EXPECT_EQ(request.GetData(), nullptr);
    EXPECT_FALSE(FileRequest().Load("b", kHeapMain));
    std::exit(testing::Test::HasFailure());
  };
  GameFiles files;
  files.Write("a", "a");
  files.Write("b", "b");
  const testing::ExitedWithCode well(0);
  // Here Load itself finds no file and stops the loader.
  EXPECT_EXIT(
      {
        FileRequest request;
        EXPECT_FALSE(request.Load("data/missing", kHeapMain));
        stopped(request);
      },
      well, "data/missing is missing");
  // The file is there for Load but gone before the first pass, so it is the opening that fails,
  // three times.
  EXPECT_EXIT(
      {
        FileRequest request;
        EXPECT_TRUE(request.Load("a", kHeapMain));
        files.Remove("a");
        stopped(request);
      },
      well, "a can't be opened(.|\n)*a is missing");
  // The file can be read, but its owner rejects it. Each attempt reads it anew and calls back
  // again.
  EXPECT_EXIT(
      {
        FileRequest request;
        int attempts = 0;
        EXPECT_TRUE(request.Load("b", kHeapMain, [&](LoadedFile&) { return ++attempts, LoadStep::Damaged; }));
        EXPECT_THROW(request.Wait(), std::runtime_error);
        EXPECT_EQ(attempts, 3);
        stopped(request);
      },
      well, "b is damaged(.|\n)*b is missing or damaged");
}

// Mixes loads, releases, destruction, waits and passes at random, and checks that every load that
// started ends in one of its two callbacks.
TEST(FileLoader, SurvivesRandomCancellations) {
  GameFiles files;
  constexpr int kFiles = 12;
  // Sizes go from 1 byte for file 0 up to 4 MiB for file 11, each with a letter of its own, so
  // bytes of another file would be noticed.
  const auto contents = [](int file) { return std::string(size_t{1} << (2 * file), static_cast<char>('a' + file)); };
  for (int file = 0; file < kFiles; ++file) files.Write(std::to_string(file), contents(file));

  struct Load {
    FileRequest request;
    int file = 0;
    bool running = false;
  };
  // Held by pointer, because a request can't be copied and the callbacks keep the address of their
  // Load.
  std::vector<std::unique_ptr<Load>> loads(kFiles);
  for (auto& load : loads) load = std::make_unique<Load>();
  // The fixed seed repeats the same choices in each run, though the reads may take different
  // times.
  std::mt19937 random(1);
  int loaded = 0, aborted = 0;
  for (int step = 0; step < 2000; ++step) {
    auto& load = loads[random() % loads.size()];
    switch (random() % 16) {
      case 0:
      case 1:
        if (load->request.IsBusy()) break;
        load->file = static_cast<int>(random() % kFiles);
        load->running = load->request.Load(
            std::to_string(load->file), random() % 2 ? kHeapMain : kHeapMainTop,
            [&, load = load.get()](LoadedFile& file) {
              const std::string expected = contents(load->file);
              const auto bytes = file.Bytes();
              EXPECT_TRUE(std::equal(bytes.begin(), bytes.end(), expected.begin(), expected.end()));
              ++loaded;
              load->running = false;
              return LoadStep::Done;
            },
            [&, load = load.get()](void*) {
              ++aborted;
              load->running = false;
            });
        ASSERT_TRUE(load->running);
        break;
      case 2:
        load->request.Release();
        break;
      case 3:
        // Destroys the old request, perhaps in the middle of a load.
        load = std::make_unique<Load>();
        break;
      case 4:
        load->request.Wait();
        break;
      default:
        FileLoaderTick();
    }
  }
  FileLoaderExit();
  for (const auto& load : loads) EXPECT_FALSE(load->running || load->request.IsBusy());
  // Both counts must have moved, or the run would have missed one of the two ways a load can end.
  EXPECT_GT(loaded, 0);
  EXPECT_GT(aborted, 0);
}

}  // namespace
}  // namespace title
