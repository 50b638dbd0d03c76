#include "program/run.h"

int main(int count, char** arguments) { return client::runProgram({arguments + 1, arguments + count}); }
