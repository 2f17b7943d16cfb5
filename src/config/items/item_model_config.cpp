#include "config/items/item_model_config.h"

#include "config/ab/ab_config.h"
#include "core/logging/debug_logger.h"
#include "engine/base/error.h"
#include "engine/base/format.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::TypeBuilder;
using Lib::Engine::Logging::DebugLogger;

void AItemModelConfigBase::CheckRequest(bool isMale, bool menu, const ItemColorConfig* color, bool hasReference) const
{
    if (!color)
        DebugLogger::LogError(Name(), "Null color provided!");
    if (hasReference)
        return;
    DebugLogger::LogError(Lib::Engine::Format("Attachment Reference is null (male: {0}, menu: {1}).", isMale, menu));
    throw Lib::Engine::ArgumentNullError("attachmentReference");
}

void AItemModelConfigBase::Describe(TypeBuilder<AItemModelConfigBase>& type)
{
    type.Define<Lib::Engine::Asset, IABConfig, IImportableConfig>({
        FIELD(MetaUid, .Json = "_metaUid"),
        FIELD(Sprite, .Json = "_sprite"),
        FIELD(LocalizationId, .Json = "_localizationId", .Former = "_nameKey"),
        FIELD(RemodelFee, .Json = "_remodelFee"),
    });
}

template <class TRequest>
void AItemModelConfig<TRequest>::Describe(TypeBuilder<AItemModelConfig>& type)
{
    type.template Define<AItemModelConfigBase>({
        FIELD(FemaleAttachmentReference),
        FIELD(MaleAttachmentReference),
        FIELD(MenuFemaleAttachmentReference),
        FIELD(MenuMaleAttachmentReference),
    });
}

template class AItemModelConfig<Attachment::HeadAttachmentRequest>;
template class AItemModelConfig<Attachment::BodyAttachmentRequest>;
template class AItemModelConfig<Attachment::LegsAttachmentRequest>;

void HeadItemModelConfig::Describe(TypeBuilder<HeadItemModelConfig>& type)
{
    type.Define<AItemModelConfig>({FIELD(HideCollar)});
}
void BodyItemModelConfig::Describe(TypeBuilder<BodyItemModelConfig>& type) { type.Define<AItemModelConfig>({}); }
void LegsItemModelConfig::Describe(TypeBuilder<LegsItemModelConfig>& type) { type.Define<AItemModelConfig>({}); }

}
