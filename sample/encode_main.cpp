// Packs a piece of music as the game has it: `encode_music NAME FILE`. A program of its own, because this takes longer
// than all else and needs next to nothing of the title: the build runs it again only when a score, or one of the few
// files that it is made of, has changed.
#include <cstdio>
#include <exception>
#include <fstream>
#include <stdexcept>

#include "sample/recordings.h"

int main(int argc, char** argv) {
  try {
    if (argc != 3) throw std::invalid_argument("usage: encode_music NAME FILE");
    std::ofstream file(argv[2], std::ios::binary);
    if (!(file << sample::EncodeMusic(sample::ReadMusic(argv[1]))).flush()) throw std::runtime_error("cannot write");
    return 0;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
