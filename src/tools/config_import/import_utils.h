#pragma once

#include "engine/base/error.h"
#include "engine/base/format.h"

#include <optional>
#include <set>
#include <string>
#include <string_view>

namespace App::ConfigImport
{

// Why an import, or one transfer of it, can't be done.
class ImportError : public Lib::Engine::Error
{
public:
    using Error::Error;
};

// Numbers as cells write them: with a decimal point, and nothing between the thousands.
struct ImportUtils
{
    static constexpr float NICE_FLOAT = 1000;
    static constexpr float PRECISION = 0.001f;
    static constexpr std::int32_t MAX_SHORT = 32767;

    // "50%" is 0.5. Unless they are strict, the empty text is 0. What is not finite or doesn't fit can't be read.
    static float ReadFloat(std::string_view text, bool strict = false);
    // halves go to the even number
    static std::int32_t ReadInt(std::string_view text, bool strict = false);

    static bool IsFloat(std::string_view text);
    static bool IsInt(std::string_view text);
    static bool IsInt(float number);

    // three decimals; of a percentage, before it is divided
    static float ToNiceFloat(float number);
    static float ToNiceFloat(std::string_view text);
    static std::int32_t ToNiceInt(float number);
    static std::int32_t ToNiceInt(std::string_view text) { return ReadInt(text); }
    // too large a number is logged, and gives the largest
    static std::int16_t ToNiceShort(std::int32_t number);
    static std::int16_t ToNiceShort(std::string_view text) { return ToNiceShort(ReadInt(text)); }

    // none for the empty text
    static std::optional<float> ToNiceFloatNullable(std::string_view text);
    static std::optional<std::int32_t> ToNiceIntNullable(std::string_view text);
    static std::optional<std::int16_t> ToNiceShortNullable(std::string_view text);

    static std::string_view ConvertCellValue(std::string_view cell) { return cell == "0" ? "" : cell; }
    static bool IsntEmptyCellValue(std::string_view cell) { return !ConvertCellValue(cell).empty(); }
    // ё becomes е
    static std::string CleanupString(std::string_view text);

    static bool IsFloatEqual(float a, float b) { return std::abs(a - b) < PRECISION; }
    static bool IsFloatZero(float a) { return IsFloatEqual(a, 0); }
    static bool Is100Percent(float a) { return IsFloatEqual(a, 1); }
    static bool IsMoreThan100Percent(float a) { return a >= 1 + PRECISION; }

    // "Assets/Import/Sheets" is "Import/Sheets" of the content. Another beginning is an ImportError.
    static std::string InContent(std::string_view fullPath);
};

// Keeps the ids unique that an importer gives to configs.
class IdPool
{
public:
    // a second time it is an ImportError
    void RegisterId(const std::string& id);

    // A config keeps the id that it has, unless it may change.
    void SetMetaUid(std::string& metaUid, const std::string& id, bool allowChange);

private:
    std::set<std::string> _ids;
};

}
