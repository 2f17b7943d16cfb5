#pragma once

#include "engine/assets/asset_ticket.h"
#include "engine/scene/copying.h"
#include "engine/scene/scenes.h"

namespace Lib::Engine
{

void ReportNoOriginal(const std::string& key, const PendingLoad<>& load);

// Names a template whose root has a component T, and gives copies of it.
template <class T>
class ComponentReference : public AssetTicket
{
public:
    using AssetTicket::AssetTicket;

    // A new copy of the whole template, answered by its T. It is destroyed when the load is released.
    PendingLoad<T> AcquireInstanceAsync()
    {
        const bool isStarted = !HasLoad();
        auto original = Load<SceneNode>();
        auto copy = Catalogue::Chain(original, [key = Key()](const PendingLoad<SceneNode>& loaded) {
            auto* node = loaded.Result();
            auto component = node ? node->FindComponent<T>() : nullptr;
            if (component)
                return Catalogue::Completed<T>(&Instantiate(*component));
            ReportNoOriginal(key, loaded);
            return Catalogue::Completed<T>(nullptr, loaded.Error());
        });
        copy.OnDestroyed([](const PendingLoad<T>& ended) {
            if (auto* component = ended.Result())
                Destroy(component->Node());
        });
        // the copy holds the template now
        if (isStarted)
            original.Release();
        return copy;
    }

    // whether it could name this one
    static bool ValidateAsset(const Object& object)
    {
        auto* node = dynamic_cast<const SceneNode*>(&object);
        return node && node->FindComponent<T>();
    }
};

template <class T>
inline constinit TypeInfo TypeData<ComponentReference<T>> = TicketType<ComponentReference<T>>;

}
