#include "tools/level/map_faults.h"

#include "engine/base/format.h"

namespace App::Level
{

using namespace Lib::Engine;

std::string EntryName(std::string_view section, std::size_t index) { return Format("{0}[{1}]", section, index); }

std::string PointText(Vector2 point) { return Format("({0:0.#}, {1:0.#})", point.x, point.y); }

void MapFaults::Report(std::string entry, std::string expected, std::string found)
{
    _texts.push_back(ContentFault{_file, std::move(entry), std::move(expected), std::move(found)}.Text());
}

void MapFaults::Report(const std::string& entry, Vector2 at, std::string expected, std::string found)
{
    Report(entry + " at " + PointText(at), std::move(expected), std::move(found));
}

FaultReceiver MapFaults::Receiver()
{
    return [this](const ContentFault& fault) { _texts.push_back(fault.Text()); };
}

}
