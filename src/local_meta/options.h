#pragma once

#include "core/basis/semantic_version.h"

#include <cstdint>
#include <filesystem>
#include <optional>
#include <span>
#include <string>

namespace App::LocalMeta
{

struct Options
{
    std::uint16_t Port = 3000; // 0: a free one
    std::string Listen = "127.0.0.1";
    std::filesystem::path Database; // empty: the usual one, in the data folder
    std::filesystem::path Fixture;
    std::optional<std::uint64_t> Seed;
    double MatchWait = 3; // seconds
    double Patience = 30; // seconds without a battle server, after which the queue drops a player
    std::optional<Lib::Basis::SemanticVersion> MinVersion;
    bool IsTesting = false;
    std::string ServerToken; // Of battle servers; never log it. Empty admits none.

    // The words behind the program's name, and the environment. A wrong one is an ArgumentError.
    static Options Read(std::span<const char* const> words);
};

// "1.2.3", with or without a "v"
std::optional<Lib::Basis::SemanticVersion> TryParseVersion(std::string_view text);

}
