#include "engine/device/rewarded_ads.h"

namespace Lib::Engine
{

namespace
{

// Silent: a failed load would be logged and tried again for ever.
class NoAds final : public IRewardedAds
{
public:
    bool IsInitialized() const override { return true; }
    void Initialize(const std::string&) override {}
    void SetUser(const std::string&) override {}
    void Load(const std::string&) override {}
    bool IsReady(const std::string&) const override { return false; }
    void Show(const std::string&, const std::string&) override {}
};

}

std::shared_ptr<IRewardedAds>& IRewardedAds::Current()
{
    static std::shared_ptr<IRewardedAds> service = std::make_shared<NoAds>();
    return service;
}

}
