/*
 * Samples of a presenter that feeds a view through references, and of a tester that steps through
 * web pictures. TestPresenter builds the model when it starts, and TestPassiveView deals its parts
 * out to its own references. A click comes back through the delegate in the model, and the
 * presenter answers it by calling TestThis through a second reference. DynamicTextureTest stands
 * apart from them.
 */
#include "app/views/developer_samples.h"

#include "engine/describe/type_builder.h"

namespace App::Client::Shared::Views::Test
{

using namespace Lib::Engine;

// Keeps no copy of the model, so a changed model is shown only after another Init.
void TestPassiveView::Init(const TestViewModel& model)
{
    NameRef.Init(model.Name);
    DescRef.Init(model.Description);
    NumberRef.Init(model.Number);
    ShowAddNumberRef.Init(model.ShowAdditionalNumber);
    AddNumberRef.Init(model.AdditionalNumber);
    OnClickRef.Init(model.OnClick);
    OnSliderChangedRef.Init(model.OnSliderChanged);
}

void TestPassiveView::TestThis() { EngineLog::Info("TestThis"); }

void TestPassiveView::Describe(TypeBuilder<TestPassiveView>& type)
{
    type.Define<SceneBehaviour>({FIELD(NameRef), FIELD(DescRef), FIELD(NumberRef), FIELD(ShowAddNumberRef),
                                 FIELD(AddNumberRef), FIELD(OnClickRef), FIELD(OnSliderChangedRef),
                                 FIELD(NormalStringList)});
}

void TestPresenter::OnStarted()
{
    ViewModelRef.Init({
        .Name = "Name abc",
        .Description = "Test Desc",
        .Number = 123,
        .ShowAdditionalNumber = true,
        .AdditionalNumber = 0.55f,
        .OnClick = {this, &TestPresenter::OnClick},
        .OnSliderChanged = [](float value) { EngineLog::Info("OnSliderChanged: {0}", value); },
    });
}

void TestPresenter::OnClick()
{
    EngineLog::Info("OnClick!");
    TestInterfaceRef.Value()->TestThis();
}

void TestPresenter::Describe(TypeBuilder<TestPresenter>& type)
{
    type.Define<SceneBehaviour>({FIELD(ViewModelRef), FIELD(TestInterfaceRef)});
}

}

namespace Lib::Engine::WebData
{

void DynamicTextureTest::Load()
{
    // The image is listened to only while this is on, so a load started earlier would go
    // unreported. The check for an empty list also keeps the modulo below from dividing by zero.
    if (!IsOn() || Urls.empty())
        return;

    // Written before the address is set, so that it can't overwrite the result in OnLoaded.
    ResultText->SetCaption("Loading...");
    WebImageView->SetURL(Urls[_next++ % Urls.size()]);
}

void DynamicTextureTest::OnLoaded()
{
    ResultText->SetCaption(
        Format("Loaded in {0}ms.", WebImageView->LastLoadedIn().Ticks / TimeSpan::TicksPerMillisecond));
}

void DynamicTextureTest::Describe(TypeBuilder<DynamicTextureTest>& type)
{
    type.Define<SceneBehaviour>(
        {FIELD(WebImageView, .Required = true), FIELD(ResultText, .Required = true), FIELD(Urls)});
    type.Operations({OPERATION(Load)});
}

}
