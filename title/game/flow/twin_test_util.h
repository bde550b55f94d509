// For tests of a game that differs from the sample: a second process plays the sample itself, and what both come to is
// compared.
#pragma once

#include <fcntl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdint>
#include <vector>

#include <gtest/gtest.h>

namespace title {

/// Made before the title starts any thread. From then on the test runs twice.
class Twin {
 public:
  Twin() {
    EXPECT_EQ(pipe(ends_), 0);
    process_ = fork();
    close(ends_[IsTwin() ? 0 : 1]);
    if (IsTwin()) dup2(open("/dev/null", O_WRONLY), STDOUT_FILENO);
  }
  ~Twin() {
    if (IsTwin()) _exit(0);
    close(ends_[0]);
    waitpid(process_, nullptr, 0);
  }
  Twin(const Twin&) = delete;

  bool IsTwin() const { return process_ == 0; }
  /// For tests that compare nothing.
  void Dismiss() {
    if (IsTwin()) _exit(0);
    isAlone_ = true;
  }

  /// Whether the twin, if there is one, has the same at this point of the test.
  bool Agrees(const std::vector<uint32_t>& numbers) {
    if (isAlone_) return true;
    if (IsTwin()) {
      Write(numbers);
      return true;
    }
    return Read(numbers.size()) == numbers;
  }

 private:
  void Write(const std::vector<uint32_t>& numbers) {
    const char* next = reinterpret_cast<const char*>(numbers.data());
    const char* const end = next + numbers.size() * sizeof(uint32_t);
    while (next < end) {
      const ssize_t written = write(ends_[1], next, size_t(end - next));
      if (written <= 0) _exit(1);  // the other one has given up
      next += written;
    }
  }
  std::vector<uint32_t> Read(size_t count) {
    std::vector<uint32_t> numbers(count);
    char* next = reinterpret_cast<char*>(numbers.data());
    char* const end = next + count * sizeof(uint32_t);
    while (next < end) {
      const ssize_t got = read(ends_[0], next, size_t(end - next));
      if (got <= 0) return {};
      next += got;
    }
    return numbers;
  }

  int ends_[2];
  pid_t process_;
  bool isAlone_ = false;
};

}  // namespace title
