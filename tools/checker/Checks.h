// What no loader sees, because it reads each file for itself.
#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <string>

namespace engine {
class SceneObject;
}

/// Files that only code names.
void CheckNames();
/// Motions of windows, and lists.
void CheckWindows();
/// Words that nobody has translated.
void CheckTexts();
/// Words that don't fit, in any language on any screen.
void CheckFit();
/// Pictures, parts, windows, texts and sounds that nothing uses any more.
void CheckLeftovers();
/// Values of configs and banks that no code asks for.
void CheckValues();

/// `name` is the path below content/.
void ForEachContentFile(
    const std::function<void(const std::string& name, const std::filesystem::path& file)>& check);
/// Those of the interface, by address.
void ForEachTemplate(const std::function<void(const std::string& address, engine::SceneObject& root)>& check);
/// The object itself and all below it, switched off or not.
void ForEachObject(engine::SceneObject& root, const std::function<void(engine::SceneObject&)>& check);
/// All code, by "Sources/Main.cpp".
const std::map<std::string, std::string>& Sources();
/// Code names texts and files, too: `check` gets each match's first group, and "Sources/Main.cpp:12".
void FindInSources(const std::string& pattern,
                   const std::function<void(const std::string& where, const std::string& found)>& check);
