#include <cstdio>
#include <exception>

#include "packages/content_packer.h"

int main(int count, char** arguments) {
  if (count != 3) {
    std::puts("pack CONTENT TARGET    packs a folder of content into asset packages");
    return 2;
  }
  try {
    client::packContent(arguments[1], arguments[2]);
  } catch (const std::exception& failure) {
    std::fprintf(stderr, "%s\n", failure.what());
    return 1;
  }
}
