/*
 * Wraps a system's update in a FastProfiler sample, while the subclass supplies the tag and the
 * work.
 */
#pragma once

#include "engine/ecs/system.h"
#include "engine_support/profiling/fast_profiler.h"

namespace App::Client::Battle::Graphics::Profiling
{

// A system whose updates are timed.
class ProfiledComponentSystem : public Lib::Engine::ECS::System
{
protected:
    // The sample keeps a view, so these characters must outlive ProfiledUpdate.
    virtual std::string_view Tag() const = 0;
    virtual void ProfiledUpdate() = 0;

    void OnUpdate() final
    {
        FastProfiler::Sample sample(Tag());
        ProfiledUpdate();
    }
};

}
