// Shows content: in a picture, or in a window.
//
//   gallery ADDRESS... (OUT.png | --window) [--size 1280x720] [--tier Low] [--view battle|menu|front|top]
//           [--at SECONDS] [--frames N] [--turn N] [--set PATH=VALUE] [--stats] [--language Russian] [--survey]
//           [--wear A,B,C] [--dye NAME] [--springs] [--shader NAME] [--clip A,B,C]
//           [--drive "SECONDS:PARAMETER=VALUE ..."] [--build FOLDER]
//
// It is started in the project's folder, and first runs the content step for what has changed. docs/graphics.md tells
// the rest. An unknown address or any logged error ends it with code 1.

#include "engine/assets/baked_asset.h"
#include "engine/assets/catalogue.h"
#include "engine/base/error_message.h"
#include "engine/base/files.h"
#include "engine/base/log_watcher.h"
#include "engine/base/numbers.h"
#include "engine/base/random.h"
#include "engine/device/graphics_mode.h"
#include "engine/device/screen.h"
#include "engine/loop/application.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "engine/render/graphics.h"
#include "engine/render/render_statistics.h"
#include "engine/scene/scenes.h"
#include "start_up.h"
#include "tests/programs/gallery/acting.h"
#include "tests/programs/gallery/exhibit.h"
#include "tests/programs/gallery/gallery_content.h"
#include "tests/programs/gallery/looks.h"
#include "tests/programs/gallery/meadow.h"
#include "tests/programs/gallery/screens.h"
#include "tests/programs/gallery/sheet.h"

#include <fmt/format.h>

using namespace Gallery;

namespace
{

// Steps of simulated time, not drawn frames: the moment at 2 s comes after 120 steps, however long
// they take.
constexpr int stepsPerSecond = 60;

// Lets main end with code 1 when anything went wrong in the log, even if a picture was written.
class ErrorCounter : public LogHandler
{
public:
    void LogFormat(LogType type, const ILogContext*, std::string_view, const std::vector<FormatArgument>&) override
    {
        // Warnings and plain messages add 0.
        Errors += type == LogType::Error || type == LogType::Assert;
    }

    void LogException(const std::exception_ptr&, const ILogContext*) override { ++Errors; }

    // Atomic, so that no count is lost when several threads log at once.
    std::atomic<int> Errors = 0;
};

// Of a second drawing: the first one has compiled and uploaded.
void PrintStatistics()
{
    // Time is measured for this one drawing only, and switched off again for the pictures that
    // follow.
    auto& statistics = CurrentRenderStatistics();
    statistics.MeasuresTime = true;
    DrawFrameNow();
    statistics.MeasuresTime = false;

    constexpr auto row = "    {:<28}{:>6} draws{:>9} triangles{:>8.2f} ms\n";
    double seconds = 0;
    for (auto& pass : statistics.Rows)
    {
        fmt::print(row, pass.Name, pass.Draws, pass.Triangles, pass.Seconds * 1000);
        seconds += pass.Seconds;
    }
    fmt::print(row, "all", statistics.Draws, statistics.Triangles, seconds * 1000);
    // A megabyte is a million bytes here: 2,500,000 bytes print as 2.50 MB.
    fmt::print("    {} textures of {:.2f} MB, meshes of {:.2f} MB\n", statistics.Textures,
               double(statistics.TextureBytes) / 1e6, double(statistics.MeshBytes) / 1e6);
}

// All moments and sides of one file.
void AddCells(Sheet& sheet, const ShownFile& file, const Options& options, bool isAlone)
{
    const auto& kind = *KindOf(file.File);
    // A size from the options wins, then the one for interface screens. Otherwise a lone picture,
    // or a kind that asks for it, gets the whole screen, and the rest small cells.
    const auto usualSize = isAlone || kind.NeedsWholeScreen(options) ? WholeScreen : SmallCell;
    const auto size = options.Size.value_or(IsScreen(file) ? InterfaceScreen : usualSize);
    // Set before the exhibit is opened, so that it is built for the size it is drawn at.
    Screen::Width = float(size.x);
    Screen::Height = float(size.y);
    // Each cell starts from the same seed, so its picture doesn't depend on which files were shown
    // before it.
    Random::Reseed(1);
    auto exhibit = kind.Open(file, options);
    // A frame of no length: the scene gets to run once while its time stays at 0.
    RunFrame(0);
    ApplyLook(options);

    const double seconds = options.At > 0 ? options.At : exhibit.Seconds;
    const int moments = exhibit.Moves ? options.Frames : 1;
    const int sides = exhibit.Turn ? options.Turns : 1;
    for (int moment = 1, step = 0; moment <= moments; ++moment)
    {
        // The step count carries on from one moment to the next, so the scene is never restarted.
        // With 2 s and 4 moments the pictures come after 30, 60, 90 and 120 steps: the first isn't
        // at 0, and the last is at the full time.
        for (; step < RoundTo<int>(seconds * stepsPerSecond * moment / moments); ++step)
            RunFrame(1.0 / stepsPerSecond);

        for (int side = 0; side < sides; ++side)
        {
            // Four sides are 0, 90, 180 and 270 degrees; 360 would repeat the first.
            const float degrees = 360.0f * float(side) / float(sides);
            if (exhibit.Turn)
                exhibit.Turn(degrees);
            // Needed for each side, since Run has switched off the drawing that belongs to a
            // frame.
            DrawFrameNow();
            const auto& address = file.File.Address;
            const auto note = (step > 0 ? fmt::format(" at {:.2f} s", double(step) / stepsPerSecond) : "") +
                              (sides > 1 ? fmt::format(" turned by {:.0f}", degrees) : "");
            // Read before the statistics below, which draw again. An address without a slash is
            // kept whole, as npos + 1 is 0.
            sheet.Add({size, ReadScreen(), exhibit.Cut ? exhibit.Cut() : PixelArea{0, 0, size.x, size.y},
                       address.substr(address.rfind('/') + 1) + note});
            fmt::print("{:>3}  {}{}\n", sheet.Count(), address, note);
            if (options.PrintsStatistics)
                PrintStatistics();
            if (options.PrintsStatistics && IsScreen(file))
                PrintCanvasStatistics();
        }
    }
    if (IsScreen(file))
        ReportFindings();
    // Leaves an empty stage for the next file. The exhibit lives until the function returns, so
    // what it holds outlasts the scenes that use it.
    DestroyAllScenes();
}

void WriteSheet(const std::vector<ShownFile>& files, const Options& options)
{
    // Only a sheet of a single cell counts as alone, so more clips, moments or sides make the
    // cells small.
    const bool isAlone = files.size() == 1 && options.Clips.size() <= 1 && options.Frames == 1 && options.Turns == 1;
    Sheet sheet;
    // Each pass shows the first clip that is left, then drops it: A,B,C gives three calls,
    // starting with A, B and C. The break comes before the erase, so a file without clips is shown
    // once and nothing is erased from an empty list.
    for (auto& file : files)
        for (auto rest = options;; rest.Clips.erase(rest.Clips.begin()))
        {
            AddCells(sheet, file, rest, isAlone);
            if (rest.Clips.size() <= 1)
                break;
        }
    // One row for each clip: 4 moments of 2 sides make 8 columns.
    if (!options.Clips.empty() && options.Frames > 1)
        sheet.FixedColumns = options.Frames * options.Turns;

    const auto picture = sheet.ToPicture();
    Files::WriteWhole(options.Output, WritePng(picture));
    fmt::print("{}: {} x {} pixels, rows of {}\n", options.Output, picture.Width, picture.Height, sheet.Columns());
}

void Survey(const std::vector<ShownFile>& files, const Options& options)
{
    if (files.size() != 1 || !IsScreen(files[0]) || options.Output.empty())
        throw ArgumentError("--survey writes a picture of one blueprint whose root has a rectangle");
    ShowOnCanvas(files[0], options);
    for (int step = 0; step < RoundTo<int>(options.At * stepsPerSecond); ++step)
        RunFrame(1.0 / stepsPerSecond);
    WriteSurvey(options.Output);
}

int ShowInWindow(const std::vector<ShownFile>& files, const Options& options)
{
    if (files.size() != 1)
        throw ArgumentError("a window shows one address");
    const auto exhibit = KindOf(files[0].File)->Open(files[0], options);
    ApplyLook(options);

    // Run has switched drawing off for pictures, but a window needs it in every frame.
    LeaveOutDrawing(false);
    const double start = Clock::RealNow();
    const auto firstFrame = Clock::FrameNumber();
    // Holds references to local variables, so it has to be called before this function returns.
    Quitting().Add([&] {
        const auto frames = Clock::FrameNumber() - firstFrame;
        fmt::print("{} frames, {:.1f} a second, at last {} x {} pixels\n", frames,
                   double(frames) / (Clock::RealNow() - start), Screen::Width, Screen::Height);
        if (options.PrintsStatistics)
            PrintStatistics();
    });
    return RunLoop();
}

int Run(int count, char** arguments)
{
    // Parsed before the program starts, because the output decides between a window and drawing
    // off screen.
    const auto options = Options::Parse({arguments + 1, arguments + count});
    StartProgram(count, arguments, options.Output.empty() ? GraphicsMode::Window : GraphicsMode::OffScreen);
    // Must come before the acting types, whose registration seals the type registry.
    RegisterMeadowTypes();
    RegisterActingTypes();

    // no picture depends on how fast the machine is
    BakedAsset::IsAlwaysAwaited = true;
    Catalogue::TimePerFrame = std::chrono::steady_clock::duration::max();
    LeaveOutDrawing(true);

    const auto files = StartGalleryContent(options);
    if (options.IsSurvey)
        Survey(files, options);
    else if (options.Output.empty())
        return ShowInWindow(files, options);
    else
        WriteSheet(files, options);
    return 0;
}

}

int main(int count, char** arguments)
{
    // Watches from before the start, so that errors of starting up and of loading count too.
    auto log = std::make_shared<ErrorCounter>();
    SetLogWatcher(log);
    try
    {
        const int code = Run(count, arguments);
        return log->Errors > 0 ? 1 : code;
    }
    catch (...)
    {
        fmt::print(stderr, "gallery: {}\n", MessageOf(std::current_exception()));
        return 1;
    }
}
