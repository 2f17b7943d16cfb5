#include "app/reporting/install_attribution.h"

#include "config/app_settings/app_settings.h"
#include "config/app_settings/build_values.h"
#include "core/bus/message_pub_sub.h"
#include "engine/base/format.h"
#include "engine/describe/type_builder.h"
#include "engine/device/reporting_services.h"
#include "engine/scene/scenes.h"
#include "meta/analytics_events.h"

namespace App::Reporting
{

using namespace Client::Meta::Analytics::Events;
using namespace Lib::Engine;
using Settings::BuildValues;

static IInstallAttribution* FindService()
{
    return Settings::AppSettings::ShouldRunClient() ? IInstallAttribution::Current().get() : nullptr;
}

static void LogConversion(const std::string& answer, const std::string& text)
{
    if (auto* service = FindService())
        service->Log(answer, text);
}

static void ReportRegistration(const RegistrationCompleted& message)
{
    auto* service = FindService();
    if (!service)
        return;

    service->SetCustomerUserId(message.PlayerGiud);
    service->SendEvent("af_complete_registration", {});
}

static void ReportPurchase(const PurchaseConfirmed& message)
{
    auto* service = FindService();
    if (!service)
        return;

    const auto& product = message.Product;
    service->SetCurrencyCode(product.IsoCurrencyCode);
    service->SendEvent("af_purchase", {{"af_currency", product.IsoCurrencyCode},
                                       {"af_revenue", Format("{0}", product.LocalizedPrice)},
                                       {"af_quantity", "1"},
                                       {"af_content_type", product.Id}});
}

void AppsFlyerObject::OnStarted()
{
    auto* service = FindService();
    if (!service)
        return;

    using Listener = IInstallAttribution::ConversionListener;
    service->SetDebug(isDebug);
    service->Initialize(devKey.empty() ? BuildValues::AttributionKey : devKey,
                        appID.empty() ? BuildValues::AttributionAppId : appID,
                        getConversionData ? Listener(LogConversion) : Listener());
    service->Start();
}

void AppsFlyerObject::Describe(TypeBuilder<AppsFlyerObject>& type)
{
    type.Define<SceneBehaviour>({FIELD(devKey), FIELD(appID), FIELD(isDebug), FIELD(getConversionData)});
}

void AppsFlyerWrapper::OnCreated()
{
    auto& bus = Lib::Basis::MessagePubSub::Instance();
    AddTo(bus.Subscribe<RegistrationCompleted>(ReportRegistration), _unsubscriber);
    AddTo(bus.Subscribe<PurchaseConfirmed>(ReportPurchase), _unsubscriber);
    KeepAcrossScenes(Node());
}

void AppsFlyerWrapper::Describe(TypeBuilder<AppsFlyerWrapper>& type) { type.Define<SceneBehaviour>({}); }

}
