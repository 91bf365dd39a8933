/*
 * Finds programs from the folder above that of the running executable, and collects their standard
 * output.
 */
#include "tests/support/RunProgram.h"

#include <cstdio>
#include <filesystem>

ProgramResult RunProgram(const std::string& command) {
  const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path();
  FILE* output = popen((folder / command).c_str(), "r");
  ProgramResult result;
  for (int c; (c = std::fgetc(output)) != EOF;) result.output += char(c);
  // A wait status: exit code 1 arrives as 256.
  result.status = pclose(output);
  return result;
}
