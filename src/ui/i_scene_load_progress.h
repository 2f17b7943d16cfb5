#pragma once

namespace Lib::Scene
{

// A load of scenes, as the loading screen follows it.
class ISceneLoadProgress
{
public:
    virtual ~ISceneLoadProgress() = default;

    virtual bool IsDone() const = 0;

    // from 0 to 1
    virtual float Progress() const = 0;

    // Called in each frame in which the screen hides what is behind it.
    virtual void AllowSceneActivation() = 0;
};

}
