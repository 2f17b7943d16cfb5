/*
 * Turns lines of a walk into actions that photograph the screen and write the pictures as PNG
 * sheets. The words are taken while the line is read; the returned action draws when its turn
 * comes. Keep gathers pictures in one file-wide sheet until WriteKept writes and empties it. Strip
 * gathers moments of its own over a span of time and gives all pictures of a sheet the same Cut,
 * so that they show the same part of the screen.
 */
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "client/battle/identities/identity_proxy.h"
#include "engine/base/files.h"
#include "engine/base/numbers.h"
#include "engine/device/screen.h"
#include "engine/ecs/world.h"
#include "engine/render/camera.h"
#include "engine/render/graphics.h"
#include "engine/scene/transform.h"
#include "tests/programs/gallery/sheet.h"
#include "tests/programs/player/battle_short_cuts.h"
#include "tests/programs/player/player.h"
#include "tests/programs/player/shape_tracing.h"
#include "tests/support/picture_checks.h"

#include <fmt/format.h>
#include <glm/common.hpp>

#include <cstring>

namespace Walks
{

using namespace Lib::Engine;

namespace
{

// The part of the screen in which the actors stand, with room for their blows. It only grows.
class Cut
{
public:
    void TakeIn()
    {
        using Mechanic::Battle::Impl::Client::IdentityProxy;
        using namespace Mechanic::Battle::Impl::Shared::Component;
        auto camera = Camera::Main();
        if (!camera || !ECS::World::Default())
            return;

        const ECS::Query actors = ECS::World::Default()
                                      ->EntityManager()
                                      .MakeQuery()
                                      .All<IdentityProxy>()
                                      .Any<Actor::ActorIdComponent, Inventory::PlayerClassComponent>();
        actors.ForEach([&](IdentityProxy& view) {
            const auto feet = view.GetTransform().Position();
            const Vector2 seen = camera->WorldToScreenPoint(feet);
            // Clamping changes a point outside the screen, so this drops actors whose feet are off
            // it. They would otherwise stretch the cut towards the edges.
            if (glm::clamp(seen, Vector2(0), ScreenSize()) != seen)
                return;
            for (auto corner : {Vector3(-3, 0, -2.5f), Vector3(3, 0, -2.5f), Vector3(0, 3, 1.5f)})
                TakeIn(camera->WorldToScreenPoint(feet + corner));
        });
    }

    void TakeIn(Vector2 pixel)
    {
        _lower = glm::min(_lower, pixel);
        _upper = glm::max(_upper, pixel);
    }

    // the whole screen while nobody is in it
    PixelArea Area() const
    {
        // Untouched bounds are the wrong way round, the largest float below and the lowest above,
        // which marks the cut as empty. Other bounds are clipped to the screen, since corners and
        // line ends may lie beyond it.
        const bool isEmpty = _lower.x > _upper.x;
        const auto lower = isEmpty ? Vector2(0) : glm::max(_lower, Vector2(0));
        const auto size = (isEmpty ? ScreenSize() : glm::min(_upper, ScreenSize())) - lower;
        return {TruncTo<int>(lower.x), TruncTo<int>(lower.y), TruncTo<int>(size.x), TruncTo<int>(size.y)};
    }

private:
    static Vector2 ScreenSize() { return {Screen::Width, Screen::Height}; }

    Vector2 _lower{std::numeric_limits<float>::max()};
    Vector2 _upper{std::numeric_limits<float>::lowest()};
};

void DrawLine(Gallery::Sheet::Cell& picture, Vector2 from, Vector2 to)
{
    constexpr Color32 ink{255, 0, 255, 255}; // nothing in the world has it
    const auto way = to - from;
    // There is at least one step, so a line without length doesn't divide by zero. From (0, 0) to
    // (3, 1) it takes 4 steps of 0.75 by 0.25, less than a pixel each, so no gap shows. The limit
    // bounds the work for ends far off the screen.
    const float steps = std::min(std::ceil(std::max(std::abs(way.x), std::abs(way.y))) + 1, 4096.f);
    for (float step = 0; step <= steps; ++step)
    {
        const Vector2 point = from + way * (step / steps);
        // Tested before truncation, as -0.5 would become 0 and leave ink on the edge.
        if (point.x >= 0 && point.y >= 0 && point.x < float(picture.Size.x) && point.y < float(picture.Size.y))
            picture.Pixels[TruncTo<int>(point.y) * picture.Size.x + TruncTo<int>(point.x)] = ink;
    }
}

Gallery::Sheet::Cell Photograph(std::string caption)
{
    DrawFrameNow();
    const auto picture = ScreenPicture();
    std::vector<Color32> pixels(picture.Pixels.size() / sizeof(Color32));
    std::memcpy(static_cast<void*>(pixels.data()), picture.Pixels.data(), picture.Pixels.size());
    return {{picture.Width, picture.Height}, std::move(pixels), {}, std::move(caption)};
}

}

static Gallery::Sheet kept;

Action Keep(Words& words)
{
    return [caption = words.Text()](Player&) {
        auto moment = Photograph(caption);
        // A cut that has taken in nothing stands for the whole screen.
        moment.Cut = Cut().Area();
        kept.Add(std::move(moment));
    };
}

Action WriteKept(Words& words)
{
    return [name = words.Name()](Player& player) {
        if (kept.Count() == 0)
            Fail("no picture is kept");
        // The exchange leaves an empty sheet behind, so the next picture kept starts a new one.
        Files::WriteWhole(player.OutFile(name + ".png"), WritePng(std::exchange(kept, {}).ToPicture()));
    };
}

static void WriteSheet(Player& player, const std::string& name, const std::vector<Gallery::Sheet::Cell>& moments,
                       const Cut& cut)
{
    Gallery::Sheet sheet;
    // Each moment is copied, since Strip may still draw on its own and write them again.
    for (auto moment : moments)
    {
        moment.Cut = cut.Area();
        sheet.Add(std::move(moment));
    }
    Files::WriteWhole(player.OutFile(name + ".png"), WritePng(sheet.ToPicture()));
}

Action Strip(Words& words)
{
    auto name = words.Name();
    const auto count = TruncTo<int>(words.Number("the number of moments", 1, 48));
    const double seconds = words.Number("seconds", 0, 600);
    const bool isWhole = words.Take("whole");

    // The capture takes "shapes" while the line is read, so that word has to stand behind "whole".
    return [=, showsShapes = words.Take("shapes")](Player& player) {
        Cut cut;
        std::vector<Gallery::Sheet::Cell> moments;
        ShapeTracing shapes;
        const double start = player.Time.Now();
        for (int moment = 0; moment < count; ++moment)
        {
            // The first moment comes at once, which also keeps a count of 1 from dividing by zero.
            // The others are spread evenly up to the end: 4 moments in 1.5 seconds are due at 0,
            // 0.5, 1 and 1.5.
            while (moment > 0 && player.Time.Now() < start + seconds * moment / (count - 1))
            {
                player.RunFrame();
                if (showsShapes)
                    shapes.Watch();
            }
            if (!isWhole)
                cut.TakeIn();
            moments.push_back(Photograph(fmt::format("{:.2f} s", player.Time.Now() - start)));
            if (showsShapes)
                shapes.NoteMoment();
        }

        // Has to be written before the lines are drawn, because DrawLine paints into the moments
        // themselves.
        WriteSheet(player, name, moments, cut);
        if (!showsShapes)
            return;

        // what has begun by now may still grow
        constexpr double untilAllIsSeen = 0.6;
        for (const double end = player.Time.Now() + untilAllIsSeen; player.Time.Now() < end; shapes.Watch())
            player.RunFrame();
        for (int moment = 0; moment < count; ++moment)
            for (auto& line : shapes.LinesOn(moment, moments[moment].Size))
            {
                cut.TakeIn(line.From);
                cut.TakeIn(line.To);
                DrawLine(moments[moment], line.From, line.To);
            }
        WriteSheet(player, name + "_shapes", moments, cut);
    };
}

}
