#include "screens/main/matching/squad_mode_choose_modal_view.h"

#include "engine/describe/type_builder.h"
#include "meta/squads/squad_messages.h"
#include "screens/meta_access.h"
#include "ui/views/bool_views.h"

namespace App::Client::Meta::Views
{

void SquadModeChooseModalView::Setting::Show(int initialCapacity)
{
    _initialCapacity = initialCapacity;
    Show();
}

void SquadModeChooseModalView::Init(std::shared_ptr<Setting> setting, int initialCapacity)
{
    _modalSetting = std::move(setting);
    ChangeCapacity(initialCapacity);
}

void SquadModeChooseModalView::ChangeCapacity(int newCapacity)
{
    _capacity = newCapacity;
    for (int size = 1; auto& button : _buttonSettings)
    {
        const bool isChosen = size++ == _capacity;
        button.BorderColorsView->Init(isChosen);
        button.GradientColorsView->Init(isChosen);
        button.TextBackgroundColorsView->Init(isChosen);
    }
}

void SquadModeChooseModalView::Accept()
{
    PublishMessage<Mechanic::Squads::Impl::Messages::ChooseSquadModeCommand>({_capacity});
    CloseModal();
}

void SquadModeChooseModalView::CloseModal()
{
    if (_modalSetting)
        _modalSetting->Hide();
}

void SquadModeChooseModalView::Setting::Describe(TypeBuilder<Setting>& type)
{
    type.Define<IModalSetting>({FIELD(_blueprint, .Required = true)});
}

void SquadModeChooseModalView::ButtonSetting::Describe(TypeBuilder<ButtonSetting>& type)
{
    type.Define({
        FIELD(GradientColorsView, .Required = true),
        FIELD(TextBackgroundColorsView, .Required = true),
        FIELD(BorderColorsView, .Required = true),
    });
}

void SquadModeChooseModalView::Describe(TypeBuilder<SquadModeChooseModalView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_buttonSettings)});
    type.Operations({OPERATION(ChangeCapacity), OPERATION(Accept), OPERATION(CloseModal)});
}

}
