/*
 * Parses a date by trying a fixed list of formats in order; the first that fits decides the
 * result.
 */
#include "core/basis/rfc3339_date_time.h"

#include "engine/base/error.h"

namespace Lib::Basis
{

using namespace Engine;

namespace
{

// Offsets are accepted only by the two formats ending in K, so three decimals with "+02:00" match
// none.
constexpr std::string_view FORMATS[] = {
    "yyyy-MM-ddTHH:mm:ssK",       "yyyy-MM-ddTHH:mm:ss.ffK",     "yyyy-MM-ddTHH:mm:ssZ",
    "yyyy-MM-ddTHH:mm:ss.ffZ",    "yyyy-MM-ddTHH:mm:ss.fffZ",    "yyyy-MM-ddTHH:mm:ss.ffffZ",
    "yyyy-MM-ddTHH:mm:ss.fffffZ", "yyyy-MM-ddTHH:mm:ss.ffffffZ",
};

}

DateTimeOffset RFC3339DateTime::Parse(std::string_view formattedDateTime)
{
    for (auto format : FORMATS)
        if (auto value = DateTimeOffset::TryParse(formattedDateTime, format))
            return *value;
    throw ArgumentError("Value is not in proper RFC3339 format", "formattedDateTime");
}

}
