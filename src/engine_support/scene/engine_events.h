#pragma once

#include "engine/assets/authored_event.h"
#include "engine/render/sprite.h"
#include "engine/render/video_clip.h"

namespace Lib::Engine::Events
{

// Events whose calls are written in a file and get one object. The operations called take a Ref to it.

class EngineEventSprite : public AuthoredEvent
{
public:
    void Invoke(Ref<Sprite> sprite) const { AuthoredEvent::Invoke(Value::Of(sprite)); }

    static void Describe(TypeBuilder<EngineEventSprite>& type);
};

class EngineEventVideoClip : public AuthoredEvent
{
public:
    void Invoke(Ref<VideoClip> clip) const { AuthoredEvent::Invoke(Value::Of(clip)); }

    static void Describe(TypeBuilder<EngineEventVideoClip>& type);
};

}
