#include "local_meta/options.h"

#include "engine/base/switches.h"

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

Options Options::Read(std::span<const char* const> words)
{
    Options options;
    const auto readVersion = [&](auto& text) {
        options.MinVersion = TryParseVersion(text);
        if (!options.MinVersion)
            throw FormatError("a version such as 1.2.3");
    };
    ReadSwitches(words, {
                            {"--testing", options.IsTesting},
                            {"--port", options.Port},
                            {"--listen", options.Listen},
                            {"--database", options.Database},
                            {"--fixture", options.Fixture},
                            {"--seed", options.Seed},
                            {"--matchWait", options.MatchWait},
                            {"--patience", options.Patience},
                            {"--minVersion", readVersion},
                        });
    if (auto* token = std::getenv("BATTLE_SERVER_AUTH_TOKEN"))
        options.ServerToken = token;
    return options;
}

}
