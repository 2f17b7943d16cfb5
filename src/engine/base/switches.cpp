#include "engine/base/switches.h"

#include <algorithm>

namespace Lib::Engine
{

void ReadSwitches(std::span<const char* const> words, std::initializer_list<Switch> switches,
                  std::vector<std::string>* others)
{
    for (auto next = words.begin(); next != words.end(); ++next)
    {
        const std::string word = *next;
        const auto* known = std::ranges::find(switches, word, &Switch::Name);
        if (known == switches.end())
        {
            if (!others || word.starts_with('-'))
                throw ArgumentError("There is no switch " + word + ".");
            others->push_back(word);
        }
        else if (known->IsOn)
            *known->IsOn = true;
        else if (++next == words.end())
            throw ArgumentError(word + " needs a value.");
        else
            try
            {
                known->Read(*next);
            }
            catch (const FormatError& needed)
            {
                throw ArgumentError(fmt::format("{} takes {}, not \"{}\".", word, needed.Message(), *next));
            }
    }
}

}
