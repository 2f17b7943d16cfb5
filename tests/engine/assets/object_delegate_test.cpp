#include "engine/assets/ref.h"
#include "engine/base/delegate.h"

using namespace Lib::Engine;

namespace
{

struct Button : Object
{
    const std::string& Name() const override { return _name; }
    void SetName(std::string name) override { _name = std::move(name); }

    void OnClick() { ++Clicks; }
    Delegate<void()> Click() { return {this, &Button::OnClick}; }

    int Clicks = 0;

private:
    std::string _name;
};

}

TEST(Delegate, NamesObjectsByTheirHandles)
{
    auto button = std::make_unique<Button>();
    Ref<Button> reference = button.get();
    Delegate<void()> click(reference, &Button::OnClick);
    EXPECT_EQ(click, button->Click());
    click();
    EXPECT_EQ(button->Clicks, 1);

    button.reset();
    click();
    EXPECT_THROW(Delegate<void()>(reference, &Button::OnClick), NullReferenceError);
}
