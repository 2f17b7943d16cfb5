#include "engine/base/error.h"
#include "engine/render/jpeg_file.h"
#include "engine/render/png_file.h"
#include "engine/render/texture_payload.h"
#include "engine/render/video_clip.h"
#include "tests/tools/art/model/baked_models.h"
#include "tools/art/picture/shot.h"

using namespace Lib::Engine;

namespace
{

class Pictures : public BakedModels
{
protected:
    static Files WithStage(Files files)
    {
        DiskFolder content("content");
        for (std::string path : {"Materials/Actor.asset", "Shaders/Actor.shader", "Shaders/Actor.glsl",
                                 "Shaders/Engine.glsl", "Shaders/Light.glsl", "Shaders/Paint.glsl"})
            files[path] = content.Read(path);
        files["Stages/Menu.scene"] = R"({ "roots": [{ "components": [{ "$type": "Camera", "IsMain": true }] }] })";
        return files;
    }

    VideoClip::FrameList FramesOf(const std::string& address)
    {
        auto& clip = Loaded<VideoClip>(address);
        clip.BringPayload(true);
        return clip.Frames() ? *clip.Frames() : VideoClip::FrameList();
    }
};

TEST_F(Pictures, AnIconFillsNineTenthsAndLeavesBarePartsOut)
{
    ASSERT_EQ(Build(WithStage({{"A.model", "icon 0 0 90 dye #00ff00 #000000 #000000\npaint own #ffffff #ffffff dye 1\n"
                                           "part own hard\nbox 5 0 0  .02 .01 .01\npart red bare\nball 5 .05 0 .02"}})),
              "");
    const Lib::Art::Shot icon{256, 256, ReadTexturePayload(PayloadOf("A_Icon"), 256, 256)};
    const int edges = 12;
    const auto area = icon.Covered().value();
    EXPECT_NEAR(area.Height, 230 + edges, 3);
    EXPECT_NEAR(area.Width, 115 + edges, 5);
    EXPECT_NEAR(area.X + area.Width / 2, 128, 2);
    EXPECT_EQ(icon.Pixels[0], Color32());
    EXPECT_EQ(icon.Pixels[128 * 256 + area.X + 2], (Color32{13, 16, 36, 255}));

    const auto middle = icon.Pixels[128 * 256 + 128];
    EXPECT_GT(middle.G, middle.R + 150);
}

TEST_F(Pictures, AFilmHasItsFramesAndLeavesItsSceneInTheContent)
{
    ASSERT_EQ(Build(WithStage({{"Film.picture", "show Stages/Menu\nsize 32 16\nseconds 0.5\nrate 6"}})), "");
    const auto frames = FramesOf("Film");
    ASSERT_EQ(frames.size(), 3u);
    EXPECT_EQ(ReadJpeg(frames[2]).Width, 32);
    EXPECT_THROW(ReadJpeg(frames[2].substr(0, frames[2].size() - 8)), FormatError);
    EXPECT_TRUE(Knows("Stages/Menu"));
}

TEST_F(Pictures, NumberedFilesAreAFilmInTheOrderOfTheirNumbers)
{
    ASSERT_EQ(Build({{"Film.picture", "frames\nsize 1 1"},
                     {"Film.frames/10.png", WritePng({1, 1, {200, 200, 200, 255}})},
                     {"Film.frames/9.png", WritePng({1, 1, {50, 50, 50, 255}})}}),
              "");
    const auto frames = FramesOf("Film");
    ASSERT_EQ(frames.size(), 2u);
    EXPECT_NEAR(ReadJpeg(frames[0]).Pixels[0].G, 50, 3);
    EXPECT_NEAR(ReadJpeg(frames[1]).Pixels[0].G, 200, 3);
}

TEST_F(Pictures, WhatCannotBeDrawnIsAFault)
{
    const struct
    {
        const char *Text, *Fault;
    } cases[] = {
        {"size 8 8", "either a line \"show\" or a line \"frames\""},
        {"show Nothing", "There is no blueprint or scene Nothing."},
        {"show Empty\nsize 8 8\nfill .9", "The picture is empty."},
        {"frames", "numbered PNG files in A.frames/"},
    };
    for (auto& c : cases)
        EXPECT_PRED_FORMAT2(testing::IsSubstring, c.Fault,
                            Build(WithStage({{"A.picture", c.Text}, {"Empty.blueprint", "{}"}})));
}

}
