#pragma once

#include "engine/describe/forward.h"

#include <string_view>

namespace Lib::Engine
{

// The languages that a device can be set to. Content names them, so a new one may stand anywhere in the list.
enum class SystemLanguage
{
    Unknown,
    Arabic,
    Chinese,
    Czech,
    Danish,
    Dutch,
    English,
    Finnish,
    French,
    German,
    Greek,
    Hebrew,
    Hindi,
    Hungarian,
    Indonesian,
    Italian,
    Japanese,
    Korean,
    Norwegian,
    Polish,
    Portuguese,
    Romanian,
    Russian,
    Spanish,
    Swedish,
    Thai,
    Turkish,
    Ukrainian,
    Vietnamese,
};

void Describe(EnumBuilder<SystemLanguage>& values);

// of a locale as the system names it: "ru_RU.UTF-8" is Russian
SystemLanguage LanguageOfLocale(std::string_view locale);

// The language that the user chose for the whole device.
SystemLanguage DeviceLanguage();

}
