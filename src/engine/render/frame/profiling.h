#pragma once

#include <string_view>

// Fills the rows of RenderStatistics. A draw, and time, count for the innermost open row.

namespace Lib::Engine::Profiling
{

// Forgets the last frame, and the rows that it left open.
void BeginFrame();

void Begin(std::string_view name);
void End();

void CountDraw(int triangles);

// A row for the length of a block. Those left open inside it end with it.
class Scope
{
public:
    explicit Scope(std::string_view name);
    Scope(const Scope&) = delete;
    Scope& operator=(const Scope&) = delete;
    ~Scope();

private:
    std::size_t _depth;
};

}
