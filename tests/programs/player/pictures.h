#pragma once

#include <filesystem>
#include <string>

namespace Walks
{

class Player;

// Draws what is there now. No time passes.
void WriteScreen(const std::filesystem::path& file);

// Both write NAME.png, and fail on any finding. A picture's are framed in NAME-findings.png.
void WriteCheckedPicture(Player& player, const std::string& name);
void WriteSurvey(Player& player, const std::string& name);

}
