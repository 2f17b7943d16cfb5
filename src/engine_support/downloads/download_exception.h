#pragma once

#include "engine/base/error.h"

namespace Lib::Engine::Utils
{

// One attempt to download has failed; another one may not.
class DownloadException : public Error
{
public:
    explicit DownloadException(const std::string& message) : Error("Download Exception: " + message) {}
};

}
