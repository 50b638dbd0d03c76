#pragma once
#include <fcntl.h>
#include <gtest/gtest.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>

#include <fstream>
#include <string>
#include <vector>

#include "engine/files/files.h"
#include "sample_folder.h"
#include "tests/temporary_folder.h"
#include "tests/waiting.h"

// One of our programs, started as its users do, with its output in a file.
class Process {
 public:
  Process(const std::string& program, std::vector<std::string> arguments) {
    std::string path = std::filesystem::read_symlink("/proc/self/exe").replace_filename(program);
    std::vector<char*> list{path.data()};
    for (auto& argument : arguments) list.push_back(argument.data());
    list.push_back(nullptr);
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_addopen(&files, 1, (folder_ / "output").c_str(), O_WRONLY | O_CREAT, 0600);
    posix_spawn_file_actions_adddup2(&files, 1, 2);
    int failure = posix_spawn(&id_, path.c_str(), &files, nullptr, list.data(), environ);
    posix_spawn_file_actions_destroy(&files);
    if (failure) throw std::runtime_error("can't start " + path);
  }
  ~Process() {
    if (!hasEnded()) signal(SIGKILL), waitpid(id_, nullptr, 0);
  }

  std::string output() const { return engine::readFile(folder_ / "output"); }
  bool said(std::string_view text) const { return output().find(text) != std::string::npos; }
  void waitFor(std::string_view text) const {
    try {
      waitUntil([&] { return said(text); });
    } catch (...) {
      ADD_FAILURE() << text << " is missing in:\n" << output();
      throw;
    }
  }
  void signal(int number) const { kill(id_, number); }

  void expectEnd(int code, std::vector<std::string> texts = {}) {
    waitUntil([&] { return hasEnded(); });
    EXPECT_EQ(WIFEXITED(status_) ? WEXITSTATUS(status_) : -1, code) << output();
    EXPECT_FALSE(said("Sanitizer")) << output();
    for (auto& text : texts) EXPECT_TRUE(said(text)) << text << " is missing in:\n" << output();
  }

 private:
  bool hasEnded() { return ended_ = ended_ || waitpid(id_, &status_, WNOHANG) == id_; }

  TemporaryFolder folder_;
  pid_t id_ = 0;
  int status_ = 0;
  bool ended_ = false;
};

// The game that docs/first-world.md makes, after its first step.
struct OwnGame {
  OwnGame() {
    nextStep();  // the introduction
    nextStep();
  }

  // Makes the files of the page's next step, each from the block behind its name, and notes what the log has then.
  void nextStep() {
    expected.clear();
    for (std::string line, file; std::getline(page_, line) && !line.starts_with("## ");) {
      if (line.starts_with("```")) {
        takeBlock(file, line == "```text");
      } else if (!line.empty()) {
        file = line.starts_with('`') && line.ends_with('`') ? line.substr(1, line.size() - 2) : "";
      }
    }
  }

  void write(const std::string& file, const std::string& text) { engine::writeFile(game + "/" + file, text); }
  void append(const std::string& file, const std::string& text) {
    const std::string path = game + "/" + file;
    write(file, (std::filesystem::exists(path) ? engine::readFile(path) : "") + text + "\n");
  }
  void script(const std::string& text) { append("content/Lua/Game/System/Main.lua", text); }

  Process run(std::vector<std::string> options = {}) const {
    options.insert(options.begin(), {"--game", game, "--data", data});
    return Process("client", options);
  }
  Process pack() const { return Process("pack", {game, served}); }

  TemporaryFolder folder;
  const std::string game = folder / "mygame", data = folder / "data", served = folder / "www";
  std::vector<std::string> expected;  // lines of the log

 private:
  void takeBlock(const std::string& file, bool isLog) {
    std::string text;
    for (std::string line; std::getline(page_, line) && line != "```"; text += line + "\n") {
      if (isLog) expected.push_back(line.substr(line.find_first_not_of(" .0123456789")));
    }
    if (!file.empty()) append(file, text);
    if (file.ends_with(".py")) {
      std::filesystem::create_directories(game + "/content/Mpt");
      EXPECT_EQ(std::system(("python3 '" + game + "/" + file + "'").c_str()), 0);
    }
  }

  std::ifstream page_{sampleFolder / "../docs/first-world.md"};
};
