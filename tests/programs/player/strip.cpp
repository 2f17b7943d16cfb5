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
            if (glm::clamp(seen, Vector2(0), ScreenSize()) != seen)
                return;
            for (auto corner : {Vector3(-3, 0, -2.5f), Vector3(3, 0, -2.5f), Vector3(0, 3, 1.5f)})
            {
                const Vector2 point = camera->WorldToScreenPoint(feet + corner);
                _lower = glm::min(_lower, point);
                _upper = glm::max(_upper, point);
            }
        });
    }

    // the whole screen while nobody is in it
    PixelArea Area() const
    {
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
        moment.Cut = Cut().Area();
        kept.Add(std::move(moment));
    };
}

Action WriteKept(Words& words)
{
    return [name = words.Name()](Player& player) {
        if (kept.Count() == 0)
            Fail("no picture is kept");
        Files::WriteWhole(player.OutFile(name + ".png"), WritePng(std::exchange(kept, {}).ToPicture()));
    };
}

Action Strip(Words& words)
{
    auto name = words.Name();
    const auto count = TruncTo<int>(words.Number("the number of moments", 1, 48));
    const double seconds = words.Number("seconds", 0, 600);

    return [name, count, seconds, isWhole = words.Take("whole")](Player& player) {
        Cut cut;
        std::vector<Gallery::Sheet::Cell> moments;
        const double start = player.Time.Now();
        for (int moment = 0; moment < count; ++moment)
        {
            if (moment > 0)
                player.Wait(start + seconds * moment / (count - 1) - player.Time.Now());
            if (!isWhole)
                cut.TakeIn();
            moments.push_back(Photograph(fmt::format("{:.2f} s", player.Time.Now() - start)));
        }

        Gallery::Sheet sheet;
        for (auto& moment : moments)
        {
            moment.Cut = cut.Area();
            sheet.Add(std::move(moment));
        }
        Files::WriteWhole(player.OutFile(name + ".png"), WritePng(sheet.ToPicture()));
    };
}

}
