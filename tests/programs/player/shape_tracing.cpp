#include "tests/programs/player/shape_tracing.h"

#include "battle/foundation/components/client_components.h"
#include "engine/ecs/world.h"
#include "engine/render/camera.h"
#include "tests/programs/player/stage_directions.h"
#include "tests/support/rehearsal/stage.h"

namespace Walks
{

using namespace Lib::Engine;

void ShapeTracing::Watch() { _shapes.Watch(OpenStage().Entities()); }

void ShapeTracing::NoteMoment()
{
    using Mechanic::Battle::Impl::Client::Component::SmoothDelayedServerTime;
    auto& client = ECS::World::Default()->EntityManager();
    auto& camera = *Camera::Main();
    _moments.push_back(
        {client.GetSingleton<SmoothDelayedServerTime>().Value, camera.ProjectionMatrix() * camera.ViewMatrix()});
}

std::vector<Rehearsal::TrueShapes::Line> ShapeTracing::LinesOn(int picture, Vector2 size) const
{
    auto& moment = _moments[picture];
    auto place = [&](Vector2 onGround) {
        const auto seen = moment.ToPicture * Vector4(onGround.x, 0, onGround.y, 1);
        return (Vector2(seen) / seen.w + 1.f) / 2.f * size;
    };
    auto lines = _shapes.At(moment.ServerTime);
    for (auto& line : lines)
        line = {place(line.From), place(line.To)};
    return lines;
}

}
