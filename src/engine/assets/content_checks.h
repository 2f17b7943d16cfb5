#pragma once

#include "engine/assets/asset_store.h"
#include "engine/base/format.h"

#include <functional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace Lib::Engine
{

// All loaded content, for one bake or all checks of the content step.
class ContentInspection
{
public:
    ContentInspection(AssetStore& store, FaultReceiver faults) : _store(store), _faults(std::move(faults)) {}

    AssetStore& Store() { return _store; }

    // All assets and components of a class or interface, nested assets included, in order of internal ids.
    template <class T>
    void ForEach(const std::function<void(T&)>& visit)
    {
        VisitObjects([&](Object& object) {
            if (auto* wanted = dynamic_cast<T*>(&object))
                visit(*wanted);
        });
    }

    // `member` is the path to what is wrong, or empty for the whole object.
    template <class T>
    void Report(const T& object, std::string_view member, std::string expected, std::string found)
    {
        ReportObject(dynamic_cast<const Object&>(object), member, std::move(expected), std::move(found));
    }

    // both ends are allowed
    template <class T>
    void CheckRange(const Object& object, std::string_view member, T value, std::type_identity_t<T> least,
                    std::type_identity_t<T> most)
    {
        if (!(value >= least && value <= most))
            ReportObject(object, member, Format("{0} to {1}", least, most), Format("{0}", value));
    }

private:
    void VisitObjects(const std::function<void(Object&)>& visit);
    void ReportObject(const Object& object, std::string_view member, std::string expected, std::string found);

    AssetStore& _store;
    FaultReceiver _faults;
    std::vector<Object*> _objects; // from the first question on: to find them takes longer than most checks
};

// What subsystems do with the content when it is built. They add it where they register their types; the
// steps run in the order in which they were added, each name once.
struct ContentChecks
{
    using Check = std::function<void(ContentInspection& content)>;

    // Rules that the class of one object cannot know.
    static void Add(std::string_view name, Check check);

    // Slow calculations whose results are stored in the build; they run in the tool only, before the checks.
    using Bake = std::function<void(ContentInspection& content, IContentFolder& build)>;
    static void AddBake(std::string_view name, Bake bake);

    template <class Step>
    struct Named
    {
        std::string Name;
        Step Run;
    };
    static const std::vector<Named<Check>>& Checks();
    static const std::vector<Named<Bake>>& Bakes();
};

}
