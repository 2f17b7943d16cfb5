#pragma once

#include "engine/assets/content_fault.h"
#include "tools/level/outline.h"

#include <string>
#include <string_view>
#include <vector>

namespace App::Level
{

// "Camps[3]"
std::string EntryName(std::string_view section, std::size_t index);

// "(612.5, 540)"
std::string PointText(Vector2 point);

// The mistakes of one text: "Maps/Isle.asset: Camps[3] at (612.5, 540): expected ..., found ...".
class MapFaults
{
public:
    explicit MapFaults(std::string file) : _file(std::move(file)) {}

    const std::string& File() const { return _file; }
    const std::vector<std::string>& Texts() const { return _texts; }
    bool Any() const { return !_texts.empty(); }

    void Report(std::string entry, std::string expected, std::string found);
    void Report(const std::string& entry, Vector2 at, std::string expected, std::string found);

    // for the readers of the engine
    Lib::Engine::FaultReceiver Receiver();

private:
    std::string _file;
    std::vector<std::string> _texts;
};

}
