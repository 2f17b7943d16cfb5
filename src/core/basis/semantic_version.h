#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace Lib::Basis
{

struct SemanticVersion
{
    std::int32_t Major = 0;
    std::int32_t Minor = 0;
    std::int32_t Patch = 0;
    // empty when the tag has none
    std::string Prerelease;

    // "v" and a version by the rules of Semantic Versioning 2.0.0, else a FormatError. Build metadata is dropped.
    static SemanticVersion FromBuildTag(std::string_view buildTag);

    // The number that app stores compare: 1.2.14 is 1002014. A part above 999 is an InvalidOperationError.
    std::int32_t ToGpBundleVersionCode() const;

    // "1.2.14"
    std::string ToString() const;

    bool operator==(const SemanticVersion&) const = default;
};

}
