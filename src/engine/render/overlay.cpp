#include "engine/render/overlay.h"

#include "engine/device/screen.h"
#include "engine/render/draw_now.h"
#include "engine/render/frame/draw_place.h"
#include "engine/render/frame/guard_once.h"
#include "engine/render/frame/kept_texture.h"
#include "engine/render/frame/profiling.h"
#include "engine/render/gl/surface.h"

#include <glm/ext/matrix_clip_space.hpp>

#include <algorithm>
#include <tuple>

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

bool haveEntriesChanged = false;

void ForEach(const auto& call)
{
    // an overlay may add or remove overlays
    auto& entries = Entries();
    for (std::size_t i = 0; i < entries.size(); ++i)
    {
        auto entry = entries[i];
        GuardOnce(entry.HasFailed, nullptr, [&] { call(*entry.Overlay); });
        if (i < entries.size() && entries[i].Overlay == entry.Overlay)
            entries[i] = entry;
    }
}

void DrawPart(const Rect& part)
{
    // depth is of no account here, so nothing is cut off by it
    constexpr float depthRange = 1e6f;

    ForEach([&](IOverlay& overlay) {
        DrawNow::SetActiveTarget(nullptr);
        DrawNow::SetScissor(ChangedParts::AreaOf(part));
        DrawNow::SetMatrices(Matrix4(1),
                             glm::orthoLH_NO(0.f, Screen::Width, 0.f, Screen::Height, -depthRange, depthRange));
        DrawNow::Clear(true, false);
        overlay.DrawOverlay(part);
    });
}

// The screen of the last frame, as long as the backdrop stays.
class KeptScreen
{
public:
    void Forget()
    {
        _form.reset();
        _picture.SizedIf(false, 0, 0);
    }

    void Draw(const Backdrop& backdrop, ChangedParts& changes)
    {
        auto* screen = ScreenSurface();
        if (!screen)
            return;
        auto& picture = _picture.Sized(screen->Width(), screen->Height());
        const std::tuple form(screen->Width(), screen->Height(), backdrop.Picture);
        if (std::exchange(_form, form) != form)
            changes.AddScreen();

        const KeptDrawPlace kept;
        DrawPlace place;
        place.Picture = &picture;
        place.Install();
        for (auto& part : changes.All())
        {
            if (backdrop.Picture)
                backdrop.Picture->CopyColorsTo(*picture.OnDevice(), ChangedParts::AreaOf(part));
            DrawPart(part);
        }
        picture.OnDevice()->CopyColorsTo(*screen);
    }

private:
    KeptTexture _picture{"Screen With Overlays", 24};
    std::optional<std::tuple<int, int, Gl::Surface*>> _form;
};

}

void Overlays::Add(IOverlay& overlay)
{
    Remove(overlay);
    Entries().push_back({&overlay});
    haveEntriesChanged = true;
}

void Overlays::Remove(IOverlay& overlay)
{
    if (std::erase_if(Entries(), [&](const Entry& entry) { return entry.Overlay == &overlay; }) > 0)
        haveEntriesChanged = true;
}

bool Overlays::CoverScreen()
{
    return std::ranges::any_of(Entries(), [](const Entry& entry) { return entry.Overlay->CoversScreen(); });
}

void Overlays::Draw(const CamerasPicture& behind)
{
    auto& backdrop = behind.Still;
    static ChangedParts changes;
    static KeptScreen kept;
    changes.Clear();
    ForEach([](IOverlay& overlay) { overlay.FindChanges(changes); });
    if (std::exchange(haveEntriesChanged, false))
        changes.AddScreen();

    // what changes as a whole, frame after frame, isn't worth keeping
    static bool allChanges = false;
    const bool didBefore = std::exchange(allChanges, changes.CoverScreen());
    if (backdrop && (backdrop->Picture || !didBefore || !allChanges))
    {
        changes.Add(backdrop->Changed);
        return kept.Draw(*backdrop, changes);
    }
    kept.Forget();

    const KeptDrawPlace place;
    DrawPlace::Current().Picture = behind.Unshown;
    DrawPart({0, 0, Screen::Width, Screen::Height});
    if (!behind.Unshown)
        return;
    const Profiling::Scope row("To the screen");
    behind.Unshown->OnDevice()->CopyColorsTo(*ScreenSurface());
}

}
