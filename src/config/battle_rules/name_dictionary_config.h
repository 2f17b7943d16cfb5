#pragma once

#include "engine/assets/asset.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// Words that names are made of, as free text.
class NameDictionaryConfig : public Lib::Engine::Asset
{
public:
    static constexpr std::string_view SEPARATORS = " \n\r\t,";

    std::string Adjectives;
    std::string Nouns;

    std::vector<std::string> GetAdjectives() const;
    std::vector<std::string> GetNouns() const;

    static void Describe(Lib::Engine::TypeBuilder<NameDictionaryConfig>& type);
};

// Names of two words. The dictionaries are read at the first use.
class RandomNameProvider
{
public:
    static const RandomNameProvider& Instance();
    static void StaticInit();

    std::string GetRandomName() const;
    // The same on every machine. Without words it is an IndexError.
    std::string GetRandomName(std::int32_t seed) const;

private:
    RandomNameProvider();

    std::vector<std::string> _adjectivesArray;
    std::vector<std::string> _nounsArray;
};

}
