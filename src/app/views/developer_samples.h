/*
 * Declares a model, an interface and two behaviours that know each other only through these, plus
 * a test for web pictures. The presenter has one reference for the model and one for the
 * interface, and TestPassiveView can stand behind both. Values go down by Init, and clicks come
 * back through the delegates in the model.
 */
#pragma once

// For developers to try things out; Demo/Interface/Bindings has them all.

#include "app/views/web_image_view.h"
#include "engine/ui/text_label.h"
#include "engine_support/scene/interface_object_ref.h"
#include "ui/views/initializable_ref.h"

// How a presenter hands a model to views that it doesn't know.
namespace App::Client::Shared::Views::Test
{

// Carries the callbacks along with the values, so a view needs no pointer to its presenter. Fields
// left out when it is built keep these defaults.
struct TestViewModel
{
    std::string Name;
    std::string Description;
    int Number = 0;
    bool ShowAdditionalNumber = false;
    float AdditionalNumber = 0;
    Lib::Engine::Delegate<void()> OnClick;
    Lib::Engine::Delegate<void(float)> OnSliderChanged;
};

class ITestInterface
{
public:
    virtual void TestThis() = 0;

protected:
    // Protected and not virtual, so an object can't be deleted through this interface.
    ~ITestInterface() = default;
};

using TestInterfaceObjectRef = Lib::Engine::InterfaceObjectRef<ITestInterface>;
using TestViewModelInitializableRef = Lib::Engine::UI::InitializableRef<TestViewModel>;

class TestPassiveView final : public Lib::Engine::SceneBehaviour,
                              public Lib::Engine::UI::IInitializable<TestViewModel>,
                              public ITestInterface
{
public:
    Lib::Engine::UI::StringInitializableRef NameRef;
    Lib::Engine::UI::StringInitializableRef DescRef;
    Lib::Engine::UI::IntInitializableRef NumberRef;
    Lib::Engine::UI::BoolInitializableRef ShowAddNumberRef;
    Lib::Engine::UI::FloatInitializableRef AddNumberRef;
    Lib::Engine::UI::ActionInitializableRef OnClickRef;
    Lib::Engine::UI::ActionFloatInitializableRef OnSliderChangedRef;
    std::vector<std::string> NormalStringList;

    void Init(const TestViewModel& model) override;
    void TestThis() override;

    static void Describe(Lib::Engine::TypeBuilder<TestPassiveView>& type);
};

class TestPresenter final : public Lib::Engine::SceneBehaviour
{
public:
    TestViewModelInitializableRef ViewModelRef;
    // Must be set before a click arrives, as OnClick calls through its value without a check.
    TestInterfaceObjectRef TestInterfaceRef;

    static void Describe(Lib::Engine::TypeBuilder<TestPresenter>& type);

private:
    void OnStarted() override;
    void OnClick();
};

}

namespace Lib::Engine::WebData
{

// Each Load shows the picture of the next address, and how long that took.
class DynamicTextureTest final : public SceneBehaviour
{
public:
    Ref<App::Client::Shared::Views::WebImageView> WebImageView;
    Ref<TextLabel> ResultText;
    std::vector<std::string> Urls;

    void Load();

    static void Describe(TypeBuilder<DynamicTextureTest>& type);

private:
    // Paired with the Dispose in OnDisabled, so that switching off and on again doesn't make
    // OnLoaded run twice for one picture.
    void OnEnabled() override { _listening = WebImageView->Loaded.Add({this, &DynamicTextureTest::OnLoaded}); }
    void OnDisabled() override { _listening.Dispose(); }
    void OnLoaded();

    // Counts on without being wrapped; Load takes it modulo the size of the list. With three
    // addresses the picks are 0, 1, 2, 0, and the list may change its length between calls.
    std::size_t _next = 0;
    Subscription _listening;
};

}
