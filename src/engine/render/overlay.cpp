#include "engine/render/overlay.h"

#include "engine/device/screen.h"
#include "engine/render/draw_now.h"
#include "engine/render/frame/guard_once.h"

#include <glm/ext/matrix_clip_space.hpp>

#include <algorithm>

namespace Lib::Engine
{

namespace
{

struct Entry
{
    IOverlay* Overlay;
    bool HasFailed = false;
};

std::vector<Entry>& Entries()
{
    static auto& entries = *new std::vector<Entry>;
    return entries;
}

}

void Overlays::Add(IOverlay& overlay)
{
    Remove(overlay);
    Entries().push_back({&overlay});
}

void Overlays::Remove(IOverlay& overlay)
{
    std::erase_if(Entries(), [&](const Entry& entry) { return entry.Overlay == &overlay; });
}

bool Overlays::CoverScreen()
{
    return std::ranges::any_of(Entries(), [](const Entry& entry) { return entry.Overlay->CoversScreen(); });
}

void Overlays::Draw()
{
    // depth is of no account here, so nothing is cut off by it
    constexpr float depthRange = 1e6f;

    // an overlay may add or remove overlays
    auto& entries = Entries();
    for (std::size_t i = 0; i < entries.size(); ++i)
    {
        DrawNow::SetActiveTarget(nullptr);
        DrawNow::SetMatrices(Matrix4(1),
                             glm::orthoLH_NO(0.f, Screen::Width, 0.f, Screen::Height, -depthRange, depthRange));
        DrawNow::Clear(true, false);

        auto entry = entries[i];
        GuardOnce(entry.HasFailed, nullptr, [&] { entry.Overlay->DrawOverlay(); });
        if (i < entries.size() && entries[i].Overlay == entry.Overlay)
            entries[i] = entry;
    }
}

}
