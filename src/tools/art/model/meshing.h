#pragma once

#include "engine/render/mesh_data.h"
#include "tools/art/model/contour.h"
#include "tools/art/model/model_text.h"

// From a model's text to triangles.
//
// 1. Each solid is contoured on a grid of its own. So two colours meet in a sharp line at any triangle count.
// 2. Faces inside another solid on the same bone are dropped.
// 3. All solids are simplified to one error, the smallest that keeps the budget.
// 4. What stands on the ground loses its undersides.
// 5. The vertices are painted.

namespace Lib::Art
{

class Meshing
{
public:
    // Does the slow steps, which all details share. The text must outlive it.
    Meshing(const ModelText& text, bool withBareParts, const Engine::FaultReceiver& faults);

    // One for each mesh of the text's frame.
    std::vector<Engine::MeshData> Detail(int budget) const;

private:
    float ErrorFor(int budget) const;
    void ReportCosts(int budget, const std::vector<Surface>& surfaces) const;
    std::vector<const Solid*> SolidsOf(int node) const;

    const ModelText& _text;
    Engine::FaultReceiver _faults;
    std::vector<Solid> _solids;
    std::vector<Surface> _surfaces; // by solid: what can be seen, very finely
    float _size = 0;
};

}
