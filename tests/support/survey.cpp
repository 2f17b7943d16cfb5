/*
 * Pictures the running program in each language at three screen shapes and gathers the results on
 * one sheet. TakeSurvey drives it: it sets language and size, runs frames, collects findings,
 * draws, frames the findings at full size and copies the picture, halved, into its cell. Screen
 * and LocalizationManager are shared by the whole program, so both are put back at the end.
 */
#include "tests/support/survey.h"

#include "engine/base/format.h"
#include "engine/base/vectors.h"
#include "engine/device/screen.h"
#include "engine/render/graphics.h"
#include "engine_support/localization/localization_manager.h"

namespace Lib::Engine
{

namespace
{

using Localization::LocalizationManager;

constexpr int height = 1080;
constexpr int gap = 8;

constexpr struct
{
    const char* Name;
    int Width;
} formats[] = {{"4:3", 1440}, {"16:9", 1920}, {"21:9", 2520}};

void Resize(float width, float newHeight)
{
    const auto safe = Screen::SafeArea();
    // Needs the old size, so it comes before Screen changes. The margins keep their depth: a safe
    // width of 1820 on a 1920 wide screen becomes 1340 at 1440.
    const Rect moved{safe.X, safe.Y, safe.Width + width - Screen::Width, safe.Height + newHeight - Screen::Height};
    const bool hasNotch = safe != Rect{0, 0, Screen::Width, Screen::Height};
    Screen::Width = width;
    Screen::Height = newHeight;
    Screen::SetSafeArea(hasNotch ? std::optional(moved) : std::nullopt);
}

void PutHalved(const PngPicture& picture, PngPicture& sheet, int left, int bottom)
{
    const std::size_t line = std::size_t(picture.Width) * 4;
    for (int y = 0; y < picture.Height / 2; ++y)
        for (int x = 0; x < picture.Width / 2; ++x)
        {
            auto* from = &picture.Pixels[2 * y * line + 8 * x];
            auto* to = &sheet.Pixels[(std::size_t(bottom + y) * sheet.Width + left + x) * 4];
            // Averages two by two pixels, byte by byte. The added 2 rounds to the nearest: 10, 11,
            // 11, 11 gives 45 / 4 = 11.
            for (int part = 0; part < 4; ++part, ++from)
                to[part] = std::uint8_t((from[0] + from[4] + from[line] + from[line + 4] + 2) / 4);
        }
}

PngPicture EmptySheet(int rows)
{
    // Starts at -gap because the loop adds one gap too many: 728 + 968 + 1268 - 8 = 2956.
    PngPicture sheet{-gap, rows * (height / 2 + gap) - gap};
    for (auto& format : formats)
        sheet.Width += format.Width / 2 + gap;
    sheet.Pixels.assign(std::size_t(sheet.Width) * sheet.Height * 4, 255);
    return sheet;
}

}

Survey TakeSurvey(const std::function<void()>& runFrame)
{
    auto& localization = LocalizationManager::Instance();
    auto* const languageBefore = localization.CurrentLanguageConfig();
    const Vector2 sizeBefore(Screen::Width, Screen::Height);

    // lists and views that follow their size need a frame to hear of it, and one to act
    auto show = [&](Localization::LanguageConfig* language, Vector2 size) {
        localization.SetCurrentLanguageConfig(language);
        Resize(size.x, size.y);
        runFrame();
        runFrame();
    };

    const auto& languages = localization.Config().LanguagesSettings;
    Survey survey{EmptySheet(int(languages.size())), {}};
    // The first language gets the highest rows of the sheet. With two languages it is 1088 high,
    // and they start at 548 and 0.
    int bottom = survey.Sheet.Height - height / 2;
    for (auto* language : languages)
    {
        int left = 0;
        for (auto& format : formats)
        {
            show(language, {format.Width, height});
            auto findings = CheckPicture();
            DrawFrameNow();
            auto picture = ScreenPicture();
            FrameFindings(picture, findings);
            PutHalved(picture, survey.Sheet, left, bottom);
            left += format.Width / 2 + gap;

            for (auto& finding : findings)
            {
                finding.Reason += Format(" (at {0}, in {1})", format.Name, language->Language);
                survey.Findings.push_back(std::move(finding));
            }
        }
        bottom -= height / 2 + gap;
    }
    show(languageBefore, sizeBefore);
    return survey;
}

}
