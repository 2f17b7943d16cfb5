#include "screens/store/store_popup_buy_chest_with_hints.h"

#include "config/ab/ab_config_context.h"
#include "config/meta/crate_config.h"
#include "config/meta/store_config.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"
#include "engine/scene/transform.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/graphics/image.h"
#include "engine_support/localization/localized_glyphweave_component.h"
#include "engine_support/pooling/object_pool.h"
#include "ui/views/i_initializable.h"

namespace Mechanic::Store::Impl::Client
{

using namespace Lib::Engine;
using Pooling::ObjectPool;

void HintEntry::Initialize(const Meta::Configs::StoreProductDescriptionWithHints& description)
{
    _icon->Node().SetActive(bool(description.Icon));
    _icon->SetSprite(description.Icon);
    _icon->Node().GetTransform().SetLocalScale(Vector3(description.Icon == _armorIcon ? 1.2f : 1.0f));

    // authors choose keys in braces, which are texts also without parameters
    if (description.HintParams.empty() && !description.Hint.contains("{{"))
        return _text->SetLocalizedKey(description.Hint);

    Lib::Localization::NamedParameters parameters;
    for (auto& parameter : description.HintParams)
        parameters.emplace_back(parameter.KeyType, parameter.GetValue());
    _text->SetLocalizedText(description.Hint, std::move(parameters));
}

void HintEntry::Describe(TypeBuilder<HintEntry>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_icon, .Required = true),
        FIELD(_text, .Required = true),
        FIELD(_armorIcon),
    });
}

void CrateHintsView::TearDown()
{
    for (auto& entry : std::exchange(_hintEntries, {}))
        if (entry)
            ObjectPool::ReturnOrDestroy(entry->Node());
}

bool CrateHintsView::Init(const Meta::Configs::StoreProductConfig& crate)
{
    TearDown();
    auto* hints = Meta::Configs::ChooseHints(crate.HintsDescriptionForFlags, ABConfigContext::Flags());
    Fill(*_alwaysDropRoot, hints ? hints->AlwaysDrops : Hints());
    Fill(*_chancedDropRoot, hints ? hints->ChancedDrops : Hints());
    return hints != nullptr;
}

void CrateHintsView::Fill(SceneNode& root, const Hints& hints)
{
    root.SetActive(!hints.empty());
    for (auto& hint : hints)
        _hintEntries.emplace_back(&ObjectPool::Take(_hintEntryBlueprint, &root))->Initialize(hint);
}

void CrateHintsView::Describe(TypeBuilder<CrateHintsView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_alwaysDropRoot, .Required = true),
        FIELD(_chancedDropRoot, .Required = true),
        FIELD(_hintEntryBlueprint, .Required = true),
        FIELD(_hintEntries),
    });
}

void StorePopupBuyChestWithHints::OnStarted()
{
    _buttonShowContents->OnClick().Add({this, &StorePopupBuyChestWithHints::OnButtonShowContents});
    StorePopupBuy::OnStarted();
}

void StorePopupBuyChestWithHints::Show(const StoreProductViewModel& product, bool isPurchasable)
{
    if (!_hints->Init(Deref(product.Config)))
        return;
    _buttonShowContents->Node().SetActive(bool(_contentPopup));
    StorePopupBuy::Show(product, isPurchasable);
}

void StorePopupBuyChestWithHints::Hide(bool isImmediately)
{
    if (_contentPopup)
        _contentPopup->Node().SetActive(false);
    StorePopupBuy::Hide(isImmediately);
}

void StorePopupBuyChestWithHints::OnButtonShowContents()
{
    CastTo<UI::IInitializable<const Meta::Configs::CrateConfig*>>(*_contentPopup).Init(&*Deref(_config).CrateConfig);
}

void StorePopupBuyChestWithHints::Describe(TypeBuilder<StorePopupBuyChestWithHints>& type)
{
    type.Define<StorePopupBuy>({
        FIELD(_hints, .Required = true),
        FIELD(_buttonShowContents, .Required = true),
        FIELD(_contentPopup),
    });
}

}
