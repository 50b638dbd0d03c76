#pragma once
#include <string>
#include <vector>

// For tests that only want to know which sound was asked for: these ids get entries that load nothing in the table
// "sound". Call it before the test sets any texts or packages of its own.
void listSounds(const std::vector<std::string>& ids);

// The last of them that was asked for since the previous call; empty when there is none.
std::string takeSound();
