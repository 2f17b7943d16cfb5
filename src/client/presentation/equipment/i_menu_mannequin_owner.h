#pragma once

#include "client/presentation/equipment/content_loading_state.h"

namespace App::Client::Battle::Views::Equipment::Attachment
{

// A screen that shows dressed figures.
class IMenuMannequinOwner
{
public:
    virtual ContentLoadingState MannequinLoadingState() const = 0;

protected:
    ~IMenuMannequinOwner() = default;
};

}
