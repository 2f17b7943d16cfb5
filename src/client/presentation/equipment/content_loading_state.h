#pragma once

#include <cstdint>

namespace App::Client::Battle::Views::Equipment::Attachment
{

enum class ContentLoadingState : std::int32_t
{
    None = 0,
    Downloading = 1,
    Loading = 2,
};

namespace LoadingStateExtensions
{

// of two things together: a download counts before a load
constexpr ContentLoadingState MergeState(ContentLoadingState state, ContentLoadingState other)
{
    using enum ContentLoadingState;
    if (state == Downloading || other == Downloading)
        return Downloading;
    return state == Loading || other == Loading ? Loading : None;
}

}

}
