#include "config/items/item_configs.h"

#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::TypeBuilder;

template <class TModel>
void AItemConfig<TModel>::Describe(TypeBuilder<AItemConfig>& type)
{
    type.template Define<AWearableMetaItemConfig>({
        FIELD(DefaultModel, .Json = "_defaultModelConfig"),
        FIELD(Attributes),
    });
}

template class AItemConfig<HeadItemModelConfig>;
template class AItemConfig<BodyItemModelConfig>;
template class AItemConfig<LegsItemModelConfig>;

void HeadItemConfig::Describe(TypeBuilder<HeadItemConfig>& type) { type.Define<AItemConfig>({}); }
void BodyItemConfig::Describe(TypeBuilder<BodyItemConfig>& type) { type.Define<AItemConfig>({}); }
void LegsItemConfig::Describe(TypeBuilder<LegsItemConfig>& type) { type.Define<AItemConfig>({}); }

void RingItemConfig::Describe(TypeBuilder<RingItemConfig>& type)
{
    type.Define<AWearableMetaItemConfig>({FIELD(Attributes)});
}

void WingsItemConfig::Describe(TypeBuilder<WingsItemConfig>& type)
{
    type.Define<AWearableMetaItemConfig>({
        FIELD(AttachmentRef),
        FIELD(Attributes),
    });
}

}
