#include "engine/device/sign_in.h"

#include "engine/loop/fiber.h"

namespace Lib::Engine
{

namespace
{

class NoSignIn final : public ISignIn
{
public:
    bool Has(const std::string&) const override { return false; }

    void SignIn(const SignInRequest&, Delegate<void(const SignInResult&)> finished) override
    {
        StartFiber(ProcessHost(), [finished]() -> Fiber {
            co_await NextFrame();
            finished({SignInResult::Outcome::Failed, "", "Unsupported", "This device has no sign-in."});
        });
    }
};

}

std::shared_ptr<ISignIn>& ISignIn::Current()
{
    static std::shared_ptr<ISignIn> service = std::make_shared<NoSignIn>();
    return service;
}

}
