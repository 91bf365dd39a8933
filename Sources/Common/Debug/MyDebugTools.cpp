#include "Sources/Common/Debug/MyDebugTools.h"

void MyDebugTools::DebugStringChars(const std::string& s) {
  std::string text;
  for (unsigned char c : s) text += std::string(1, char(c)) + "  " + std::to_string(c) + "\n";
  engine::LogInfo(text);
}
