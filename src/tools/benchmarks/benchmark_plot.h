#pragma once

#include "engine/describe/forward.h"
#include "engine/render/texture.h"
#include "engine/scene/scene_behaviour.h"

#include <memory>
#include <span>
#include <string>
#include <vector>

namespace Lib::Engine
{
class RawImage;
}

namespace App::Benchmarks
{

// Shows a series in the raw image of its node: a bar for each value, and dashed lines at the maximum, the 90th
// percentile and the average.
class BenchmarkPlot final : public Lib::Engine::SceneBehaviour
{
public:
    using Color32 = Lib::Engine::Color32;

    static constexpr float EPS = 1e-9f;

    static constexpr Color32 BarPixel{80, 220, 100, 255};
    static constexpr Color32 AvgPixel{0, 0, 139, 255};
    static constexpr Color32 MaxPixel{255, 0, 0, 255};
    static constexpr Color32 P90Pixel{249, 129, 42, 255};

    // for colour tags, as "FF0000"
    const std::string AvgColor = HexOf(AvgPixel);
    const std::string MaxColor = HexOf(MaxPixel);
    const std::string P90Color = HexOf(P90Pixel);

    // of the picture, in pixels
    int Height = 512;

    // of the series shown last
    float Max() const { return _max; }
    float P90() const { return _p90; }
    float AVG() const { return _avg; }

    // An empty series has no plot.
    void Show(std::span<const float> values);
    void Clear();

    // Takes the statistics of a series and draws it: a column for each value, the bottom row first.
    std::vector<Color32> Draw(std::span<const float> values);

    // The share lies above 0 and up to 1. Without values 0.
    static float GetPercentile(std::span<const float> values, float share);

    static void Describe(Lib::Engine::TypeBuilder<BenchmarkPlot>& type);

private:
    static std::string HexOf(Color32 color);

    void OnCreated() override;
    int RowOf(float value) const;

    Lib::Engine::Ref<Lib::Engine::RawImage> _image;
    std::unique_ptr<Lib::Engine::Texture> _texture;
    float _max = 0;
    float _p90 = 0;
    float _avg = 0;
};

}
