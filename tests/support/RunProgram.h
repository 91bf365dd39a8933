// Runs other programs of this build.
#pragma once

#include <string>

struct ProgramResult {
  std::string output;
  int status = 0;
};

/// Its name and arguments, as a shell reads them. Waits for its end.
ProgramResult RunProgram(const std::string& command);
