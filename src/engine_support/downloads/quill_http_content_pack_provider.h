#pragma once

#include "engine_support/downloads/a_content_pack_resource.h"

namespace Lib::Engine::Assets::ResourceProviders
{

// Obsolete; catalogues may still name it. It waits longer and longer between attempts, and no caller can block on it.
class QuillHTTPContentPackProvider final : public AContentPackProvider
{
public:
    void Provide(const ProvideHandle& handle) override;
};

}
