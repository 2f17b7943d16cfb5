#include "engine/assets/pack_writer.h"

#include "engine/assets/asset_store.h"
#include "engine/assets/json.h"
#include "engine/assets/value_writer.h"

#include <algorithm>
#include <fmt/format.h>
#include <openssl/sha.h>

namespace Lib::Engine
{

static constexpr std::string_view packFolder = "Packs/";

// the first 32 digits of the SHA-256 of the open form
static std::string VersionOf(const PackFiles& files)
{
    const auto bytes = WritePack(files, PackForm::Open);
    unsigned char digest[SHA256_DIGEST_LENGTH];
    SHA256(reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size(), digest);
    return fmt::format("{:02x}", fmt::join(digest, digest + 16, ""));
}

PackWriter::PackWriter(const IContentFolder& source, FaultReceiver faults) : _faults(std::move(faults))
{
    for (auto& description : ReadPackDescriptions(source, _faults))
    {
        // it becomes a part of paths, on players' devices too
        if (description.Options.Name.find_first_of("/\\") != std::string::npos)
        {
            _faults({std::string(PackListFile), "", "a name without a path separator", description.Options.Name});
            continue;
        }
        description.Dependencies.clear();
        _packs.push_back({std::move(description), {}});
    }
}

PackWriter::Pack* PackWriter::Find(const std::string& name)
{
    auto found = std::ranges::find_if(_packs, [&](auto& pack) { return pack.Description.Options.Name == name; });
    return found != _packs.end() ? &*found : nullptr;
}

bool PackWriter::Take(const ContentFile& file, const std::string& text)
{
    auto* pack = Find(file.Bundle);
    if (pack)
        pack->Files[file.Path()] = text;
    return pack != nullptr;
}

void PackWriter::FindDependencies(const AssetStore& store)
{
    for (auto& file : store.Files().Files())
    {
        auto* loaded = store.Find(file.Address);
        if (!loaded)
            continue;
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
    if (!other || other == own)
        return;
    if (own)
        Add(*own, target.Bundle);
    else
        _faults(
            {file.Path(), "", "references to files outside of packs only", target.Address + " in " + target.Bundle});
}

void PackWriter::Add(Pack& pack, const std::string& dependency)
{
    auto& names = pack.Description.Dependencies;
    if (dependency != pack.Description.Options.Name && std::ranges::find(names, dependency) == names.end())
        names.push_back(dependency);
}

std::map<std::string, std::string> PackWriter::Write(const AssetStore& store)
{
    std::map<std::string, std::string> written;
    if (_packs.empty())
        return written;

    FindDependencies(store);
    std::vector<PackDescription> descriptions;
    for (auto& [description, files] : _packs)
    {
        auto& options = description.Options;
        auto bytes = WritePack(files, PackForm::Compressed);
        options.Crc = PackChecksum(files);
        options.Hash = VersionOf(files);
        options.Size = static_cast<std::int64_t>(bytes.size());
        const auto name = options.Name + "_" + options.Hash + ".pack";
        description.Id += name;
        std::ranges::sort(description.Dependencies);
        written[std::string(packFolder) + name] = std::move(bytes);
        descriptions.push_back(description);
    }
    ValueWriter writer(Defaults::LeaveOut);
    written[PackListFile] =
        WriteJson(writer.Write(&descriptions, *TypePointer<std::vector<PackDescription>>), JsonLayout::Readable);
    return written;
}

bool PackWriter::IsOurs(std::string_view path)
{
    return path == PackListFile || (path.starts_with(packFolder) && path.ends_with(".pack"));
}

}
