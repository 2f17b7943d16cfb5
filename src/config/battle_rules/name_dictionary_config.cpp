/*
 * Splits free text into words and puts random two-word names together from them.
 * RandomNameProvider merges the words of all dictionary assets once, then draws an adjective and a
 * noun from a stream that starts at a seed. The ResourceProvider must therefore have its
 * dictionaries before the first call of Instance().
 */
#include "config/battle_rules/name_dictionary_config.h"

#include "config/resources/resource_provider.h"
#include "engine/base/checked.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/describe/type_builder.h"

#include <algorithm>
#include <limits>
#include <optional>

namespace Mechanic::Battle::Impl::Shared::Configs
{

static std::vector<std::string> Words(std::string_view text)
{
    std::vector<std::string> words;
    while (true)
    {
        // When only separators are left, the search yields npos; the minimum cuts that down to the
        // rest of the text, which then becomes empty and ends the loop. So ", red  big," gives
        // "red" and "big", never an empty word.
        text.remove_prefix(std::min(text.find_first_not_of(NameDictionaryConfig::SEPARATORS), text.size()));
        if (text.empty())
            return words;
        auto word = text.substr(0, text.find_first_of(NameDictionaryConfig::SEPARATORS));
        words.emplace_back(word);
        text.remove_prefix(word.size());
    }
}

std::vector<std::string> NameDictionaryConfig::GetAdjectives() const { return Words(Adjectives); }
std::vector<std::string> NameDictionaryConfig::GetNouns() const { return Words(Nouns); }

void NameDictionaryConfig::Describe(Lib::Engine::TypeBuilder<NameDictionaryConfig>& type)
{
    type.Define<Lib::Engine::Asset>({
        FIELD(Adjectives),
        FIELD(Nouns),
    });
}

static std::optional<RandomNameProvider> instance;

const RandomNameProvider& RandomNameProvider::Instance()
{
    // The constructor is private, so the object is made here and moved in; the optional couldn't
    // build it in place.
    if (!instance)
        instance = RandomNameProvider();
    return *instance;
}

// Drops the merged words, so that the next Instance() reads the dictionaries again. References
// handed out earlier must not be used after this.
void RandomNameProvider::StaticInit() { instance.reset(); }

RandomNameProvider::RandomNameProvider()
{
    // Duplicates stay in, so a word listed twice is drawn twice as often. A seed picks by
    // position, so adding, removing or reordering words changes the names that seeds give.
    for (auto* dictionary : Lib::Engine::Resources::ResourceProvider::Instance().Resources<NameDictionaryConfig>())
    {
        std::ranges::move(dictionary->GetNouns(), std::back_inserter(_nounsArray));
        std::ranges::move(dictionary->GetAdjectives(), std::back_inserter(_adjectivesArray));
    }
}

std::string RandomNameProvider::GetRandomName() const
{
    using Limits = std::numeric_limits<std::int32_t>;
    return GetRandomName(Lib::Engine::Random::Int(Limits::min(), Limits::max()));
}

std::string RandomNameProvider::GetRandomName(std::int32_t seed) const
{
    Lib::Engine::RandomStream random(seed);
    auto draw = [&](const std::vector<std::string>& words) {
        auto number = static_cast<std::size_t>(random.Next());
        // With 5 words, the number 12 picks index 2. The 1 keeps an empty list from a division by
        // zero and leaves the error to At.
        return Lib::Engine::ToTitleCase(Lib::Engine::At(words, number % std::max<std::size_t>(1, words.size())));
    };
    // Drawn in a statement of its own because both draws advance the same stream, and C++ doesn't
    // fix the order in which the operands of + are evaluated. In one expression, a seed could give
    // different names on different compilers.
    auto adjective = draw(_adjectivesArray);
    return adjective + " " + draw(_nounsArray);
}

}
