#pragma once

#include "engine/base/vectors.h"

#include <cstdint>
#include <deque>

namespace Mechanic::Battle::Impl::Client
{

// For developers: where the server had the own fighter and where prediction put him, by the frame of his commands.
struct PredictionPlot
{
    struct Point
    {
        std::int32_t Frame;
        Lib::Engine::Vector2 Position;
    };

    // the latest points, in the order of their coming
    struct Graph
    {
        static constexpr std::size_t MostPoints = 16384;

        std::deque<Point> Points;

        void Add(Point point)
        {
            if (Points.size() == MostPoints)
                Points.pop_front();
            Points.push_back(point);
        }
    };

    Graph Acknowledged;
    // A frame comes again after each server state; the difference is the correction.
    Graph Predicted;
};

}
