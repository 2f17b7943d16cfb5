#include "local_meta/options.h"

#include "engine/base/error.h"
#include "engine/base/text.h"

#include <cstdlib>

namespace App::LocalMeta
{

using namespace Lib::Engine;
using Lib::Basis::SemanticVersion;

std::optional<SemanticVersion> TryParseVersion(std::string_view text)
{
    try
    {
        return SemanticVersion::FromBuildTag((text.starts_with('v') ? "" : "v") + std::string(text));
    }
    catch (const Error&)
    {
        return {};
    }
}

template <class T>
static T Understood(std::optional<T> value, const std::string& option)
{
    if (!value)
        throw ArgumentError(option + " can't have that value.");
    return *value;
}

Options Options::Read(std::span<const char* const> words)
{
    Options options;
    for (std::size_t i = 0; i < words.size(); ++i)
    {
        const std::string option = words[i];
        auto value = [&] { return ++i < words.size() ? words[i] : throw ArgumentError(option + " needs a value."); };

        if (option == "--testing")
            options.IsTesting = true;
        else if (option == "--port")
            options.Port = Understood(TryParseInt<std::uint16_t>(value()), option);
        else if (option == "--listen")
            options.Listen = value();
        else if (option == "--database")
            options.Database = value();
        else if (option == "--fixture")
            options.Fixture = value();
        else if (option == "--seed")
            options.Seed = Understood(TryParseInt<std::uint64_t>(value()), option);
        else if (option == "--matchWait")
            options.MatchWait = Understood(TryParseFloat<double>(value()), option);
        else if (option == "--patience")
            options.Patience = Understood(TryParseFloat<double>(value()), option);
        else if (option == "--minVersion")
            options.MinVersion = Understood(TryParseVersion(value()), option);
        else
            throw ArgumentError("There is no option " + option + ".");
    }
    if (auto* token = std::getenv("BATTLE_SERVER_AUTH_TOKEN"))
        options.ServerToken = token;
    return options;
}

}
