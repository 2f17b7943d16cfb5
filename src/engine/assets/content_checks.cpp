/*
 * Keeps two lists of named steps for the whole process, checks and bakes, and gives a running step
 * its view of the loaded objects. A ContentInspection collects object pointers from the store on
 * its first visit and walks the same list for later questions. Faults go the other way: the store
 * names the file and path of an object, and the receiver gets the finished ContentFault.
 */
#include "engine/assets/content_checks.h"

#include <algorithm>

namespace Lib::Engine
{

namespace
{

// Tests register types, and with them these steps, several times.
template <class Step>
void AddOnce(std::vector<ContentChecks::Named<Step>>& steps, std::string_view name, Step step)
{
    if (std::ranges::find(steps, name, &ContentChecks::Named<Step>::Name) == steps.end())
        steps.push_back({std::string(name), std::move(step)});
}

std::vector<ContentChecks::Named<ContentChecks::Check>>& AllChecks()
{
    // The vector is never deleted, so steps can be added during static initialisation and no
    // destructor runs at exit while something still refers to it.
    static auto& checks = *new std::vector<ContentChecks::Named<ContentChecks::Check>>;
    return checks;
}

std::vector<ContentChecks::Named<ContentChecks::Bake>>& AllBakes()
{
    static auto& bakes = *new std::vector<ContentChecks::Named<ContentChecks::Bake>>;
    return bakes;
}

}

void ContentChecks::Add(std::string_view name, Check check) { AddOnce(AllChecks(), name, std::move(check)); }
void ContentChecks::AddBake(std::string_view name, Bake bake) { AddOnce(AllBakes(), name, std::move(bake)); }
const std::vector<ContentChecks::Named<ContentChecks::Check>>& ContentChecks::Checks() { return AllChecks(); }
const std::vector<ContentChecks::Named<ContentChecks::Bake>>& ContentChecks::Bakes() { return AllBakes(); }

void ContentInspection::VisitObjects(const std::function<void(Object&)>& visit)
{
    // The list is not refreshed: objects loaded after a visit that found some are not seen by this
    // inspection, and collected ones must stay alive in the store.
    if (_objects.empty())
        for (auto& file : _store.Files().Files())
            if (auto* loaded = _store.Find(file.Address))
                loaded->VisitObjects([&](Object& object) { _objects.push_back(&object); });
    for (auto* object : _objects)
        visit(*object);
}

void ContentInspection::ReportObject(const Object& object, std::string_view member, std::string expected,
                                     std::string found)
{
    auto place = _store.PlaceOf(object);
    // Place "Offerings[0]" with member "Amount" gives "Offerings[0].Amount"; an object without a
    // path of its own gives just "Amount".
    if (!member.empty())
        place.Path += (place.Path.empty() ? "" : ".") + std::string(member);
    _faults({place.File, place.Path, std::move(expected), std::move(found)});
}

}
