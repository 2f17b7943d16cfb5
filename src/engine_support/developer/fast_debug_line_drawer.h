#pragma once

#include "engine/base/color.h"
#include "engine/base/function_ref.h"
#include "engine/base/ordered_map.h"
#include "engine/base/vectors.h"
#include "engine/render/material.h"
#include "engine/render/mesh.h"
#include "engine_support/scene/engine_singleton.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace Lib::Engine
{

// Shows the lines of developers' overlays over a scene. A batch holds what was drawn since its last start, so
// each overlay renews its own at its own pace.
class FastDebugLineDrawer final : public EngineSingleton<FastDebugLineDrawer>
{
public:
    struct Line
    {
        Vector3 Start;
        Vector3 End;
        Engine::Color Color;
    };
    using Batch = std::vector<Line>;

    static bool AllowAutoCreate() { return true; }
    bool IsDontDestroyOnLoad() const override { return false; }

    // Empties it, and makes it the one that is drawn into.
    void StartBatch(std::int32_t id);

    // Without a batch they log an error.
    void DrawLine(Vector3 start, Vector3 end, Color color);
    // In the ground plane. No colour at all means white.
    void DrawCircle(Vector3 position, float radius, Color color);

    // In no batch: it stays for so many seconds of game time, and for this frame at least.
    void DrawLasting(const Line& line, float duration);

    // all that is shown now
    void ForEachLine(FunctionRef<void(const Line&)> visit) const;

    static void Describe(TypeBuilder<FastDebugLineDrawer>& type);

protected:
    void OnLateUpdate() override;

private:
    struct LastingLine
    {
        FastDebugLineDrawer::Line Line;
        double Until;
    };

    void AddRenderer();

    Map<std::int32_t, Batch> _batches;
    std::optional<std::int32_t> _currentBatch;
    std::vector<LastingLine> _lasting;

    // all lines, as narrow strips that are seen from above
    MeshData _strips;
    Mesh _mesh;
    std::optional<Material> _material;
};

}
