#include "engine/device/system_language.h"

#include "engine/describe/type_builder.h"

#include <cstdlib>

namespace Lib::Engine
{

SystemLanguage LanguageOfLocale(std::string_view locale)
{
    using enum SystemLanguage;
    static constexpr struct
    {
        std::string_view Code;
        SystemLanguage Language;
    } codes[] = {
        {"ar", Arabic},  {"cs", Czech},      {"da", Danish},     {"de", German},     {"el", Greek},
        {"en", English}, {"es", Spanish},    {"fi", Finnish},    {"fr", French},     {"he", Hebrew},
        {"hi", Hindi},   {"hu", Hungarian},  {"id", Indonesian}, {"it", Italian},    {"ja", Japanese},
        {"ko", Korean},  {"nb", Norwegian},  {"nl", Dutch},      {"nn", Norwegian},  {"no", Norwegian},
        {"pl", Polish},  {"pt", Portuguese}, {"ro", Romanian},   {"ru", Russian},    {"sv", Swedish},
        {"th", Thai},    {"tr", Turkish},    {"uk", Ukrainian},  {"vi", Vietnamese}, {"zh", Chinese},
    };
    auto code = locale.substr(0, locale.find_first_of("_.@"));
    for (auto& known : codes)
        if (known.Code == code)
            return known.Language;
    return Unknown;
}

SystemLanguage DeviceLanguage()
{
    for (auto* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (auto* locale = std::getenv(name); locale && *locale)
            return LanguageOfLocale(locale);
    return SystemLanguage::Unknown;
}

void Describe(EnumBuilder<SystemLanguage>& values)
{
    values.Define({
        VALUE(Unknown),   VALUE(Arabic),    VALUE(Chinese),    VALUE(Czech),     VALUE(Danish),     VALUE(Dutch),
        VALUE(English),   VALUE(Finnish),   VALUE(French),     VALUE(German),    VALUE(Greek),      VALUE(Hebrew),
        VALUE(Hindi),     VALUE(Hungarian), VALUE(Indonesian), VALUE(Italian),   VALUE(Japanese),   VALUE(Korean),
        VALUE(Norwegian), VALUE(Polish),    VALUE(Portuguese), VALUE(Romanian),  VALUE(Russian),    VALUE(Spanish),
        VALUE(Swedish),   VALUE(Thai),      VALUE(Turkish),    VALUE(Ukrainian), VALUE(Vietnamese),
    });
}

}
