/*
 * Stands between the content step and the build's folder and gathers files into packs. Each path
 * has a place: PackOf picks the pack by the catalogue's rules, PlaceOf puts a pack's files into
 * the cache, and PathAt leads back from place to path. The constructor first moves files whose
 * rule has changed, so that later reads and writes find them. Finish comes last: it derives
 * dependencies from the loaded assets, writes the packs and then their list, and deletes packs
 * that the run didn't write. Faults gather in one list and don't stop the run.
 */
#include "engine/assets/pack_writer.h"

#include "engine/assets/asset_store.h"
#include "engine/assets/digest.h"
#include "engine/assets/json.h"
#include "engine/assets/value_writer.h"
#include "engine/base/error.h"

#include <algorithm>
#include <fmt/format.h>

namespace Lib::Engine
{

namespace
{

constexpr std::string_view waiting = "Cache/Packed/";
constexpr std::string_view waitingEnding = ".kept";

// the path by which the content step knows a file of the build
std::string PathAt(const std::string& place)
{
    // A place outside the waiting area is its own path. "Cache/Packed/A.asset.kept" has 25
    // characters, less 13 in front and 5 behind, which leaves the 7 of "A.asset".
    if (!place.starts_with(waiting) || !place.ends_with(waitingEnding))
        return place;
    return place.substr(waiting.size(), place.size() - waiting.size() - waitingEnding.size());
}

}

PackWriter::PackWriter(const IContentFolder& source, IContentFolder& build, PackForm form)
    : _build(build),
      _form(form),
      _rules(ReadCatalogueRules(source, [](auto&) {})) // the content step reports their faults
{
    for (auto& description : ReadPackDescriptions(source, [this](auto& fault) { Report(fault); }))
    {
        // it becomes a part of paths, on players' devices too
        if (description.Options.Name.find_first_of("/\\") != std::string::npos)
        {
            Report({std::string(PackListFile), "", "a name without a path separator", description.Options.Name});
            continue;
        }
        // The stated dependencies become the limit, and the description's own list starts empty,
        // to be filled with those that are really found.
        auto allowed = std::exchange(description.Dependencies, {});
        _packs.push_back({std::move(description), std::move(allowed)});
    }
    // Must come after the loop, because PlaceOf needs both the rules and the packs.
    MoveWhatChangedSides();
}

// so that a changed rule costs no bakes
void PackWriter::MoveWhatChangedSides()
{
    std::vector<std::string> places;
    try
    {
        places = _build.List();
    }
    catch (const IoError&)
    {} // a first build has no folder yet

    for (auto& place : places)
        if (const auto path = PathAt(place); PlaceOf(path) != place)
        {
            // Write looks up the new place itself, in or out of the cache. The old one goes only
            // afterwards, so a failed write loses nothing.
            Write(path, _build.Read(place));
            _build.Delete(place);
        }
}

void PackWriter::Report(const ContentFault& fault)
{
    // Several references can lead to the same text, which is kept once.
    if (!std::ranges::count(_faults, fault.Text()))
        _faults.push_back(fault.Text());
}

PackWriter::Pack* PackWriter::Find(const std::string& name)
{
    // The pointer stays valid after construction, since nothing adds to the packs later.
    auto found = std::ranges::find_if(_packs, [&](auto& pack) { return pack.Description.Options.Name == name; });
    return found != _packs.end() ? &*found : nullptr;
}

const PackWriter::Pack* PackWriter::PackOf(std::string_view path) const
{
    // lists, packs, the step's own memory, and files that somebody is writing
    if (path.ends_with(".json") || path.ends_with(".part") || path.starts_with(PackFolder) ||
        path.starts_with(CacheFolder))
        return nullptr;
    // The last rule that covers the path and names a bundle wins. If that bundle has no
    // description the file stays open; earlier rules aren't tried.
    for (auto rule = _rules.rbegin(); rule != _rules.rend(); ++rule)
        if (!rule->Bundle.empty() && rule->Covers(path))
            return const_cast<PackWriter*>(this)->Find(rule->Bundle);
    return nullptr;
}

std::string PackWriter::PlaceOf(const std::string& path) const
{
    return PackOf(path) ? fmt::format("{}{}{}", waiting, path, waitingEnding) : path;
}

std::vector<std::string> PackWriter::List() const
{
    std::vector<std::string> paths;
    // A file counts only where the present rules put it, and finished packs are left out.
    for (auto& place : _build.List())
        if (auto path = PathAt(place); PlaceOf(path) == place && !place.starts_with(PackFolder))
            paths.push_back(std::move(path));
    // Places sort differently from paths: a waiting "UI/" file lies under "Cache/".
    std::ranges::sort(paths);
    return paths;
}

// Direct references come first, then the rounds carry them on: if A needs B and B needs C, A gains
// C. One round less than there are packs suffices even for a chain through all of them. Find can't
// answer none there, since AddDependency adds only names of known packs. The names are copied
// because Add may lengthen the list being walked.
void PackWriter::FindDependencies(const AssetStore& store)
{
    for (auto& file : store.Files().Files())
    {
        auto* loaded = store.Find(file.Address);
        if (!loaded)
            continue;
        // A copy, so that adding the references' addresses leaves the loaded file as it was.
        auto addresses = loaded->Templates;
        for (auto* reference : loaded->References)
            addresses.push_back(reference->File.Address);
        for (auto& address : addresses)
            if (auto* target = store.Files().Find(address))
                AddDependency(file, *target);
    }

    // those of a dependency are needed too
    for (std::size_t round = 1; round < _packs.size(); ++round)
        for (auto& pack : _packs)
            for (auto& name : std::vector(pack.Description.Dependencies))
                for (auto& further : Find(name)->Description.Dependencies)
                    Add(pack, further);
}

void PackWriter::AddDependency(const ContentFile& file, const ContentFile& target)
{
    auto* own = Find(file.Bundle);
    auto* other = Find(target.Bundle);
    // A target that is open or in the same pack needs no dependency.
    if (!other || other == own)
        return;

    const auto found = target.Address + " in " + target.Bundle;
    // A pack that states nothing may gain any dependency. One that states only "Base" gets a fault
    // for a reference into "Wear", and "Wear" isn't added.
    if (!own)
        Report({file.Path(), "", "references to files outside of packs only", found});
    else if (!own->Allowed.empty() && !std::ranges::count(own->Allowed, target.Bundle))
        Report({file.Path(), "", "a ticket, since the pack " + file.Bundle + " must load without that one", found});
    else
        Add(*own, target.Bundle);
}

void PackWriter::Add(Pack& pack, const std::string& dependency)
{
    auto& names = pack.Description.Dependencies;
    // Packs that need each other would otherwise reach themselves through the rounds.
    if (dependency != pack.Description.Options.Name && !std::ranges::count(names, dependency))
        names.push_back(dependency);
}

// Answers its path.
std::string PackWriter::WritePackFile(Pack& pack, const std::vector<std::string>& paths)
{
    PackFiles files;
    for (auto& path : paths)
        if (PackOf(path) == &pack)
            files[path] = Read(path);

    auto& options = pack.Description.Options;
    // The hash is taken from the open form even when the compressed one is written, so the pack's
    // name doesn't depend on the form. The size below is that of the bytes really written.
    auto bytes = WritePack(files, PackForm::Open);
    options.Hash = DigestOf(bytes).substr(0, 32);
    options.Crc = PackChecksum(files);
    if (_form != PackForm::Open)
        bytes = WritePack(files, _form);
    options.Size = std::ssize(bytes);

    const auto name = options.Name + "_" + options.Hash + ".pack";
    // This appends, so Finish may run only once for a writer.
    pack.Description.Id += name;
    // Keeps the list's text independent of the order in which references were found.
    std::ranges::sort(pack.Description.Dependencies);
    _build.Write(std::string(PackFolder) + name, bytes);
    return std::string(PackFolder) + name;
}

std::vector<std::string> PackWriter::Finish(const AssetStore& store)
{
    FindDependencies(store);
    const auto paths = List();
    std::vector<std::string> written;
    std::vector<PackDescription> descriptions;
    for (auto& pack : _packs)
    {
        // Fills in hash, checksum, size and Id, so the description is copied only afterwards.
        written.push_back(WritePackFile(pack, paths));
        descriptions.push_back(pack.Description);
    }
    ValueWriter writer(Defaults::LeaveOut);
    _build.Write(PackListFile, WriteJson(writer.Write(&descriptions, *TypePointer<std::vector<PackDescription>>),
                                         JsonLayout::Readable));

    // Old packs go after the new list is written, so that no list in the build names a pack
    // already deleted.
    for (auto& place : _build.List())
        if (place.starts_with(PackFolder) && place.ends_with(".pack") && !std::ranges::count(written, place))
            _build.Delete(place);
    return _faults;
}

}
