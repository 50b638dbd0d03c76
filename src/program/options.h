#pragma once
#include <filesystem>
#include <string>
#include <vector>

namespace client {

// The command line.
struct Options {
  enum class Task { run, help, classes };
  static const char* const help;

  // Of an option that is given twice the later one holds. Throws a sentence that says what is wrong.
  static Options read(const std::vector<std::string>& arguments);

  Task task = Task::run;
  std::filesystem::path game = ".", data = ".run";
  std::string center, resources;  // empty: as the settings say
  double seconds = 60;
};

}  // namespace client
