/*
 * Turns a series into a picture that is one pixel wide for each value and shows it in the image of
 * its node. Show leaves the work to Draw, which takes the statistics first, because the scale of
 * the bars and the rows of the lines come from them. When Draw gives no pixels, the node is
 * hidden.
 */
#include "tools/benchmarks/benchmark_plot.h"

#include "engine/base/numbers.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/graphics/raw_image.h"

#include <fmt/format.h>

#include <algorithm>
#include <numeric>

using namespace Lib::Engine;

namespace App::Benchmarks
{

// Each 25th of the width begins with a gap of half its length.
static bool IsBetweenDashes(int column, int width)
{
    // At a width of 100 the period is 4 and the gap 2: columns 0 and 1 are free, 2 and 3 painted.
    // Below 50 the gap rounds to 0 and lines are solid; below 25 the first test also prevents a
    // division by zero.
    const int period = width / 25;
    return period > 0 && column % period < width / 50;
}

void BenchmarkPlot::Describe(TypeBuilder<BenchmarkPlot>& type)
{
    type.Define<SceneBehaviour>({FIELD(Height)});
    type.Needs<RawImage>();
}

std::string BenchmarkPlot::HexOf(Color32 color) { return fmt::format("{:02X}{:02X}{:02X}", color.R, color.G, color.B); }

void BenchmarkPlot::OnCreated()
{
    _image = Node().FindComponent<RawImage>();
    Clear();
}

void BenchmarkPlot::Clear() { Node().SetActive(false); }

void BenchmarkPlot::Show(std::span<const float> values)
{
    const auto pixels = Draw(values);
    if (pixels.empty())
        return Clear();

    Node().SetActive(true);
    auto texture = std::make_unique<Texture>();
    texture->Create(int(values.size()), Height, pixels, {.IsSmooth = false});
    // The image gets the new texture before the next line destroys the old one, so it is never
    // left with a freed texture.
    _image->SetTexture(texture.get());
    _texture = std::move(texture);
}

std::vector<Color32> BenchmarkPlot::Draw(std::span<const float> values)
{
    _max = _p90 = _avg = 0;
    if (values.empty())
        return {};

    const int width = int(values.size());
    _max = std::ranges::max(values);
    _p90 = GetPercentile(values, 0.9f);
    _avg = std::accumulate(values.begin(), values.end(), 0.f) / float(width);

    // a line is its row and the one below
    const std::pair<int, Color32> lines[] = {{Height - 1, MaxPixel}, {RowOf(_p90), P90Pixel}, {RowOf(_avg), AvgPixel}};

    // A Height of 0 or less gives no pixels, which Show treats like an empty series.
    std::vector<Color32> pixels(values.size() * std::max(Height, 0));
    for (int column = 0; column < width; ++column)
    {
        auto paint = [&](int firstRow, int endRow, Color32 color) {
            for (int row = std::max(firstRow, 0); row < std::min(endRow, Height); ++row)
                pixels[std::size_t(row) * width + column] = color;
        };
        paint(0, RowOf(values[column]), BarPixel);
        if (IsBetweenDashes(column, width))
            continue;
        // Painted after the bar, so lines lie over it, and the average over the other two where
        // they meet.
        for (auto [row, color] : lines)
            paint(row - 1, row + 1, color);
    }
    return pixels;
}

int BenchmarkPlot::RowOf(float value) const
{
    // With a Height of 512, half the maximum gives 256, and the bar fills rows 0 to 255. Without a
    // positive maximum every row is 0, which avoids a division by zero.
    return _max > 0 ? TruncTo<int>((value / _max - EPS) * float(Height)) : 0;
}

// Sorts a copy and picks by index. For ten values a share of 1 gives just under 10, cut to index
// 9, the last; without EPS it would be 10, and at() would throw.
float BenchmarkPlot::GetPercentile(std::span<const float> values, float share)
{
    if (values.empty())
        return 0;
    std::vector<float> sorted(values.begin(), values.end());
    std::ranges::sort(sorted);

    // in floats EPS would vanish, and nine tenths of ten values be the tenth
    return sorted.at(TruncTo<std::size_t>((double(share) - EPS) * double(sorted.size())));
}

}
