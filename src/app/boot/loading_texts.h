#pragma once

#include <string>
#include <string_view>

namespace App::Boot
{

// The fallback where the key has no translation, or translations are not there yet.
std::string TranslateOr(std::string_view key, std::string_view fallback);

std::string LoadingText();
std::string LoadingErrorText();

// The usual reason for a download that no other network helps: tell him StorageFullKey.
bool IsStorageFull();
inline constexpr std::string_view StorageFullKey = "loading.storage_full";

}
