#include "tests/programs/player/pictures.h"

#include "engine/base/files.h"
#include "engine/render/graphics.h"
#include "tests/programs/player/player.h"
#include "tests/support/survey.h"

namespace Walks
{

using namespace Lib::Engine;

static void FailOn(const std::vector<Finding>& findings, const std::filesystem::path& framedIn)
{
    if (findings.empty())
        return;
    auto reason = "findings, framed in " + framedIn.string() + ":";
    for (auto& finding : findings)
        reason += "\n    " + finding.Text();
    Fail(reason);
}

static void RequireClient(const Player& player)
{
    if (!player.Client.IsRunning())
        Fail("nothing is open");
}

void WriteScreen(const std::filesystem::path& file)
{
    DrawFrameNow();
    Files::WriteWhole(file, WritePng(ScreenPicture()));
}

void WriteCheckedPicture(Player& player, const std::string& name)
{
    RequireClient(player);
    const auto findings = CheckPicture();
    WriteScreen(player.OutFile(name + ".png"));

    const auto framedFile = player.OutFile(name + "-findings.png");
    if (findings.empty())
        return Files::Delete(framedFile);
    auto framed = ScreenPicture();
    FrameFindings(framed, findings);
    Files::WriteWhole(framedFile, WritePng(framed));
    FailOn(findings, framedFile);
}

void WriteSurvey(Player& player, const std::string& name)
{
    RequireClient(player);
    const auto survey = TakeSurvey([&] { player.RunFrame(); });
    const auto file = player.OutFile(name + ".png");
    Files::WriteWhole(file, WritePng(survey.Sheet));
    FailOn(survey.Findings, file);
}

}
