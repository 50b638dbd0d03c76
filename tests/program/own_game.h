#pragma once
#include <fcntl.h>
#include <gtest/gtest.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>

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
    waitUntil([&] { return said(text); });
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

// The manual's first game, made of the files that it shows.
struct OwnGame {
  OwnGame() {
    const std::string manual = engine::readFile(sampleFolder / "../docs/your-game.md"), mark = "`\n\n```";
    for (size_t at = 0; (at = manual.find(mark, at + 1)) < manual.find("\n## The folder");) {
      size_t name = manual.rfind('`', at - 1) + 1, text = manual.find('\n', at + mark.size()) + 1;
      write(manual.substr(name, at - name), manual.substr(text, manual.find("```", text) - text));
    }
  }

  void write(const std::string& file, const std::string& text) { engine::writeFile(game + "/" + file, text); }
  void append(const std::string& file, const std::string& text) {
    write(file, engine::readFile(game + "/" + file) + text + "\n");
  }
  void script(const std::string& text) { append("content/Lua/Game/System/Main.lua", text); }

  Process run(std::vector<std::string> options = {}) const {
    options.insert(options.begin(), {"--game", game, "--data", data});
    return Process("client", options);
  }
  Process pack() const { return Process("pack", {game, served}); }

  TemporaryFolder folder;
  const std::string game = folder / "mygame", data = folder / "data", served = folder / "www";
};
