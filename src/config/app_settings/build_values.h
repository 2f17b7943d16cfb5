#pragma once

namespace App::Settings
{

// What is fixed when the program is built; the values are settings of CMake. Empty endpoints take no error reports.
struct BuildValues
{
    static const char* const MetaServer;
    static const char* const DeveloperMetaServer;
    static const char* const ClientErrorReports;
    static const char* const ServerErrorReports;
    static const char* const PrivacyPage; // while one of these three is empty, its button is hidden
    static const char* const StorePage;
    static const char* const CommunityPage;
    static const char* const AppLink; // what a player sends his friends; while empty, he can't
    static const char* const AdsKey;
    static const char* const SignInClientId;
    static const char* const AttributionKey;
    static const char* const AttributionAppId;
    static const char* const BuildTag;
    static const char* const Version; // "1.2.3"
};

}
