#pragma once

#include "config/forward.h"
#include "engine/base/delegate.h"
#include "engine/scene/component_reference.h"

#include <cstdint>

// What characters are dressed with. The client knows how to load and attach it.
namespace App::Client::Battle::Views::Equipment::Attachment
{

// components on the roots of the templates
class AAttachment;
class BodyAttachment;
class HeadAttachment;
class LegsAttachment;
class CollarAttachment;
class WeaponAttachment;
class WingsAttachment;

using BodyAttachmentRef = Lib::Engine::ComponentReference<BodyAttachment>;
using HeadAttachmentRef = Lib::Engine::ComponentReference<HeadAttachment>;
using LegsAttachmentRef = Lib::Engine::ComponentReference<LegsAttachment>;
using CollarAttachmentRef = Lib::Engine::ComponentReference<CollarAttachment>;
using WeaponAttachmentRef = Lib::Engine::ComponentReference<WeaponAttachment>;
using WingsAttachmentRef = Lib::Engine::ComponentReference<WingsAttachment>;

// whether the character goes on with its movement when it changes clothes
enum class AnimatorRebindStrategy : std::int32_t
{
    DontSaveState = 0,
    SaveState = 1,
};

// Asks for a piece of clothing in a colour.
template <class TAttachment>
struct WearableAttachmentRequest
{
    Lib::Engine::ComponentReference<TAttachment> AttachmentReference;
    const Mechanic::Battle::Impl::Shared::Configs::ItemColorConfig* Color = nullptr;
    AnimatorRebindStrategy RebindStrategy = AnimatorRebindStrategy::DontSaveState;

    // hears of the piece once it is in place
    Lib::Engine::Delegate<void(AAttachment&)> AttachmentPostprocessCallback;
};

template <class TRequest>
TRequest WithAttachmentPostprocessCallback(TRequest request, const Lib::Engine::Delegate<void(AAttachment&)>& callback)
{
    request.AttachmentPostprocessCallback = callback;
    return request;
}

struct BodyAttachmentRequest : WearableAttachmentRequest<BodyAttachment>
{};

struct LegsAttachmentRequest : WearableAttachmentRequest<LegsAttachment>
{};

struct HeadAttachmentRequest : WearableAttachmentRequest<HeadAttachment>
{
    bool HideCollar = false;
};

struct WeaponAttachmentRequest
{
    WeaponAttachmentRef AttachmentReference;
    std::uint16_t Grade = 0;
    bool GradeIsShiny = false;
    std::int32_t AnimationId = 0;
};

struct WingsAttachmentRequest
{
    WingsAttachmentRef AttachmentReference;
};

}
