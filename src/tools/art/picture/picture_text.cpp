/*
 * Reads a picture's settings from text into one PictureText, which Studio then acts on. Every line
 * goes through one reader: "use" passes that same reader on to another .picture file, and other
 * words go to ReadSetting, so all files write into the same struct and a later value replaces an
 * earlier one. What no line sets keeps the struct's defaults. An icon's line is shorter and starts
 * from values of its own.
 */
#include "tools/art/picture/picture_text.h"

#include "engine/assets/importer.h"
#include "tools/art/text/text_reader.h"

#include <algorithm>

using namespace Lib::Engine;

namespace Lib::Art
{

namespace
{

constexpr int largestSide = 1024; // it is drawn at twice that, which every device can

std::vector<Color> TakeDye(Words& line)
{
    std::vector<Color> dye;
    while (dye.size() < 3)
    {
        const auto color = line.TakeColor();
        dye.push_back({color.r, color.g, color.b, color.a});
    }
    return dye;
}

View TakeStage(Words& line)
{
    // The index becomes the View, so ViewNames must keep the order of the enum: "front" is found
    // at 2, which is View::Front.
    for (std::size_t view = 0; view < ViewNames.size(); ++view)
        if (line.Skip(ViewNames[view]))
            return View(view);
    line.RefuseWord("battle menu front top");
}

PictureText::CameraPlace TakeCamera(Words& line)
{
    const Vector3 position = line.TakeVector();
    if (!line.Skip("to"))
        line.RefuseWord("to");
    // Values in braces are read from left to right, so the target is taken before "field" is
    // looked for. A call's arguments would have no such order. Without "field" the camera keeps
    // the angle it has.
    return {position, line.TakeVector(), line.Skip("field") ? std::optional(line.TakeNumber(1, 120)) : std::nullopt};
}

void ReadSetting(Words& line, PictureText& text)
{
    if (line.Skip("show"))
        text.Shown = line.TakeWord("an address");
    else if (line.Skip("stage"))
        text.Stage = TakeStage(line);
    else if (line.Skip("turn"))
        text.Turn = line.TakeVector();
    else if (line.Skip("dye"))
        text.Dye = TakeDye(line);
    else if (line.Skip("camera"))
        text.Camera = TakeCamera(line);
    else if (line.Skip("fill"))
        text.FilledShare = line.TakeNumber(0.1f, 1);
    else if (line.Skip("edge"))
        text.HasEdge = true;
    else if (line.Skip("size"))
        text.Width = line.TakeCount(1, largestSide), text.Height = line.TakeCount(1, largestSide);
    else if (line.Skip("at"))
        text.Moment = line.TakeNumber(0, 60);
    else if (line.Skip("seconds"))
        text.Seconds = line.TakeNumber(0.1f, 60);
    else if (line.Skip("rate"))
        text.Rate = line.TakeCount(1, 60);
    else if (line.Skip("frames"))
        text.IsOfFiles = true;
    else
        line.RefuseWord("use show stage turn dye camera fill edge size at seconds rate frames");
}

}

PictureText ReadPictureText(SourceFile& source)
{
    PictureText text;
    TextReader texts(source);
    const TextReader::LineReader read = [&](Words& line) {
        line.Skip("use") ? texts.Use(line, {".picture"}, read) : ReadSetting(line, text);
    };
    texts.Read(source.Path(), read);
    // Just one of the two may be there. With "show" alone both sides are false, with "frames"
    // alone both are true; both lines give false against true, and neither gives true against
    // false.
    if (text.Shown.empty() != text.IsOfFiles)
        source.Report(source.Path(), 0, "either a line \"show\" or a line \"frames\"",
                      text.IsOfFiles ? "both" : "none");
    return text;
}

PictureText ReadIconLine(Words& line)
{
    // Shown stays empty, as only a turn and a dye are read here: the caller has to fill it in
    // before a Studio can find the content.
    PictureText icon;
    icon.Stage = View::Front;
    icon.FilledShare = 0.9f;
    icon.HasEdge = true;
    icon.Turn = line.TakeVector();
    if (line.Skip("dye"))
        icon.Dye = TakeDye(line);
    return icon;
}

}
