/*
 * Ties an asset's load to the life of a scene object: a fiber loads it at the start, and
 * destruction releases it. The template holds this whole flow, while the two classes at the end
 * fix the ticket and event types for sprites and video clips.
 */
#pragma once

#include "core/logging/debug_logger.h"
#include "engine/assets/asset_ticket.h"
#include "engine/base/error_message.h"
#include "engine/scene/scene_behaviour.h"
#include "engine_support/scene/engine_events.h"

namespace Lib::Engine::Assets
{

using AssetTicketSprite = AssetTicketOf<Sprite>;
using AssetTicketVideoClip = AssetTicketOf<VideoClip>;

// Loads one asset when it starts, hands it to an event, and keeps it until it is destroyed.
template <class TRef, class TEvt>
class ALoadFromLodestore : public SceneBehaviour
{
public:
    TRef AssetRef;
    TEvt OnLoaded;
    AuthoredEvent OnReleased;

private:
    void OnStarted() override { StartFiber(*this, Load()); }

    void OnDestroyed() override
    {
        // Without a load there is nothing to give back, and OnReleased stays silent.
        if (!AssetRef.HasLoad())
            return;
        // Listeners are told first, so that they can let go of the asset before it is released.
        OnReleased.Invoke();
        AssetRef.Release();
    }

    Fiber Load()
    {
        if (!AssetRef.HasKey())
        {
            Logging::DebugLogger::LogError("AssetRef is not valid !");
            co_return;
        }

        const auto load = AssetRef.Load();
        // A failure is logged and not passed to listeners: OnLoaded comes with a result or not at
        // all.
        co_await load;
        if (load.HasSucceeded())
            OnLoaded.Invoke(load.Result());
        else
            Logging::DebugLogger::LogError("Failed to load asset: " + MessageOf(load.Error()));
    }
};

class LoadSpriteFromLodestore : public ALoadFromLodestore<AssetTicketSprite, Events::EngineEventSprite>
{
public:
    static void Describe(TypeBuilder<LoadSpriteFromLodestore>& type);
};

class LoadVideoClipFromLodestore : public ALoadFromLodestore<AssetTicketVideoClip, Events::EngineEventVideoClip>
{
public:
    static void Describe(TypeBuilder<LoadVideoClipFromLodestore>& type);
};

}
