#include "app/reporting/social_app_events.h"

#include "config/app_settings/app_settings.h"
#include "core/bus/message_pub_sub.h"
#include "core/logging/debug_logger.h"
#include "engine/describe/type_builder.h"
#include "engine/device/reporting_services.h"
#include "engine/scene/scenes.h"
#include "meta/analytics_events.h"

namespace App::Reporting
{

using namespace Lib::Engine;
using Client::Meta::Analytics::Events::PurchaseConfirmed;

static void ReportActivation()
{
    const auto& service = ISocialAppEvents::Current();
    if (!service)
        return;

    if (service->IsInitialized())
        service->ActivateApp();
    else
        service->Initialize([weak = std::weak_ptr(service)] {
            if (auto initialized = weak.lock())
                initialized->ActivateApp();
        });
}

static void ReportPurchase(const PurchaseConfirmed& message)
{
    const auto& service = ISocialAppEvents::Current();
    if (!service)
        return;

    const auto& product = message.Product;
    if (!service->IsInitialized())
        return Logging::DebugLogger::LogError(
            "FacebookInitializer",
            "Purchase confirmed but Facebook SDK is not initialized, so cannot log purchase event!(transactionID: " +
                product.TransactionId + ")");

    service->LogPurchase(product.LocalizedPrice, product.IsoCurrencyCode,
                         {{"fb_content_id", product.Id},
                          {"fb_content_title", product.LocalizedTitle},
                          {"fb_currency", product.IsoCurrencyCode},
                          {"fb_description", product.LocalizedDescription},
                          {"fb_transaction_id", product.TransactionId},
                          {"fb_num_items", product.Payouts.empty() ? 1.0 : product.Payouts.front().Quantity}});
}

void FacebookInitializer::OnCreated()
{
    if (!Settings::AppSettings::ShouldRunClient())
        return Destroy(*this);

    AddTo(Lib::Basis::MessagePubSub::Instance().Subscribe<PurchaseConfirmed>(ReportPurchase), _unsubscriber);
    ReportActivation();
}

void FacebookInitializer::OnPaused(bool isPaused)
{
    if (!isPaused)
        ReportActivation();
}

void FacebookInitializer::Describe(TypeBuilder<FacebookInitializer>& type) { type.Define<SceneBehaviour>({}); }

}
