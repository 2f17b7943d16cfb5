/*
 * Shows a blueprint on a canvas of its own scene, looks for faults in the picture and measures it.
 * ShowOnCanvas has to come first: the other functions work on the screen that is on show, and
 * PrintCanvasStatistics finds the backdrop by the name it was given there.
 */
#include "tests/programs/gallery/screens.h"

#include "engine/base/engine_log.h"
#include "engine/base/files.h"
#include "engine/loop/frame_loop.h"
#include "engine/render/graphics.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_search.h"
#include "engine/scene/scenes.h"
#include "engine/ui/canvas/canvas_statistics.h"
#include "tests/support/shown_screen.h"
#include "tests/support/survey.h"

#include <fmt/format.h>

namespace Gallery
{

static constexpr auto backdropName = "Gallery's backdrop";

static void Report(const std::vector<Finding>& findings)
{
    for (auto& finding : findings)
        EngineLog::Error("{0}", finding.Text());
}

bool IsScreen(const ShownFile& file)
{
    return file.File.Kind == ContentKind::Blueprint && FindRect(LoadNow<SceneNode>(file.AddressToLoad));
}

Exhibit ShowOnCanvas(const ShownFile& file, const Options& options)
{
    ActivateSceneNow(MakeScene("Screen", SceneMode::Single));
    SpeakLanguage(options.Language);
    ShowBackdrop().SetName(backdropName);
    ShowScreen(LoadNow<SceneNode>(file.AddressToLoad), ScreenComponents::OfTheEngine);
    return {};
}

void ReportFindings() { Report(CheckPicture()); }

void WriteSurvey(const std::string& path)
{
    // The survey gets its frames with a length of 0, so no game time passes between its pictures.
    const auto survey = TakeSurvey([] { RunFrame(0); });
    Files::WriteWhole(path, WritePng(survey.Sheet));
    Report(survey.Findings);
    fmt::print("{}: {} findings\n", path, survey.Findings.size());
}

void PrintCanvasStatistics()
{
    auto backdrop = FindNode(backdropName);
    // The numbers belong to a drawn frame, so one must be drawn after the backdrop is hidden and
    // before they are read.
    backdrop->SetActive(false);
    DrawFrameNow();
    fmt::print("    the screen alone: {} draws, {:.2f} screens filled\n", CurrentCanvasStatistics().Draws,
               CurrentCanvasStatistics().FilledScreens);
    backdrop->SetActive(true);
}

}
