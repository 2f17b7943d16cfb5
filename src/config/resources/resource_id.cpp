#include "config/resources/resource_id.h"

#include "engine/base/error.h"

#include <utility>

namespace Lib::Engine::Resources
{

namespace
{

IResourceNumbers* Numbers = nullptr;

}

IResourceNumbers& IResourceNumbers::Instance()
{
    if (!Numbers)
        throw InvalidOperationError("Assets have no numbers before the preload.");
    return *Numbers;
}

IResourceNumbers* IResourceNumbers::SetInstance(IResourceNumbers* numbers) { return std::exchange(Numbers, numbers); }

}
