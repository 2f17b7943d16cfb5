/*
 * Turns macros that the build defines into constants of the program. They are constinit, so they
 * are ready before any dynamic initialiser runs; the defaults in DeveloperPreferences read one of
 * them at that stage and depend on this.
 */
#include "config/app_settings/build_values.h"

namespace App::Settings
{

constinit const char* const BuildValues::MetaServer = META_SERVER;
constinit const char* const BuildValues::DeveloperMetaServer = DEVELOPER_META_SERVER;
constinit const char* const BuildValues::ClientErrorReports = CLIENT_ERROR_REPORTS;
constinit const char* const BuildValues::ServerErrorReports = SERVER_ERROR_REPORTS;
constinit const char* const BuildValues::PrivacyPage = PRIVACY_PAGE;
constinit const char* const BuildValues::StorePage = STORE_PAGE;
constinit const char* const BuildValues::CommunityPage = COMMUNITY_PAGE;
constinit const char* const BuildValues::AppLink = APP_LINK;
constinit const char* const BuildValues::AdsKey = ADS_KEY;
constinit const char* const BuildValues::SignInClientId = SIGN_IN_CLIENT_ID;
constinit const char* const BuildValues::AttributionKey = ATTRIBUTION_KEY;
constinit const char* const BuildValues::AttributionAppId = ATTRIBUTION_APP_ID;
// The compiler joins adjacent literals, so PROJECT_VERSION must be a string literal: "1.2.3" gives
// "v1.2.3".
constinit const char* const BuildValues::BuildTag = "v" PROJECT_VERSION;
constinit const char* const BuildValues::Version = PROJECT_VERSION;

}
