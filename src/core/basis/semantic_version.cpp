/*
 * Checks a build tag completely before converting its parts, and turns the resulting version into
 * a store code or text. The tag is cut from its end towards its start, and the pieces are then
 * tested by small predicates that build on ConsistsOf.
 */
#include "core/basis/semantic_version.h"

#include "engine/base/error.h"
#include "engine/base/format.h"
#include "engine/base/text.h"

#include <algorithm>
#include <optional>

namespace Lib::Basis
{

using namespace Engine;

namespace
{

constexpr std::string_view Digits = "0123456789";
constexpr std::string_view IdentifierCharacters = "0123456789abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ-";

// Empty text is refused, so an empty identifier between two dots fails in every predicate below.
bool ConsistsOf(std::string_view text, std::string_view characters)
{
    return !text.empty() && text.find_first_not_of(characters) == std::string_view::npos;
}

// "0" and "10" pass, "01" doesn't. The first character is read only after ConsistsOf has ruled out
// empty text.
bool IsNumber(std::string_view text) { return ConsistsOf(text, Digits) && (text == "0" || text[0] != '0'); }

bool IsBuildIdentifier(std::string_view text) { return ConsistsOf(text, IdentifierCharacters); }

// Those of digits alone are numbers, which have no leading zeros.
bool IsPrereleaseIdentifier(std::string_view text)
{
    return IsBuildIdentifier(text) && (!ConsistsOf(text, Digits) || IsNumber(text));
}

// Takes off the text behind the first separator; none without one.
std::optional<std::string_view> CutTail(std::string_view& text, char separator)
{
    auto at = text.find(separator);
    if (at == std::string_view::npos)
        return {};
    auto tail = text.substr(at + 1);
    text = text.substr(0, at);
    return tail;
}

}

SemanticVersion SemanticVersion::FromBuildTag(std::string_view buildTag)
{
    // metadata comes last and may hold hyphens
    auto version = buildTag;
    // The plus must be cut first: "v1.2.14+a-b" would otherwise lose "b" as a prerelease.
    // "v1.2.14-release.2+a-b" gives "a-b", then "release.2", and leaves "v1.2.14".
    auto metadata = CutTail(version, '+');
    auto prerelease = CutTail(version, '-');
    // Without a "v" nothing is skipped here, and the check below rejects the tag.
    auto numbers = Split(version.substr(version.starts_with('v') ? 1 : 0), '.');

    bool isCompliant = version.starts_with('v') && numbers.size() == 3 && std::ranges::all_of(numbers, IsNumber) &&
                       (!prerelease || std::ranges::all_of(Split(*prerelease, '.'), IsPrereleaseIdentifier)) &&
                       (!metadata || std::ranges::all_of(Split(*metadata, '.'), IsBuildIdentifier));
    if (!isCompliant)
        throw FormatError("Build tag " + std::string(buildTag) +
                          " is not compliant to semantic versioning. Correct example: v1.2.14-release.2");

    return {ParseInt<std::int32_t>(numbers[0]), ParseInt<std::int32_t>(numbers[1]), ParseInt<std::int32_t>(numbers[2]),
            std::string(prerelease.value_or(""))};
}

std::int32_t SemanticVersion::ToGpBundleVersionCode() const
{
    // Three decimal digits per part keep codes in the order of their versions, and the largest,
    // 999999999, fits 32 bits. The prerelease doesn't count: v1.2.14-release.2 and v1.2.14 share a
    // code.
    for (std::int32_t part : {Major, Minor, Patch})
        if (part < 0 || part > 999)
            throw InvalidOperationError("Can't convert semantic version to GP because one of the versions exceeds 999");
    return Major * 1'000'000 + Minor * 1000 + Patch;
}

// Leaves out the "v" and the prerelease, so FromBuildTag won't accept the result.
std::string SemanticVersion::ToString() const { return Format("{0}.{1}.{2}", Major, Minor, Patch); }

}
