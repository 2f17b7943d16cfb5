/*
 * Reads and rounds the numbers of sheet cells, and keeps the ids of configs unique. Floats and
 * ints both go through ParseNumber, which works in double, so narrowing happens once and at the
 * end. The Read functions throw an ImportError for text that they can't read, where the Is
 * functions answer false.
 */
#include "tools/config_import/import_utils.h"

#include "core/basis/string_extension.h"
#include "engine/assets/content_list.h"
#include "engine/base/engine_log.h"
#include "engine/base/text.h"

#include <charconv>

namespace App::ConfigImport
{

using namespace Lib::Engine;

// In double, so that a number is rounded once.
static std::optional<double> ParseNumber(std::string_view text)
{
    text = Trim(text);
    // from_chars accepts no leading plus, so it is cut off. In "+-5" it stays, so that the text is
    // refused and not read as -5.
    if (text.starts_with('+') && !text.starts_with("+-"))
        text.remove_prefix(1);

    double number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // from_chars stops at the first character that doesn't fit, so "12abc" would pass as 12
    // without the check of the end. It also accepts "inf" and "nan", which isfinite refuses.
    bool isWhole = error == std::errc() && end == text.data() + text.size();
    return isWhole && std::isfinite(number) ? std::optional(number) : std::nullopt;
}

static std::optional<double> ParseShare(std::string_view text, bool strict)
{
    double divisor = 1;
    // Each percent sign divides by 100 again: "50%" is 0.5 and "50%%" is 0.005.
    for (; text.ends_with('%'); text.remove_suffix(1))
        divisor *= 100;
    // A bare "%" is 0 even when strict. Strictness refuses only a text that was empty from the
    // start.
    if (text.empty() && (!strict || divisor > 1))
        return 0;

    auto number = ParseNumber(text);
    bool fits = number && std::abs(*number / divisor) <= std::numeric_limits<float>::max();
    return fits ? std::optional(*number / divisor) : std::nullopt;
}

float ImportUtils::ReadFloat(std::string_view text, bool strict)
{
    if (auto number = ParseShare(text, strict))
        return float(*number);
    throw ImportError("Can't read float: " + std::string(text));
}

std::int32_t ImportUtils::ReadInt(std::string_view text, bool strict)
{
    using Limits = std::numeric_limits<std::int32_t>;
    if (text.empty() && !strict)
        return 0;

    // The range is checked after rounding, so 2147483647.4 still fits. With the default rounding
    // mode 2.5 gives 2 and 3.5 gives 4.
    auto number = ParseNumber(text).transform([](double exact) { return std::nearbyint(exact); });
    if (!number || *number < Limits::min() || *number > Limits::max())
        throw ImportError("Can't read int: " + std::string(text));
    return std::int32_t(*number);
}

bool ImportUtils::IsFloat(std::string_view text)
{
    // For an empty text or one of percent signs alone, npos + 1 wraps to 0, and the empty rest is
    // no number.
    return ParseNumber(text.substr(0, text.find_last_not_of('%') + 1)).has_value();
}

bool ImportUtils::IsInt(std::string_view text) { return TryParseInt<std::int32_t>(Trim(text)).has_value(); }
bool ImportUtils::IsInt(float number) { return IsFloatEqual(number, std::nearbyint(number)); }

// 1.23456 becomes 1234.56, then 1235, then 1.235.
float ImportUtils::ToNiceFloat(float number) { return std::nearbyint(number * NICE_FLOAT) / NICE_FLOAT; }

float ImportUtils::ToNiceFloat(std::string_view text)
{
    // "12.3456%" is rounded to 12.346 first and becomes 0.12346, so a share keeps five decimals.
    return text.ends_with('%') ? ToNiceFloat(ReadFloat(text.substr(0, text.size() - 1))) / 100
                               : ToNiceFloat(ReadFloat(text));
}

std::int32_t ImportUtils::ToNiceInt(float number) { return ReadInt(ToText(number)); }

std::int16_t ImportUtils::ToNiceShort(std::int32_t number)
{
    if (number > MAX_SHORT)
        EngineLog::Error("Int truncated due to conversion to short");
    return std::int16_t(std::min(number, MAX_SHORT));
}

std::optional<float> ImportUtils::ToNiceFloatNullable(std::string_view text)
{
    return text.empty() ? std::nullopt : std::optional(ToNiceFloat(text));
}

std::optional<std::int32_t> ImportUtils::ToNiceIntNullable(std::string_view text)
{
    return text.empty() ? std::nullopt : std::optional(ToNiceInt(text));
}

std::optional<std::int16_t> ImportUtils::ToNiceShortNullable(std::string_view text)
{
    return text.empty() ? std::nullopt : std::optional(ToNiceShort(text));
}

std::string ImportUtils::CleanupString(std::string_view text)
{
    return Lib::Basis::ReplaceMulti(std::string(text), {{"ё", "е"}, {"Ё", "Е"}});
}

std::string ImportUtils::InContent(std::string_view fullPath)
{
    if (!fullPath.starts_with(ContentFile::IdPrefix))
        throw ImportError(Format("expected a path that begins with \"Assets/\", found \"{0}\"", fullPath));
    return std::string(fullPath.substr(ContentFile::IdPrefix.size()));
}

void IdPool::RegisterId(const std::string& id)
{
    if (!_ids.insert(id).second)
        throw ImportError("Duplicate Id: " + id);
}

void IdPool::SetMetaUid(std::string& metaUid, const std::string& id, bool allowChange)
{
    if (!allowChange && !metaUid.empty())
        return;
    // Registering comes first, so a duplicate throws before the config's id is overwritten. An id
    // that is kept returns above and doesn't enter the pool.
    RegisterId(id);
    metaUid = id;
}

}
